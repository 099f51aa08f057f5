#pragma once

#include "engine/canvas/graphics/graphic.h"

namespace engine {

// Reworks the mesh of the graphic on its object whenever that is built. The enabled effects run in
// the order of the components.
class MeshEffect : public CanvasElement {
 public:
  virtual void ModifyMesh(CanvasMesh& mesh) = 0;

 protected:
  void Invalidate() override;
  void OnEnabled() override { Invalidate(); }
  void OnDisabled() override { Invalidate(); }
};

// Tints from the top of what is drawn to its bottom.
class GradientEffect : public MeshEffect {
 public:
  Color TopColor() const { return _topColor; }
  void SetTopColor(Color color) { Change(_topColor, color); }
  Color BottomColor() const { return _bottomColor; }
  void SetBottomColor(Color color) { Change(_bottomColor, color); }
  void SetColors(Color top, Color bottom);

  void ModifyMesh(CanvasMesh& mesh) override;

 private:
  Color _topColor, _bottomColor;
  FIELDS(_topColor, _bottomColor)
};

// A copy behind the graphic, which fades with it.
class Shadow : public MeshEffect {
 public:
  Color EffectColor() const { return _effectColor; }
  void SetEffectColor(Color color) { Change(_effectColor, color); }
  Vector2 EffectDistance() const { return _effectDistance; }
  void SetEffectDistance(Vector2 distance) { Change(_effectDistance, distance); }

  void ModifyMesh(CanvasMesh& mesh) override;

 protected:
  void AddCopies(CanvasMesh& mesh, std::initializer_list<Vector2> directions) const;

 private:
  Color _effectColor{0, 0, 0, 0.5f};
  Vector2 _effectDistance{1, -1};
  FIELDS(_effectColor, _effectDistance)
};

// A shadow to all sides.
class Outline : public Shadow {
 public:
  void ModifyMesh(CanvasMesh& mesh) override;
};

}  // namespace engine
