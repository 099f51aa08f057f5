/*
 * Turns the canvas trees into batches of quads for the draw list. `Update` refreshes the mirrored
 * nodes that have changed, `Collect` walks them in drawing order into layers, and `Publish` hands
 * the layers over. Graphics whose pictures are still being drawn wait in `_awaited`, and
 * `_changed` carries the need to publish over to a later frame.
 */
#include "engine/canvas/painter.h"

#include "engine/base/scope_exit.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/canvas_mesh.h"
#include "engine/canvas/graphics/drawn_sprite.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/graphics/mesh_effects.h"

namespace engine {
namespace {

void AddVertices(const CanvasMesh& mesh, const Surroundings& around,
                 std::vector<Vertex2D>& vertices) {
  const glm::mat2 turn(around.toScreen);
  // The fourth column is the translation; `turn` holds only rotation and scale.
  Vector2 origin(around.toScreen[3]);
  // The bias keeps an origin on half a pixel from flickering between its two neighbours.
  if (mesh.pixelAligned) origin = glm::floor(origin + 0.47f);
  const bool tinted = around.tint != Color::White();
  for (const Quad& quad : mesh.quads) {
    // Opposite corners in one place mean a quad without area.
    if (quad[0].position == quad[2].position) continue;
    for (const Vertex2D& corner : quad) {
      vertices.push_back({origin + turn * corner.position, corner.uv,
                          tinted ? Color32(corner.color.ToColor() * around.tint) : corner.color});
    }
  }
}

// A pressed button shrinks a little. Only its picture does, so a finger at its edge still clicks.
void SinkIfPressed(const SceneObject& object, Surroundings& around) {
  constexpr float kInset = 4;
  const auto* button = object.GetComponent<Button>();
  if (!button || !button->IsPressed()) return;
  const Rect area = button->Rectangle().LocalRect();
  // A button of 160 by 40 shrinks to 0.95, which takes 4 units from each end of its longer side.
  // The floor of 80 keeps small buttons from shrinking below 0.9.
  const float scale = 1 - 2 * kInset / std::max({area.width, area.height, 80.f});
  // A backdrop would show the scene around it.
  if (area.height > 600) return;
  Matrix4 sink(1);
  sink[0][0] = sink[1][1] = scale;
  // This shift keeps the centre in place, since c * scale + c * (1 - scale) = c.
  sink[3] = glm::vec4(area.Center() * (1 - scale), 0, 1);
  around.toScreen *= sink;
}

bool CanJoin(const DrawBatch& a, const DrawBatch& b) {
  return a.texture == b.texture && a.material == b.material && a.clip == b.clip;
}

}  // namespace

void Painter::Paint(std::span<Canvas* const> roots, DrawList& drawList) {
  PictureDrawing& drawing = Service<PictureDrawing>();
  // The exchange stands first so that the request is used up even when nothing is drawn in the
  // background.
  const bool waits = std::exchange(drawing.completesNextFrame, false) || !drawing.inBackground;
  FetchAwaited();
  // The trees are not even compared while waiting; their old revisions stay in the nodes, so the
  // changes are found later.
  if (!waits && AwaitsPictures()) return;
  _changed |= UpdateAll(roots);
  if (waits) {
    // A repainted graphic may await another picture, so this goes on until none is left.
    while (!_awaited.empty()) {
      for (const Awaited& entry : _awaited) entry.sprite->GetTexture();
      FetchAwaited();
      UpdateAll(roots);
    }
  }
  // `_changed` stays set on this way out if pictures are awaited, so the finished update is
  // published in a later frame.
  if (!_changed || AwaitsPictures()) return;
  _changed = false;
  for (const Node& root : _roots) Collect(root);
  Publish(drawList);
}

bool Painter::UpdateAll(std::span<Canvas* const> roots) {
  bool& isPainting = Service<PictureDrawing>().isPainting;
  isPainting = true;
  const ScopeExit done([&] { isPainting = false; });
  bool changed = _roots.size() != roots.size();
  _roots.resize(roots.size());
  // `|=` always calls `Update`; a short-circuiting `||` would leave later roots stale after the
  // first change.
  for (size_t i = 0; i < roots.size(); ++i) changed |= Update(_roots[i], roots[i]->Object(), {});
  return changed;
}

// Paints the graphics whose pictures have been drawn meanwhile.
void Painter::FetchAwaited() {
  std::erase_if(_awaited, [](const Awaited& entry) {
    if (!DrawnSprite::IsReady(*entry.sprite)) return false;
    // The graphic may be gone by now. Invalidating it makes the next `Update` enter its node
    // again.
    if (entry.graphic) entry.graphic->Invalidate();
    return true;
  });
  // The clock restarts whenever nothing is awaited, so the limit counts from the last such moment,
  // not from each picture's start.
  if (_awaited.empty()) _waitingSince = Time::Real();
}

// On a very slow machine, gaps are better than a screen that stands still.
bool Painter::AwaitsPictures() const {
  constexpr float kLongestWait = 0.3f;
  return !_awaited.empty() && Time::Real() - _waitingSince < kLongestWait;
}

void Painter::PaintGraphic(Graphic& graphic, const Surroundings& around, DrawBatch& quads) {
  const auto isOutside = [&](const Rect& area) {
    return around.clip && !around.clip->Overlaps(BoxAround(area, around.toScreen));
  };
  // An image never reaches beyond its rectangle. Its picture is there when somebody scrolls to it.
  auto* image = dynamic_cast<Image*>(&graphic);
  // A mesh effect may draw beyond the rectangle, so such an image is judged by its mesh bounds
  // further down.
  if (image && isOutside(image->Rectangle().LocalRect()) && !image->GetComponent<MeshEffect>()) {
    const auto sprite = Service<PictureDrawing>().inBackground ? image->GetSprite().Get() : nullptr;
    // The result is dropped; the call is made only for its effect on the picture.
    if (sprite) DrawnSprite::IsReady(*sprite);
    return;
  }
  const CanvasMesh& mesh = graphic.GetMesh();
  if (mesh.awaited) _awaited.push_back({&graphic, mesh.awaited});
  if (isOutside(mesh.Bounds())) return;
  AddVertices(mesh, around, quads.vertices);
  quads.texture = mesh.texture;
  quads.material = graphic.GetMaterial().Get();
  quads.clip = around.clip;
}

bool Painter::Update(Node& node, SceneObject& object, const Surroundings& outer) {
  // Nodes are matched to children by index, so the id shows when children have been reordered or
  // replaced.
  if (node.objectId == object.InstanceId() && node.revision == object.Revision() &&
      node.outer == outer) {
    return false;
  }
  node.objectId = object.InstanceId();
  node.revision = object.Revision();
  node.outer = outer;
  node.quads.vertices.clear();
  node.quads.texture.reset();

  Surroundings inner = object.ActiveSelf() ? outer.Enter(object) : Surroundings{.visible = false};
  if (!inner.visible || inner.tint.a <= 0) {
    // Without their nodes, the children are painted afresh once the object shows again.
    node.children.clear();
    return true;
  }
  // The children get these surroundings too, so a label shrinks along with its button. The clip
  // was set before and keeps its size.
  SinkIfPressed(object, inner);
  node.order = inner.order;
  if (auto* graphic = EnabledComponent<Graphic>(object)) PaintGraphic(*graphic, inner, node.quads);
  node.children.resize(object.ChildCount());
  for (int i = 0; i < object.ChildCount(); ++i) Update(node.children[i], object.Child(i), inner);
  return true;
}

void Painter::Collect(const Node& node) {
  // A parent goes before its children and so lies beneath them within a layer.
  if (!node.quads.vertices.empty()) _layers[node.order].Append(node.quads);
  for (const Node& child : node.children) Collect(child);
}

void Painter::Layer::Append(const DrawBatch& quads) {
  // Only the last batch may be joined, since an earlier one would change what covers what:
  // textures A, B, A need three batches.
  if (used == 0 || !CanJoin(batches[used - 1], quads)) {
    if (used == batches.size()) batches.emplace_back();
    batches[used++] = quads;
  } else {
    std::vector<Vertex2D>& vertices = batches[used - 1].vertices;
    vertices.insert(vertices.end(), quads.vertices.begin(), quads.vertices.end());
  }
  DrawBatch& batch = batches[used - 1];
  // Each quad has 6 indices and 4 vertices, so 12 indices mean that vertex 8 is the first without
  // any. A fresh batch starts at 0.
  for (uint32_t first = batch.indices.size() / 6 * 4; first < batch.vertices.size(); first += 4) {
    batch.indices.insert(batch.indices.end(),
                         {first, first + 1, first + 2, first + 2, first + 3, first});
  }
}

void Painter::Publish(DrawList& drawList) {
  // An order that got no quads this time loses its layer.
  std::erase_if(_layers, [](const auto& entry) { return entry.second.used == 0; });
  for (auto& [order, layer] : _layers) {
    if (!layer.drawn) layer.drawn = drawList.AddLayer(order);
    // This cuts off batches left from a longer frame and sets `used` back for the next `Collect`.
    layer.batches.resize(std::exchange(layer.used, 0));
    // The swap brings back the former batches, whose memory `Append` then overwrites.
    layer.batches.swap(layer.drawn->Edit());
  }
}

}  // namespace engine
