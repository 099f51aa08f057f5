#include "engine/graphics/renderer.h"

#include "engine/graphics/shapes.h"
#include "engine/graphics/stage.h"
#include "engine/world/component_class.h"

namespace engine {
namespace {

// Combined meshes cover squares of this side, so that those out of sight can still be left out.
constexpr float kBatchCell = 40;

// A stand-in takes the place of a missing resource for good, so it is reported only once.
template <class T, class MakeStandIn>
std::shared_ptr<T> GetOrStandIn(const Asset<T>& asset, std::string_view kind, MakeStandIn make) {
  // An asset that was never set returns null without a warning, which lets SharedMaterial turn to
  // the default.
  if (auto resource = asset.Get(); resource || !asset) return resource;
  Log::Warning("The {} \"{}\" is missing", kind, asset.Path());
  const std::shared_ptr<T> standIn = make();
  Service<Resources>().Add(asset.Path(), standIn);
  return standIn;
}

}  // namespace

REGISTER_COMPONENT(Renderer);
REGISTER_COMPONENT(MeshRenderer);
REGISTER_COMPONENT(StaticBatch);

std::shared_ptr<Material> Renderer::SharedMaterial() const {
  auto material = GetOrStandIn(_material, "material", [] { return std::make_shared<Material>(); });
  return material ? material : DefaultMaterial();
}

void Renderer::SetMaterial(Asset<Material> material) {
  _material = std::move(material);
  _ownsMaterial = false;
}

Material& Renderer::OwnMaterial() {
  // The exchange makes the copy happen once; SetMaterial clears the flag, so the next call copies
  // the new material.
  if (!std::exchange(_ownsMaterial, true))
    _material = std::make_shared<Material>(*SharedMaterial());
  return *_material.Get();
}

std::shared_ptr<Material> Renderer::DefaultMaterial() const {
  return Stage::Of(*this).plainMaterial;
}

void Renderer::OnEnabled() { Stage::Of(*this).renderers.push_back(this); }
void Renderer::OnDisabled() { std::erase(Stage::Of(*this).renderers, this); }

std::shared_ptr<Mesh> MeshRenderer::GetMesh() const {
  return GetOrStandIn(_mesh, "mesh", [] { return BuildMesh({{.color = Color::Rgb(0x8A6F9E)}}); });
}

Bounds MeshRenderer::WorldBounds() const {
  const auto mesh = GetMesh();
  return mesh ? mesh->LocalBounds().Transformed(Object().LocalToWorld()) : Bounds();
}

Renderer::Geometry MeshRenderer::GeometryFor(const Camera& camera) {
  if (_combined) return {};
  return {GetMesh(), Object().LocalToWorld()};
}

void CombineStatic(SceneObject& root) {
  using Likeness = std::tuple<const Material*, int, bool, int, int>;
  std::map<Likeness, MeshRenderer*> batches;
  // Batches hold their vertices in the root's space, so they follow when the root moves.
  const Matrix4 worldToRoot = glm::inverse(root.LocalToWorld());

  for (MeshRenderer* part : root.GetComponentsInChildren<MeshRenderer>()) {
    const auto mesh = part->GetMesh();
    const auto material = part->SharedMaterial();
    // Blended materials stay apart because they depend on the order of drawing. Parts already
    // combined would otherwise be drawn twice.
    if (!part->Enabled() || part->_combined || !mesh || material->IsBlended()) continue;
    // A centre at x 50 and z -10 falls into cell 1, -1; height plays no part.
    const Vector3 cell = part->WorldBounds().Center() / kBatchCell;
    // A reference into the map: null for a new likeness, and the assignment below fills the entry
    // for later parts.
    MeshRenderer*& batch = batches[{material.get(), part->Object().layer, part->castShadows,
                                    FloorToInt(cell.x), FloorToInt(cell.z)}];
    if (!batch) {
      batch = &root.AddChild("Combined").AddComponent<MeshRenderer>();
      batch->Object().layer = part->Object().layer;
      batch->castShadows = part->castShadows;
      batch->SetMaterial(material);
      batch->SetMesh(std::make_shared<Mesh>());
    }
    batch->GetMesh()->Append(*mesh, worldToRoot * part->Object().LocalToWorld());
    part->_combined = true;
  }
}

}  // namespace engine
