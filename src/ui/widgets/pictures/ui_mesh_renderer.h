#pragma once

#include "engine/canvas/graphics/graphic.h"

// Draws the mesh of the `MeshRenderer` on its object flat on the canvas, where one unit of the mesh
// is one unit of the canvas. It follows a mesh that changes, so it can show an animated figure. For
// a whole model with its lights, use `UIModelController`.
class UIMeshRenderer final : public Graphic {
 protected:
  void BuildMesh(const Rect& area, CanvasMesh& mesh) override;
  bool IsMeshOutdated() const override;

 private:
  uint32_t _drawnRevision = 0;
};
