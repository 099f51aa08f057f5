/*
 * Flattens the canvases into one list in drawing order, and works out colours and opacities at a
 * pixel from meshes and textures, without rendering. The constructor lays out the canvases, walks
 * each tree with `GatherShown` and sorts the result. From then on a position in `objects` has a
 * meaning: what comes before an element is drawn under it, and what comes after is drawn over it.
 * `ColorBehind` and `OpacityOf` blend such a span through `BlendAt`, so they need references into
 * the list and not copies.
 */
#include "support/ui/inspection/screen_contents.h"

#include "engine/canvas/canvas_system.h"
#include "engine/canvas/controls/control.h"
#include "engine/canvas/graphics/canvas_mesh.h"
#include "engine/canvas/mask.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/texture.h"
#include "ui/window.h"

namespace ui {
namespace {

constexpr float kFarAway = 1e5f;
constexpr Rect kWholePlane{-kFarAway, -kFarAway, 2 * kFarAway, 2 * kFarAway};
constexpr Color kSceneColor{0.42f, 0.42f, 0.42f, 1};

void OpenAlong(const ScrollView& view, Rect& room) {
  if (view.horizontal) room.x = -kFarAway, room.width = 2 * kFarAway;
  if (view.vertical) room.y = -kFarAway, room.height = 2 * kFarAway;
}

// `shown` is taken by value. On entry it holds what the parent hands down, such as its control,
// rooms and intended flaws, and changes made here reach the children but not the siblings.
void GatherShown(SceneObject& object, ShownObject shown, ScrollView* view,
                 std::vector<ShownObject>& all) {
  if (!object.ActiveSelf()) return;
  shown.around = shown.around.Enter(object);
  if (!shown.around.visible) return;
  const auto* rectangle = object.GetComponent<RectTransform>();
  shown.object = &object;
  shown.box = rectangle ? BoxAround(rectangle->LocalRect(), shown.around.toScreen) : Rect();
  // The graphic and the touches belong to one object alone, while `control` is kept, so that a
  // label in a button still leads to the button.
  shown.graphic = nullptr;
  shown.catchesTouches = false;
  // Without a clip no mask is in force, so a room narrowed further up must not be kept. This also
  // opens the room of a root, which starts with a default one.
  if (!shown.around.clip) shown.maskRoom = kWholePlane;
  // Only the content of a scroll view gets the endless room, together with its children. A mask
  // further down narrows it again.
  if (view && &view->Content() == rectangle) {
    OpenAlong(*view, shown.maskRoom);
    OpenAlong(*view, shown.screenRoom);
  }

  for (const auto& owned : object.Components()) {
    Component* component = owned.get();
    if (component == rectangle || !component->Enabled()) continue;
    if (auto* element = dynamic_cast<CanvasElement*>(component)) {
      shown.catchesTouches |= shown.around.touchable && element->CatchesTouches();
      if (auto* graphic = dynamic_cast<Graphic*>(element))
        shown.graphic = graphic;
      else if (auto* control = dynamic_cast<Control*>(element))
        shown.control = control;
      else if (auto* scroller = dynamic_cast<ScrollView*>(element))
        view = scroller;
      else if (dynamic_cast<Mask*>(element))
        shown.maskRoom = shown.maskRoom.Intersection(shown.box);
    } else if (auto* window = dynamic_cast<GameScreen::Window*>(component)) {
      shown.inMovingWindow |= window->Appearing() || window->Dismissing();
    } else if (auto* intended = dynamic_cast<Intended*>(component)) {
      for (const Flaw flaw : intended->flaws) shown.intended |= 1u << static_cast<int>(flaw);
    }
  }
  // The parent goes in before its children, and the stable sort keeps it so among equal orders.
  // `ParentOf` searches backwards and depends on this.
  all.push_back(shown);
  for (int i = 0; i < object.ChildCount(); ++i) GatherShown(object.Child(i), shown, view, all);
}

Color TexelAt(const Texture* texture, Vector2 uv) {
  if (!texture) return Color::White();
  if (texture->IsRenderTarget()) return kSceneColor;
  // A coordinate of 1 would fall just outside: in a texture 64 wide it gives 64, which is clamped
  // to the last texel, 63.
  const Vector2 at = glm::clamp(uv * texture->Size(), Vector2(0), texture->Size() - 1.f);
  return texture->GetPixel(FloorToInt(at.x), FloorToInt(at.y)).ToColor();
}

// What a picture draws at a pixel; texts count as clear.
Color PaintAt(const ShownObject& shown, Vector2 pixel) {
  if (!shown.graphic || !shown.IsSeen() || !shown.Clipped(shown.box).Contains(pixel) ||
      dynamic_cast<Text*>(shown.graphic))
    return Color::Clear();
  const std::optional<Vector2> local = Unproject(pixel, shown.around.toScreen);
  const CanvasMesh& mesh = shown.graphic->GetMesh();
  // The last quad is drawn on top, so the search runs backwards, and the first quad that holds the
  // pixel decides alone.
  for (auto quad = mesh.quads.rbegin(); local && quad != mesh.quads.rend(); ++quad) {
    const Vertex2D &low = (*quad)[0], &high = (*quad)[2];
    const Rect area = Rect::FromCorners(low.position, high.position);
    if (!area.Contains(*local)) continue;
    const Vector2 share = (*local - area.Min()) / area.Size();
    return TexelAt(mesh.texture.get(), low.uv + (high.uv - low.uv) * share) *
           Lerp(low.color.ToColor(), high.color.ToColor(), share.y) * shown.around.tint;
  }
  return Color::Clear();
}

// Blends from the top down, so that the sprites under an opaque one are never rasterised. The
// result's channels are multiplied by its alpha.
Color BlendAt(std::span<const ShownObject> layers, Vector2 pixel) {
  Color sum = Color::Clear();
  for (auto layer = layers.rbegin(); layer != layers.rend() && sum.a < 0.98f; ++layer) {
    const Color paint = PaintAt(*layer, pixel);
    // A layer adds only what the layers above let through. Under a sum with alpha 0.5, an opaque
    // layer gets the share 0.5 and brings the sum to 1.
    const float share = paint.a * (1 - sum.a);
    sum = {sum.r + paint.r * share, sum.g + paint.g * share, sum.b + paint.b * share,
           sum.a + share};
  }
  return sum;
}

}  // namespace

ScreenContents::ScreenContents() : area(Rect::FromCorners({0, 0}, Service<Screen>().Size())) {
  CanvasSystem& canvases = Service<CanvasSystem>();
  canvases.LayOut();
  for (Canvas* root : canvases.Roots()) {
    unit = root->ScaleFactor();
    GatherShown(root->Object(), {.screenRoom = area}, nullptr, objects);
  }
  std::ranges::stable_sort(objects, {}, [](const ShownObject& o) { return o.around.order; });
}

void ScreenContents::Report(const ShownObject& shown, Flaw flaw, std::string detail) {
  if (!shown.Intends(flaw) && !shown.inMovingWindow)
    findings.push_back({flaw, shown.object->Path(), std::move(detail)});
}

Color ScreenContents::ColorBehind(const ShownObject& shown, Vector2 pixel) const {
  const Color sum = BlendAt({objects.data(), &shown}, pixel);
  // The grey scene fills what the pictures leave open: with an alpha of 0.75 it adds 0.42 * 0.25,
  // or 0.105, to each channel.
  const float scene = kSceneColor.r * (1 - sum.a);
  return {sum.r + scene, sum.g + scene, sum.b + scene, 1};
}

float OpacityOf(std::span<const ShownObject> layers, Vector2 pixel) {
  return BlendAt(layers, pixel).a;
}

// The result is negative when `inner` lies within on all sides, and then tells the narrowest
// margin: 10 to 90 within 0 to 100 gives -10. `Surrounds` relies on that sign.
float Excess(const Rect& inner, const Rect& outer) {
  const Vector2 beyond = glm::max(outer.Min() - inner.Min(), inner.Max() - outer.Max());
  return std::max(beyond.x, beyond.y);
}

}  // namespace ui
