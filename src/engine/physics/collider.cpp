/*
 * Gives each collider a Bullet body and shape that match its object's place and scale. Enabling
 * and disabling hand the body to the physics service and take it back; the body's shape comes
 * later, in `Follow`, which the service calls before it answers.
 */
#include "engine/physics/collider.h"

#include <BulletCollision/CollisionShapes/btBoxShape.h>
#include <BulletCollision/CollisionShapes/btSphereShape.h>

#include "engine/physics/collision_body.h"
#include "engine/physics/physics.h"
#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(Collider);
REGISTER_COMPONENT(BoxCollider);
REGISTER_COMPONENT(SphereCollider);

Collider::Collider() : _body(std::make_unique<CollisionBody>(*this)) {}
Collider::~Collider() = default;

void Collider::OnEnabled() { Service<Physics>().Add(*_body); }

void Collider::OnDisabled() { Service<Physics>().Remove(*_body); }

void Collider::Reshape() {
  // Adding again makes the next sync place the body anew, which a static one would otherwise miss.
  // A disabled collider stays stale until it is enabled.
  _body->stale = true;
  if (!IsActiveAndEnabled()) return;
  Service<Physics>().Remove(*_body);
  Service<Physics>().Add(*_body);
}

Bounds Collider::WorldBounds() const {
  const Vector3 scale = Object().Scale();
  btVector3 min, max;
  MakeShape(glm::abs(scale))
      ->getAabb(ToBullet(Object().TransformPoint(center), Object().Rotation()), min, max);
  return {FromBullet(min), FromBullet(max)};
}

std::unique_ptr<btConvexShape> BoxCollider::MakeShape(Vector3 scale) const {
  auto box = std::make_unique<btBoxShape>(ToBullet(glm::abs(size) * scale / 2.f));
  box->setMargin(0);  // Bullet would round the edges.
  return box;
}

std::unique_ptr<btConvexShape> SphereCollider::MakeShape(Vector3 scale) const {
  // The largest axis wins, as the shape must stay round: radius 0.5 at scale (1, 2, 3) gives 1.5.
  return std::make_unique<btSphereShape>(std::abs(radius) * std::max({scale.x, scale.y, scale.z}));
}

bool CollisionBody::Follow() {
  const SceneObject& object = collider.Object();
  const Vector3 newPosition = object.Position(), newScale = object.Scale();
  const Quaternion newRotation = object.Rotation();
  // `stale` starts true, so the first call makes a shape before it compares any pose. `scale`
  // keeps its sign for `PlacedAt`, while the shape gets absolute values.
  if (std::exchange(stale, false) || newScale != scale) {
    shape = collider.MakeShape(glm::abs(scale = newScale));
    setCollisionShape(shape.get());
  } else if (newPosition == position && newRotation == rotation) {
    return false;
  }
  setWorldTransform(PlacedAt(position = newPosition, rotation = newRotation));
  return true;
}

}  // namespace engine
