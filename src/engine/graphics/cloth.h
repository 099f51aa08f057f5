#pragma once

#include "engine/graphics/mesh.h"
#include "engine/world/component.h"

namespace engine {

// A sheet that hangs from its upper edge, which runs along the object's x axis. It is only for the
// look and collides with nothing. The `MeshRenderer` of its object draws it.
class Cloth final : public Component {
 public:
  Vector2 size{1};
  // In the world, in addition to gravity.
  Vector3 externalAcceleration{0};
  bool useGravity = true;

 private:
  static constexpr int kSide = 7;  // Points along each edge.

  void OnStart() override;
  void OnPhysics() override;
  void OnLateFrame() override;

  Vector3 RestPosition(int index) const;
  // Pulls two neighbours together until they are no further apart than at rest.
  void Tie(int first, int second, float length);

  // In the world, row by row from the top, as they are now and were a step ago.
  std::array<Vector3, kSide * kSide> _points, _before;
  std::shared_ptr<Mesh> _mesh;
  FIELDS(size, externalAcceleration, useGravity)
};

}  // namespace engine
