#include "engine/canvas/painter.h"

#include "engine/base/all_cores.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/canvas_mesh.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/graphics/vector_art.h"

namespace engine {
namespace {

void AddVertices(const CanvasMesh& mesh, const Surroundings& around,
                 std::vector<Vertex2D>& vertices) {
  const glm::mat2 turn(around.toScreen);
  Vector2 origin(around.toScreen[3]);
  // The bias keeps an origin on half a pixel from flickering between its two neighbours.
  if (mesh.pixelAligned) origin = glm::floor(origin + 0.47f);
  const bool tinted = around.tint != Color::White();
  for (const Quad& quad : mesh.quads) {
    if (quad[0].position == quad[2].position) continue;
    for (const Vertex2D& corner : quad) {
      vertices.push_back({origin + turn * corner.position, corner.uv,
                          tinted ? Color32(corner.color.ToColor() * around.tint) : corner.color});
    }
  }
}

void PaintGraphic(Graphic& graphic, const Surroundings& around, DrawBatch& quads) {
  const CanvasMesh& mesh = graphic.GetMesh();
  if (around.clip && !around.clip->Overlaps(BoxAround(mesh.Bounds(), around.toScreen))) return;
  AddVertices(mesh, around, quads.vertices);
  quads.texture = mesh.texture;
  quads.material = graphic.GetMaterial().Get();
  quads.clip = around.clip;
}

// A pressed button shrinks a little. Only its picture does, so a finger at its edge still clicks.
void SinkIfPressed(const SceneObject& object, Surroundings& around) {
  constexpr float kInset = 4;
  const auto* button = object.GetComponent<Button>();
  if (!button || !button->IsPressed()) return;
  const Rect area = button->Rectangle().LocalRect();
  const float scale = 1 - 2 * kInset / std::max({area.width, area.height, 80.f});
  // A backdrop would show the scene around it.
  if (area.height > 600) return;
  Matrix4 sink(1);
  sink[0][0] = sink[1][1] = scale;
  sink[3] = glm::vec4(area.Center() * (1 - scale), 0, 1);
  around.toScreen *= sink;
}

bool CanJoin(const DrawBatch& a, const DrawBatch& b) {
  return a.texture == b.texture && a.material == b.material && a.clip == b.clip;
}

}  // namespace

void Painter::Paint(std::span<Canvas* const> roots, DrawList& drawList) {
  _jobs.clear();
  bool changed = _roots.size() != roots.size();
  _roots.resize(roots.size());
  for (size_t i = 0; i < roots.size(); ++i) changed |= Update(_roots[i], roots[i]->Object(), {});
  if (!changed) return;
  DrawNewSprites();
  for (const Job& job : _jobs) PaintGraphic(*job.graphic, job.around, *job.quads);
  for (const Node& root : _roots) Collect(root);
  Publish(drawList);
}

bool Painter::Update(Node& node, SceneObject& object, const Surroundings& outer) {
  if (node.objectId == object.InstanceId() && node.revision == object.Revision() &&
      node.outer == outer) {
    return false;
  }
  node.objectId = object.InstanceId();
  node.revision = object.Revision();
  node.outer = outer;
  const bool isNew = !node.quads.texture;
  node.quads.vertices.clear();
  node.quads.texture.reset();

  Surroundings inner = object.ActiveSelf() ? outer.Enter(object) : Surroundings{.visible = false};
  if (!inner.visible || inner.tint.a <= 0) {
    node.children.clear();
    return true;
  }
  SinkIfPressed(object, inner);
  node.order = inner.order;
  if (auto* graphic = EnabledComponent<Graphic>(object))
    _jobs.push_back({graphic, inner, &node.quads, isNew});
  node.children.resize(object.ChildCount());
  for (int i = 0; i < object.ChildCount(); ++i) Update(node.children[i], object.Child(i), inner);
  return true;
}

// A sprite draws itself when it is first shown. A new screen has many of them, so all cores help.
void Painter::DrawNewSprites() {
  std::vector<std::shared_ptr<VectorSprite>> sprites;
  for (const Job& job : _jobs) {
    const auto* image = job.isNew ? dynamic_cast<const Image*>(job.graphic) : nullptr;
    if (!image || image->Alpha() <= 0 || image->FillAmount() <= 0) continue;
    auto sprite = std::dynamic_pointer_cast<VectorSprite>(image->GetSprite().Get());
    if (sprite && !sprite->IsDrawn()) sprites.push_back(std::move(sprite));
  }
  // The largest first, so that no core is left alone with one at the end.
  std::ranges::sort(sprites, std::greater(), [](const auto& sprite) {
    return std::pair(sprite->size.x * sprite->size.y, sprite);
  });
  sprites.erase(std::ranges::unique(sprites).begin(), sprites.end());
  if (sprites.size() > 1) OnAllCores(std::ssize(sprites), [&](int i) { sprites[i]->GetTexture(); });
}

void Painter::Collect(const Node& node) {
  if (!node.quads.vertices.empty()) _layers[node.order].Append(node.quads);
  for (const Node& child : node.children) Collect(child);
}

void Painter::Layer::Append(const DrawBatch& quads) {
  if (used == 0 || !CanJoin(batches[used - 1], quads)) {
    if (used == batches.size()) batches.emplace_back();
    batches[used++] = quads;
  } else {
    std::vector<Vertex2D>& vertices = batches[used - 1].vertices;
    vertices.insert(vertices.end(), quads.vertices.begin(), quads.vertices.end());
  }
  DrawBatch& batch = batches[used - 1];
  for (uint32_t first = batch.indices.size() / 6 * 4; first < batch.vertices.size(); first += 4) {
    batch.indices.insert(batch.indices.end(),
                         {first, first + 1, first + 2, first + 2, first + 3, first});
  }
}

void Painter::Publish(DrawList& drawList) {
  std::erase_if(_layers, [](const auto& entry) { return entry.second.used == 0; });
  for (auto& [order, layer] : _layers) {
    if (!layer.drawn) layer.drawn = drawList.AddLayer(order);
    layer.batches.resize(std::exchange(layer.used, 0));
    layer.batches.swap(layer.drawn->Edit());
  }
}

}  // namespace engine
