/*
 * Shows that a scroll view has more content than fits, with shaded edges and a thin thumb. When
 * its object has changed, `ScrollHint` measures how much content lies beyond each side of the
 * viewport and hands that to a `ScrollShade` laid over the viewport. The shade's mesh is built
 * from these four lengths alone. The overlay is created the first time that something is hidden,
 * and found again by its name after that.
 */
#include "ui/widgets/scrolling/scroll_hint.h"

#include "engine/canvas/graphics/canvas_mesh.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/world/component_class.h"
#include "ui/build/arrange.h"
#include "ui/theme.h"

namespace ui {

REGISTER_COMPONENT(ScrollHint);
REGISTER_COMPONENT(ScrollShade);

namespace {

constexpr float kShadeDepth = 28, kThumbWidth = 4, kThumbMargin = 3, kShortestThumb = 28;

Padding HiddenContent(ScrollView& view) {
  const RectTransform& viewport = view.Viewport();
  const Rect content = view.Content().ScreenRect();
  // Both differences are positive where content reaches past the viewport. For a viewport from 0
  // to 400 and content from -500 to 400, 500 is hidden below and 0 above. Their sum is the
  // content's size less the viewport's, wherever it is scrolled.
  const Vector2 low = viewport.LocalRect().Min() - viewport.ScreenToLocal(content.Min());
  const Vector2 high = viewport.ScreenToLocal(content.Max()) - viewport.LocalRect().Max();
  Padding hidden;
  // Content that fits is not "more" while it is pulled beyond its end.
  if (view.horizontal && low.x + high.x > 2) hidden.left = low.x, hidden.right = high.x;
  if (view.vertical && low.y + high.y > 2) hidden.bottom = low.y, hidden.top = high.y;
  // A view pulled past its end gives a negative length on one side, which counts as nothing
  // hidden.
  for (float* side : {&hidden.left, &hidden.right, &hidden.top, &hidden.bottom})
    *side = std::max(std::round(*side), 0.f);
  return hidden;
}

// The shade is darkest at the edge, and grows with what is hidden there.
void AddShade(CanvasMesh& mesh, Rect area, Axis::Index axis, bool atMax, float hidden) {
  if (hidden <= 0) return;
  Vector2 min = area.Min(), max = area.Max();
  const float edge = atMax ? max[axis] : min[axis];
  (atMax ? min : max)[axis] = edge + (atMax ? -kShadeDepth : kShadeDepth);
  mesh.AddRect(Rect::FromCorners(min, max), Theme::kInk.WithAlpha(0));
  // The strip is added fully transparent, then its two corners on the edge are coloured, so the
  // colour fades across it. With 14 hidden the alpha is 0.275, and from 28 on it stays at 0.55.
  for (Vertex2D& corner : mesh.quads.back()) {
    if (std::abs(corner.position[axis] - edge) < 1)
      corner.color = Theme::kInk.WithAlpha(0.55f * Clamp01(hidden / kShadeDepth));
  }
}

// At the right edge of a view that scrolls up and down, else at the lower edge.
void AddThumb(CanvasMesh& mesh, Rect area, Axis::Index axis, float before, float after) {
  // Also keeps the division for `start` away from zero.
  if (before + after <= 0) return;
  const Rect track = Padding::All(kThumbMargin).Shrink(area);
  const float room = track.Size()[axis];
  // The thumb takes the share of the track that the view takes of the content. A room of 300 with
  // 100 before and 200 after gives a length of 150 and a start of 50. With nothing after, it ends
  // exactly at the track's end, even at the shortest length.
  const float length = std::max(room * room / (room + before + after), kShortestThumb);
  const float start = (room - length) * before / (before + after);
  mesh.AddRect(axis == Axis::Vertical
                   ? Rect{track.Max().x - kThumbWidth, track.y + start, kThumbWidth, length}
                   : Rect{track.x + start, track.y, length, kThumbWidth},
               Theme::kFaint.WithAlpha(0.7f));
}

}  // namespace

void ScrollHint::OnLateFrame() {
  if (std::exchange(_seenRevision, Object().Revision()) == Object().Revision()) return;
  auto* view = GetComponent<ScrollView>();
  if (!view) return;
  const Padding hidden = HiddenContent(*view);
  SceneObject& viewport = view->Viewport().Object();
  SceneObject* more = viewport.Find("More");
  if (!more) {
    if (hidden == Padding()) return;
    ScrollShade& shade = AddPart<ScrollShade>(viewport, "More");
    // The shade covers the whole viewport, so it must let touches through to the content.
    shade.SetCatchesTouches(false);
    more = &shade.Object();
    Loosen(*more).Stretch();
  }
  // Passed on when all four are zero too, which clears the shades and the thumb once the content
  // fits.
  if (auto* shade = more->GetComponent<ScrollShade>()) shade->SetHidden(hidden);
}

void ScrollShade::BuildMesh(const Rect& area, CanvasMesh& mesh) {
  AddShade(mesh, area, Axis::Horizontal, false, _hidden.left);
  AddShade(mesh, area, Axis::Horizontal, true, _hidden.right);
  AddShade(mesh, area, Axis::Vertical, false, _hidden.bottom);
  AddShade(mesh, area, Axis::Vertical, true, _hidden.top);
  // The thumbs come after the shades so that they are drawn over them. `before` is the left or the
  // bottom, where the track starts.
  AddThumb(mesh, area, Axis::Horizontal, _hidden.left, _hidden.right);
  AddThumb(mesh, area, Axis::Vertical, _hidden.bottom, _hidden.top);
}

}  // namespace ui
