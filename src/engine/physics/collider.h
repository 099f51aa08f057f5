#pragma once

#include <memory>

#include "engine/math/bounds.h"
#include "engine/world/component.h"

class btConvexShape;

namespace engine {

struct CollisionBody;

// A convex shape that physics queries meet while it is active and enabled. Its object's layer may
// change at any time; after a change of its own fields, call `Reshape`.
class Collider : public Component {
 public:
  Collider();
  ~Collider() override;

  Vector3 center{0};
  // Stops nothing, and is only reported.
  bool isTrigger = false;
  // Stays where the first query finds it, and then costs nothing.
  bool isStatic = false;
  // A bit for each layer whose colliders this one looks for after each physics step. Both sides of
  // a contact are told, so one of them is enough.
  int contactMask = 0;

  bool IsOnLayers(int mask) const { return mask >> (Object().layer & 31) & 1; }
  void Reshape();
  Bounds WorldBounds() const;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  friend class Physics;
  friend struct CollisionBody;

  virtual std::unique_ptr<btConvexShape> MakeShape(Vector3 scale) const = 0;

  std::unique_ptr<CollisionBody> _body;
  FIELDS(center, isTrigger, isStatic, contactMask)
};

class BoxCollider final : public Collider {
 public:
  Vector3 size{1};

 private:
  std::unique_ptr<btConvexShape> MakeShape(Vector3 scale) const override;
  FIELDS_AND(Collider, size)
};

class SphereCollider final : public Collider {
 public:
  float radius = 0.5f;

 private:
  std::unique_ptr<btConvexShape> MakeShape(Vector3 scale) const override;
  FIELDS_AND(Collider, radius)
};

// For a component on a collider's object or above it. A contact begins once, and lasts until the
// two are clearly apart.
class IContactListener {
 public:
  virtual ~IContactListener() = default;
  // One of the two is a trigger. No exit follows for a collider that was destroyed.
  virtual void OnTriggerEnter(Collider& other) {}
  virtual void OnTriggerExit(Collider& other) {}
  virtual void OnCollisionEnter(Collider& other) {}
};

}  // namespace engine
