/*
 * Simulates a grid of points hung from its top row and rebuilds a mesh from them. `OnStart` lays
 * out the points and makes the mesh, without which the other two steps return at once. Each
 * physics step moves the points and then shortens overstretched links with `Tie`; each late frame
 * turns the result into faces.
 */
#include "engine/graphics/cloth.h"

#include "engine/graphics/renderer.h"
#include "engine/physics/physics.h"
#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(Cloth);

void Cloth::OnStart() {
  for (int index = 0; index < kSide * kSide; ++index) _points[index] = RestPosition(index);
  _before = _points;
  _mesh = std::make_shared<Mesh>();
  Object().GetOrAddComponent<MeshRenderer>().SetMesh(_mesh);
}

Vector3 Cloth::RestPosition(int index) const {
  // Index 10 is column 3 of row 1, so its share is (0.5, 1/6): centred, a sixth of the way down.
  const Vector2 share = Vector2(index % kSide, index / kSide) / (kSide - 1.f);
  return Object().TransformPoint({(share.x - 0.5f) * size.x, -share.y * size.y, 0});
}

void Cloth::OnPhysics() {
  constexpr float kSpeedKept = 0.96f;
  constexpr int kTighteningRounds = 4;
  if (!_mesh) return;
  const Vector3 pull =
      externalAcceleration + (useGravity ? Service<Physics>().gravity : Vector3(0));
  for (int index = 0; index < kSide * kSide; ++index) {
    Vector3& point = _points[index];
    // The exchange stores the present position and yields the last one, so their difference is the
    // motion of the last step, and no velocity is kept.
    const Vector3 move = (point - std::exchange(_before[index], point)) * kSpeedKept +
                         pull * float{Clock::kPhysicsStep * Clock::kPhysicsStep};
    // The top row is pinned and follows the object.
    point = index < kSide ? RestPosition(index) : point + move;
  }
  const float across = glm::distance(RestPosition(0), RestPosition(1));
  const float down = glm::distance(RestPosition(0), RestPosition(kSide));
  // Shortening one link can stretch its neighbours, so several rounds are needed to spread the
  // correction.
  for (int round = 0; round < kTighteningRounds; ++round) {
    for (int index = kSide; index < kSide * kSide; ++index) {
      Tie(index - kSide, index, down);
      if (index % kSide > 0) Tie(index - 1, index, across);
    }
  }
}

void Cloth::Tie(int first, int second, float length) {
  const Vector3 gap = _points[second] - _points[first];
  const float distance = glm::length(gap);
  // Links only pull; points closer than at rest are left alone, which lets the cloth fold.
  if (distance <= length) return;
  // For length 1 and distance 1.25 the factor is 0.2, which gives the surplus 0.25.
  const Vector3 excess = gap * (1 - length / distance);
  // A pinned point must not move, so the other one takes the whole correction.
  const float firstShare = first < kSide ? 0 : 0.5f;
  _points[first] += excess * firstShare;
  _points[second] -= excess * (1 - firstShare);
}

void Cloth::OnLateFrame() {
  if (!_mesh) return;
  _mesh->Clear();
  for (int index = kSide; index < kSide * kSide; ++index) {
    // Each face lies to the upper left of its point, and the first column has nothing there.
    if (index % kSide == 0) continue;
    std::array<Vertex, 4> corners;
    for (int corner = 0; const int point : {index - kSide - 1, index - kSide, index, index - 1}) {
      corners[corner++] = {.position = Object().InverseTransformPoint(_points[point]),
                           .uv = Vector2(point % kSide, kSide - 1 - point / kSide) / (kSide - 1.f)};
    }
    const Vector3 normal = glm::cross(corners[2].position - corners[0].position,
                                      corners[3].position - corners[1].position);
    // A collapsed face has no direction to normalize.
    if (glm::length(normal) < 1e-8f) continue;
    // The cloth is seen from both sides, so each needs a face.
    for (const float side : {1.f, -1.f}) {
      for (Vertex& corner : corners) corner.normal = glm::normalize(normal) * side;
      _mesh->AddPolygon(corners);
      // Reversed corners turn the face the other way for the second side.
      std::ranges::reverse(corners);
    }
  }
}

}  // namespace engine
