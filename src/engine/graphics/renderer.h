#pragma once

#include "engine/graphics/material.h"
#include "engine/graphics/mesh.h"

namespace engine {

class Camera;

// Something that cameras see while it is active and enabled: `SetEnabled` is its switch.
class Renderer : public Component {
 public:
  // Whether it darkens the ground. Blended materials never do.
  bool castShadows = true;

  // The material as it stands, which others may use too. Never null.
  std::shared_ptr<Material> SharedMaterial() const;
  void SetMaterial(Asset<Material> material);
  // The material for changing: the first call puts a private copy in place of the shared one.
  Material& OwnMaterial();

  // In the world.
  virtual Bounds WorldBounds() const = 0;

  struct Geometry {
    std::shared_ptr<Mesh> mesh;  // Null for nothing to draw.
    Matrix4 placement{1};
  };
  virtual Geometry GeometryFor(const Camera& camera) = 0;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  // For a renderer that was given none.
  virtual std::shared_ptr<Material> DefaultMaterial() const;

 private:
  Asset<Material> _material;
  bool _ownsMaterial = false;
  FIELDS(_material, castShadows)
};

// Draws a mesh at its object's place.
class MeshRenderer : public Renderer {
 public:
  // Null when none is set; a stand-in for a path that leads nowhere.
  std::shared_ptr<Mesh> GetMesh() const;
  void SetMesh(Asset<Mesh> mesh) { _mesh = std::move(mesh); }

  Bounds WorldBounds() const override;
  Geometry GeometryFor(const Camera& camera) override;

 private:
  friend void CombineStatic(SceneObject& root);

  Asset<Mesh> _mesh;
  bool _combined = false;
  FIELDS_AND(Renderer, _mesh)
};

// Merges the opaque meshes that show below `root` into a few large ones, which draw much faster.
// From then on they move and hide only together with `root`.
void CombineStatic(SceneObject& root);

// Calls `CombineStatic` for its object: the way for a stored scene to ask for it.
class StaticBatch final : public Component {
  void OnStart() override { CombineStatic(Object()); }
};

}  // namespace engine
