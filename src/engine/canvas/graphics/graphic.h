#pragma once

#include "engine/canvas/canvas_element.h"
#include "engine/storage/asset.h"

namespace engine {

struct CanvasMesh;

// Something that shows in a rectangle, and catches the touches there. Disabling it hides the
// graphic alone, not its children. A new kind overrides `BuildMesh` and sets its fields with
// `Change`.
class Graphic : public CanvasElement {
 public:
  Graphic();
  ~Graphic() override;

  Color GetColor() const { return _color; }
  void SetColor(Color color) { Change(_color, color); }
  float Alpha() const { return _color.a; }
  void SetAlpha(float alpha) { SetColor(_color.WithAlpha(alpha)); }

  // None for the normal look.
  const Asset<Material>& GetMaterial() const { return _material; }
  void SetMaterial(Asset<Material> material) { Change(_material, std::move(material)); }

  // Off: touches pass through to what lies behind.
  bool CatchesTouches() const override { return _catchesTouches; }
  void SetCatchesTouches(bool catches) { _catchesTouches = catches; }

  // After all effects. It is built when it is asked for, and kept until something changes.
  const CanvasMesh& GetMesh();
  void Invalidate() override;

  // What it asks of a layout group or a fitter.
  virtual float PreferredSize(Axis::Index axis) const { return 0; }

 protected:
  virtual void BuildMesh(const Rect& area, CanvasMesh& mesh) = 0;
  // For a mesh that depends on more than the fields and the rectangle.
  virtual bool IsMeshOutdated() const { return false; }

 private:
  struct Built;

  Color _color;
  Asset<Material> _material;
  bool _catchesTouches = true;
  std::unique_ptr<Built> _built;
  FIELDS(_color, _material, _catchesTouches)
};

}  // namespace engine
