#pragma once

#include "engine/canvas/graphics/mesh_effects.h"
#include "ui/widget.h"

// A band of light that sweeps over the graphic beside it now and then.
class SetUpHighlightAnimation final : public ui::Wired<MeshEffect> {
 public:
  void Init() { SetEnabled(true); }
  void RemoveAnimation() { SetEnabled(false); }

  void ModifyMesh(CanvasMesh& mesh) override;

 private:
  void OnFrame() override;

  Vector2 _direction{1, 0};
  Color _color;
  // Half the band, as a share of the graphic; the seconds of a sweep, and from one to the next.
  float _width = 0.1f, _cicleTime = 0.5f, _timeStep = 2;
  bool _fadeOnBothSides = false;
  std::optional<float> _sweep;  // How far it has come.
  FIELDS(_direction, _color, _width, _cicleTime, _timeStep, _fadeOnBothSides)
};

// Has the picture beside it fill its rectangle like a window with round corners: the picture keeps
// its own size, and is cut off at the sides.
class RoundedPicture final : public ui::Wired<MeshEffect> {
 public:
  void ModifyMesh(CanvasMesh& mesh) override;

 private:
  Vector2 _size{0};  // Of the whole picture.
  float _radius = 13;
  FIELDS(_size, _radius)
};

// More room between the letters of the text beside it. Each line grows away from its alignment.
class TextSpaching final : public ui::Wired<MeshEffect> {
 public:
  float Spacing() const { return Spacing_; }
  void SetSpacing(float spacing) { Change(Spacing_, spacing); }

  void ModifyMesh(CanvasMesh& mesh) override;

 private:
  void Wire(ui::Wiring& w) override;

  float Spacing_ = 1;
  FIELDS(Spacing_)
};
