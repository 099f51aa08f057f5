#include "garage/cameras/tank_room.h"

#include "engine/canvas/rect_transform.h"
#include "engine/graphics/camera.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(TankRoom);

namespace {

struct ShownRooms {
  std::vector<TankRoom*> rooms;
};

// What the room spans along one axis, as slopes of the lines of sight at its two edges.
struct Span {
  float low, high;
};

// How much farther away these points must be to lie between the two lines of sight.
float PullBack(std::span<const Vector3> points, int axis, Span room) {
  float beyondHigh = std::numeric_limits<float>::lowest(), beyondLow = beyondHigh;
  for (const Vector3& point : points) {
    beyondHigh = std::max(beyondHigh, point[axis] + room.high * point.z);
    beyondLow = std::max(beyondLow, -point[axis] - room.low * point.z);
  }
  return (beyondHigh + beyondLow) / (room.high - room.low);
}

// The shift along the axis that leaves as much room on one side as on the other.
float Centring(std::span<const Vector3> points, int axis, Span room, float pullBack) {
  float least = std::numeric_limits<float>::lowest(), most = -least;
  for (const Vector3& point : points) {
    const float distance = pullBack - point.z;
    least = std::max(least, room.low * distance - point[axis]);
    most = std::min(most, room.high * distance - point[axis]);
  }
  return (least + most) / 2;
}

}  // namespace

const TankRoom* TankRoom::Current() {
  const auto& rooms = Service<ShownRooms>().rooms;
  return rooms.empty() ? nullptr : rooms.back();
}

void TankRoom::OnEnabled() { Service<ShownRooms>().rooms.push_back(this); }
void TankRoom::OnDisabled() { std::erase(Service<ShownRooms>().rooms, this); }

Vector3 TankRoom::ShiftFor(const Camera& lens, float fov, std::span<const Bounds> boxes) const {
  const Rect room = GetComponent<RectTransform>()->ScreenRect();
  if (boxes.empty() || room.IsEmpty()) return Vector3(0);
  std::vector<Vector3> corners;
  const Matrix4 view = lens.OrdinaryViewMatrix();
  for (const Bounds& box : boxes) {
    for (int i = 0; i < 8; ++i) {
      const Vector3 corner(i & 1 ? box.max.x : box.min.x, i & 2 ? box.max.y : box.min.y,
                           i & 4 ? box.max.z : box.min.z);
      corners.emplace_back(view * Vector4(corner, 1));
    }
  }
  const Vector2 low = Vector2(lens.ScreenToViewportPoint({room.Min(), 0})) * 2.f - 1.f;
  const Vector2 high = Vector2(lens.ScreenToViewportPoint({room.Max(), 0})) * 2.f - 1.f;
  const auto along = [&](int axis, float angle) {
    const float slope = std::tan(angle * kDegToRad / 2) * (axis == 0 ? lens.Aspect() : 1);
    return Span{low[axis] * slope, high[axis] * slope};
  };
  const float pullBack =
      std::max({0.f, PullBack(corners, 0, along(0, fov)), PullBack(corners, 1, along(1, fov))});
  return {Centring(corners, 0, along(0, lens.fieldOfView), pullBack),
          Centring(corners, 1, along(1, lens.fieldOfView), pullBack), -pullBack};
}
