// A collider as Bullet sees it; only this folder includes it.
#pragma once

#include <BulletCollision/CollisionDispatch/btCollisionObject.h>
#include <BulletCollision/CollisionShapes/btConvexShape.h>

#include "engine/physics/collider.h"

namespace engine {

inline btVector3 ToBullet(Vector3 v) { return {v.x, v.y, v.z}; }
inline Vector3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline btTransform ToBullet(Vector3 position, Quaternion q) {
  return btTransform({q.x, q.y, q.z, q.w}, ToBullet(position));
}

struct CollisionBody : btCollisionObject {
  explicit CollisionBody(Collider& collider) : collider(collider) {}

  static Collider& ColliderOf(const void* object) {
    return static_cast<const CollisionBody*>(static_cast<const btCollisionObject*>(object))
        ->collider;
  }

  // Follows the collider's object; tells whether anything changed.
  bool Follow();
  // Where the shape is when the object has this pose.
  btTransform PlacedAt(Vector3 objectPosition, Quaternion objectRotation) const {
    return ToBullet(objectPosition + objectRotation * (scale * collider.center), objectRotation);
  }

  Collider& collider;
  std::unique_ptr<btConvexShape> shape;
  bool stale = true;
  Vector3 position, scale;
  Quaternion rotation;
};

}  // namespace engine
