/*
 * Moves objects by their velocity in one of two ways. Without gravity `Move` carries them once per
 * physics step; with gravity `Tumble` moves and turns them once per frame and lets their box's
 * corners strike the ground. The two conditions exclude each other, so no object is moved twice.
 */
#include "engine/physics/rigidbody.h"

#include "engine/physics/physics.h"
#include "engine/world/component_class.h"

namespace engine {
namespace {

constexpr float kBounce = 0.25f, kGroundFriction = 4, kLongestTumble = 1.f / 20;

}  // namespace

REGISTER_COMPONENT(Rigidbody);

void Rigidbody::OnEnabled() {
  Object().GetWorld().On(Phase::Physics).Bind(this, &Rigidbody::Move);
  Object().GetWorld().On(Phase::Animate).Bind(this, &Rigidbody::Tumble);
}

void Rigidbody::OnDisabled() {
  for (const Phase phase : {Phase::Physics, Phase::Animate})
    Object().GetWorld().On(phase).RemoveAll(this);
}

void Rigidbody::Move() {
  if (!isKinematic && !useGravity)
    Object().SetPosition(Object().Position() + velocity * Clock::kPhysicsStep);
}

Bounds Rigidbody::LocalBox() const {
  const auto* box = GetComponent<BoxCollider>();
  if (!box) return {Vector3(-0.5f), Vector3(0.5f)};
  return {box->center - box->size / 2.f, box->center + box->size / 2.f};
}

// One number for all axes: the mean of the box's three.
float Rigidbody::Inertia(const Bounds& box) const {
  // A box's three moments add up to mass / 6 times its squared diagonal, and a third of that is
  // the mean. A unit cube of mass 1 has 3 / 18. The lower bound keeps divisions by it finite.
  return std::max(mass * SquaredLength(box.Size() * Object().Scale()) / 18, 1e-4f);
}

void Rigidbody::AddImpulseAtPosition(Vector3 impulse, Vector3 position) {
  if (isKinematic) return;
  const Bounds box = LocalBox();
  // `mass` must not be zero. An impulse of 4 on a mass of 2 adds a speed of 2, and one that points
  // through the box's center adds no spin.
  velocity += impulse / mass;
  angularVelocity +=
      glm::cross(position - Object().TransformPoint(box.Center()), impulse) / Inertia(box);
}

void Rigidbody::AddExplosionImpulse(float impulse, Vector3 center, float upwards) {
  const Bounds box = LocalBox();
  const Vector3 nearest = glm::clamp(Object().InverseTransformPoint(center), box.min, box.max);
  // Lowering the source tilts the push upwards: from 2 to the side at equal height, `upwards` = 2
  // gives 45 degrees.
  const Vector3 away = Object().TransformPoint(box.Center()) - (center - kUp * upwards);
  AddImpulseAtPosition(Normalized(away) * impulse, Object().TransformPoint(nearest));
}

void Rigidbody::Tumble() {
  if (isKinematic || !useGravity) return;
  const float seconds = std::min(Time::DeltaTime(), kLongestTumble);
  const Bounds box = LocalBox();
  // Exponential decay loses the same share of speed however the time is cut into frames.
  velocity = velocity * std::exp(-drag * seconds) + Service<Physics>().gravity * seconds;
  angularVelocity *= std::exp(-angularDrag * seconds);

  // Where the box's center must end up. The rotation below turns about the object's origin, which
  // can lie elsewhere, so the position is corrected afterwards.
  const Vector3 center = Object().TransformPoint(box.Center()) + velocity * seconds;
  if (const Vector3 axis = Normalized(angularVelocity); axis != Vector3(0)) {
    const float degrees = glm::length(angularVelocity) * seconds * kRadToDeg;
    Object().SetRotation(glm::normalize(AngleAxis(degrees, axis) * Object().Rotation()));
  }
  Object().SetPosition(Object().Position() + center - Object().TransformPoint(box.Center()));
  MeetGround(box);
}

void Rigidbody::MeetGround(const Bounds& box) {
  const Vector3 center = Object().TransformPoint(box.Center());
  const float inertia = Inertia(box);
  float depth = 0;
  for (int i = 0; i < 8; ++i) {
    // The bits of `i` pick the corner: 5 is 101, so the greatest x and z and the least y.
    const Vector3 corner =
        Object().TransformPoint(box.min + box.Size() * Vector3(i & 1, i >> 1 & 1, i >> 2 & 1));
    if (corner.y >= 0) continue;
    depth = std::max(depth, -corner.y);
    const Vector3 arm = corner - center;
    // Read anew for each corner, because the impulse at an earlier one has already changed both
    // velocities.
    const float sinking = -(velocity + glm::cross(angularVelocity, arm)).y;
    if (sinking <= 0) continue;
    // The upward speed that a unit impulse gives this corner, by push and by spin. A corner
    // sinking at 2 thus leaves at 0.5, while one at 1 or slower just stops and can come to rest.
    const float give = 1 / mass + SquaredLength(glm::cross(arm, kUp)) / inertia;
    AddImpulseAtPosition(kUp * sinking * (sinking > 1 ? 1 + kBounce : 1) / give, corner);
  }
  if (depth == 0) return;
  Object().SetPosition(Object().Position() + kUp * depth);
  const float kept = std::exp(-kGroundFriction * Time::DeltaTime());
  // Friction spares the vertical speed, or it would eat the bounce.
  velocity *= Vector3(kept, 1, kept);
  angularVelocity *= kept;
}

}  // namespace engine
