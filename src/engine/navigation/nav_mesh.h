#pragma once

#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/base/expected.h"
#include "engine/world/component.h"

class dtNavMesh;
class dtNavMeshQuery;

namespace engine {

struct NavPath {
  // The first is the start, moved onto the mesh.
  std::vector<Vector3> corners;
  // Otherwise it ends as near to the goal as one can get.
  bool complete = false;
};

// Where an agent of some radius can go on the ground y = 0.
class NavMesh {
 public:
  // The corners of what a box covers of the ground, in their order around it.
  using Footprint = std::array<Vector3, 4>;

  // For the ground between two opposite corners.
  static Expected<std::unique_ptr<NavMesh>> Bake(Vector3 min, Vector3 max,
                                                 std::span<const Footprint> obstacles,
                                                 float agentRadius);
  ~NavMesh();

  // False, with an empty path, when an end is far off the mesh. It reuses the path's memory.
  bool CalculatePath(Vector3 from, Vector3 to, NavPath& path) const;
  // The nearest point of the mesh.
  std::optional<Vector3> SamplePosition(Vector3 point, float maxDistance) const;
  // At most `maxDistance`; none for a point far off the mesh.
  std::optional<float> DistanceToEdge(Vector3 point, float maxDistance) const;

 private:
  NavMesh();
  // The polygon that holds the nearest point, or 0.
  unsigned Snap(Vector3& point, float reach) const;

  std::unique_ptr<dtNavMesh> _mesh;
  std::unique_ptr<dtNavMeshQuery> _query;
};

// The navigation mesh of a map: a rectangle of ground about its object, less the static boxes that
// stand on it. It is baked at its first use.
class NavSurface final : public Component {
 public:
  Vector2 size{100};
  // Half the widest hull and some room to spare, or agents catch on corners.
  float agentRadius = 2.5f;
  int obstacleMask = -1;

  // Of the surface that was enabled last; null without one, and when it cannot be baked.
  static const NavMesh* Current();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void Bake();

  std::optional<std::unique_ptr<NavMesh>> _baked;
  FIELDS(size, agentRadius, obstacleMask)
};

}  // namespace engine
