#include "battle/bots/bot_route.h"

BotRoute::BotRoute() {
  constexpr size_t kManyCorners = 64;
  _path.corners.reserve(kManyCorners);
  _points.reserve(kManyCorners);
}

bool BotRoute::Calculate(Vector3 from, Vector3 target) {
  const NavMesh* mesh = NavSurface::Current();
  if (!mesh || !mesh->CalculatePath(from, target, _path)) return false;
  // The path's first corner is the bot's own position. Steering towards that could turn the tank in
  // any direction.
  if (_path.corners.size() > 1 && glm::distance(_path.corners.front(), from) < kReach)
    _path.corners.erase(_path.corners.begin());
  return true;
}

void BotRoute::Plan(Vector3 from, Vector3 target) {
  _target = target;
  if (Calculate(from, target)) Follow(_path.corners);
}

bool BotRoute::PlanIfReachable(Vector3 from, Vector3 target) {
  if (!Calculate(from, target) || !_path.complete ||
      glm::distance(_path.corners.back(), target) >= kReach)
    return false;
  _target = target;
  // The navigation mesh keeps away from walls, so a target beside a wall lies a little beyond the
  // mesh.
  _path.corners.push_back(target);
  Follow(_path.corners);
  return true;
}

void BotRoute::Follow(std::span<const Vector3> corners) {
  if (corners.empty()) return;
  _points.assign(corners.begin(), corners.end());
  _current = 0;
  _moving = true;
}

bool BotRoute::Advance(Vector3 position) {
  while (_moving && glm::distance(position, Corner()) < kReach) {
    if (_current + 1 == _points.size()) {
      _moving = false;
      return true;
    }
    ++_current;
  }
  return false;
}

float YawOf(Vector3 direction) {
  return Repeat(std::atan2(direction.x, direction.z) * kRadToDeg, 360);
}

Vector2 StickTowards(Vector3 direction, float turretYaw) {
  const float angle = (YawOf(direction) - turretYaw) * kDegToRad;
  return {std::sin(angle), std::cos(angle)};
}
