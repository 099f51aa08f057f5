#pragma once

#include "core/fwd.h"
#include "engine/canvas/graphics/mesh_effects.h"

// For text with colour tags on a dark ground: letters that would sink into it, as pure blue does,
// get a white rim. All letters keep their colours.
class DarkLetterHalo final : public MeshEffect {
 public:
  void ModifyMesh(CanvasMesh& mesh) override;

 private:
  float _width = 3;
  FIELDS(_width)
};
