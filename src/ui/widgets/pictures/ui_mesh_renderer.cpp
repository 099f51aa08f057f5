/*
 * Turns the triangles of a 3D mesh into canvas quads by dropping their z. `IsMeshOutdated`
 * compares the mesh's revision with the one that `BuildMesh` last drew, so a mesh that changes is
 * reported for a new build. `BuildMesh` gathers the visible triangles with a depth, sorts them and
 * only then writes them out.
 */
#include "ui/widgets/pictures/ui_mesh_renderer.h"

#include "engine/canvas/graphics/canvas_mesh.h"
#include "engine/graphics/material.h"
#include "engine/graphics/mesh.h"
#include "engine/graphics/renderer.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(UIMeshRenderer);

bool UIMeshRenderer::IsMeshOutdated() const {
  const auto* renderer = GetComponent<MeshRenderer>();
  const std::shared_ptr<Mesh> mesh = renderer ? renderer->GetMesh() : nullptr;
  return mesh && mesh->Revision() != _drawnRevision;
}

// A canvas has no depth, so the far triangles come first, and those that face away are left out.
void UIMeshRenderer::BuildMesh(const Rect&, CanvasMesh& mesh) {
  const auto* renderer = GetComponent<MeshRenderer>();
  const std::shared_ptr<Mesh> shape = renderer ? renderer->GetMesh() : nullptr;
  if (!shape) return;
  _drawnRevision = shape->Revision();
  const std::shared_ptr<Material> material = renderer->SharedMaterial();
  const Color tint = material ? GetColor() * material->GetColor() : GetColor();

  std::vector<std::pair<float, Quad>> faces;
  const auto corners = shape->Vertices();
  const auto indices = shape->Indices();
  for (size_t i = 0; i + 2 < indices.size(); i += 3) {
    const Vertex* face[] = {&corners[indices[i]], &corners[indices[i + 1]],
                            &corners[indices[i + 2]]};
    const Vector3 facing =
        glm::cross(face[1]->position - face[0]->position, face[2]->position - face[0]->position);
    // Keeps triangles that run clockwise in x and y: (0,0), (0,1), (1,0) gives z = -1. Those seen
    // edge-on give 0 and are dropped as well.
    if (facing.z >= 0) continue;
    Quad quad;
    float depth = 0;
    for (size_t corner = 0; corner < quad.size(); ++corner) {
      // A triangle has one corner too few for a quad, so the last one is used twice.
      const Vertex& vertex = *face[std::min<size_t>(corner, 2)];
      quad[corner] = {.position = Vector2(vertex.position),
                      .uv = vertex.uv,
                      .color = Color32(vertex.color.ToColor() * tint)};
      depth = std::max(depth, vertex.position.z);
    }
    faces.emplace_back(depth, quad);
  }
  // Larger z goes first. The sort is stable so that triangles of equal depth keep their index
  // order and do not swap places between builds.
  std::ranges::stable_sort(faces, std::greater(), &std::pair<float, Quad>::first);
  for (const auto& [depth, quad] : faces) mesh.quads.push_back(quad);
}
