/*
 * Reworks the quads of a graphic after it has built them, either tinting them in place or adding
 * shifted copies. Effects hold no mesh: a change to one invalidates the graphic on the same
 * object, which keeps the result.
 */
#include "engine/canvas/graphics/mesh_effects.h"

#include "engine/canvas/graphics/canvas_mesh.h"
#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(GradientEffect);
REGISTER_COMPONENT(Shadow);
REGISTER_COMPONENT(Outline);

void MeshEffect::Invalidate() {
  if (auto* graphic = GetComponent<Graphic>()) graphic->Invalidate();
}

void GradientEffect::SetColors(Color top, Color bottom) {
  SetTopColor(top);
  SetBottomColor(bottom);
}

void GradientEffect::ModifyMesh(CanvasMesh& mesh) {
  // Taken over all quads, so the slices of an image share one gradient instead of repeating it.
  const Rect bounds = mesh.Bounds();
  for (Quad& quad : mesh.quads) {
    for (Vertex2D& corner : quad) {
      const float height = InverseLerp(bounds.y, bounds.Max().y, corner.position.y);
      corner.color = corner.color.ToColor() * Lerp(_bottomColor, _topColor, height);
    }
  }
}

void Shadow::ModifyMesh(CanvasMesh& mesh) { AddCopies(mesh, {{1, 1}}); }

void Shadow::AddCopies(CanvasMesh& mesh, std::initializer_list<Vector2> directions) const {
  std::vector<Quad> quads;
  quads.reserve(mesh.quads.size() * (directions.size() + 1));
  for (Vector2 direction : directions) {
    // Copied by value, so each direction starts from the unshifted mesh.
    for (Quad quad : mesh.quads) {
      for (Vertex2D& corner : quad) {
        corner.position += direction * _effectDistance;
        // Over a corner of alpha 0.5, a shadow of alpha 0.5 gets 0.25.
        corner.color = _effectColor.WithAlpha(_effectColor.a * corner.color.ToColor().a);
      }
      quads.push_back(quad);
    }
  }
  // The originals go last, to lie on top of their copies.
  quads.insert(quads.end(), mesh.quads.begin(), mesh.quads.end());
  mesh.quads = std::move(quads);
}

void Outline::ModifyMesh(CanvasMesh& mesh) {
  AddCopies(mesh, {{1, 1}, {1, -1}, {-1, 1}, {-1, -1}});
}

}  // namespace engine
