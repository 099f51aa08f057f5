/*
 * Keeps the mesh of a graphic and builds it anew only when it is out of date. GetMesh has
 * BuildMesh fill it and then lets the enabled effects change it, each working on what the one
 * before has left.
 */
#include "engine/canvas/graphics/graphic.h"

#include "engine/canvas/graphics/canvas_mesh.h"
#include "engine/canvas/graphics/mesh_effects.h"
#include "engine/canvas/graphics/touch_area.h"
#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(Graphic);
REGISTER_COMPONENT(TouchArea);

struct Graphic::Built {
  CanvasMesh mesh;
  std::optional<Rect> area;  // None once the mesh is out of date.
};

Graphic::Graphic() = default;
Graphic::~Graphic() = default;

const CanvasMesh& Graphic::GetMesh() {
  if (!_built) _built = std::make_unique<Built>();
  CanvasMesh& mesh = _built->mesh;
  const Rect area = Rectangle().LocalRect();
  // A mesh that awaits its picture is never reused, so each call tries again until the texture is
  // there.
  if (_built->area == area && !mesh.awaited && !IsMeshOutdated()) return mesh;

  // Noted before the build, so an Invalidate during it is not lost and the next call builds again.
  _built->area = area;
  mesh.quads.clear();
  mesh.texture.reset();
  mesh.awaited.reset();
  BuildMesh(area, mesh);
  for (MeshEffect* effect : Object().GetComponents<MeshEffect>()) {
    if (effect->Enabled() && !mesh.quads.empty()) effect->ModifyMesh(mesh);
  }
  return mesh;
}

void Graphic::Invalidate() {
  if (_built) _built->area.reset();
  CanvasElement::Invalidate();
}

}  // namespace engine
