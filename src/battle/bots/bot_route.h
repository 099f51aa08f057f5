#pragma once

#include "core/fwd.h"
#include "engine/navigation/nav_mesh.h"

// The way that a bot follows, corner by corner.
class BotRoute {
 public:
  static constexpr float kReach = 3;

  BotRoute();

  // If there is no path to the new target, the old route is kept.
  void Plan(Vector3 from, Vector3 target);
  // Changes nothing unless the path really leads there.
  bool PlanIfReachable(Vector3 from, Vector3 target);
  void Follow(std::span<const Vector3> corners);
  void Stop() { _moving = false; }
  // Passes the corners within reach; true when the last was among them.
  bool Advance(Vector3 position);

  bool IsMoving() const { return _moving; }
  Vector3 Target() const { return _target; }
  Vector3 Corner() const { return _points[_current]; }

 private:
  bool Calculate(Vector3 from, Vector3 target);

  NavPath _path;
  std::vector<Vector3> _points;
  size_t _current = 0;
  Vector3 _target{0};
  bool _moving = false;
};

// The yaw of a direction, in degrees.
float YawOf(Vector3 direction);
// The stick that drives along `direction`. It acts in the frame of the turret.
Vector2 StickTowards(Vector3 direction, float turretYaw);
