#pragma once

#include <optional>
#include <vector>

#include "engine/physics/collider.h"
#include "engine/world/world.h"

namespace engine {

struct RaycastHit {
  Collider* collider;
  Vector3 point, normal;
  float distance;
};

// The shortest move that takes one collider out of another; for two boxes, to the side.
struct Separation {
  Vector3 direction;
  float distance;
};

// Answers questions about the world's colliders; a service. Every query sees the objects where they
// are at that moment, and none allocates once the caller's list has grown. The game moves its
// objects itself: nothing is pushed here.
class Physics : public Tracked {
 public:
  enum class Triggers { Ignore, Include };
  static constexpr int kAllLayers = -1;

  Physics();
  ~Physics() override;

  Vector3 gravity{0, -9.81f, 0};

  // A ray passes out of a collider that it starts in.
  std::optional<RaycastHit> Raycast(Vector3 origin, Vector3 direction, float length,
                                    int mask = kAllLayers, Triggers triggers = Triggers::Ignore);
  // Nearest first.
  void RaycastAll(Vector3 origin, Vector3 direction, float length, int mask,
                  std::vector<RaycastHit>& hits, Triggers triggers = Triggers::Ignore);
  // In the order in which their objects were made.
  void OverlapSphere(Vector3 center, float radius, int mask, std::vector<Collider*>& found,
                     Triggers triggers = Triggers::Ignore);
  // For `collider` with its object at a trial pose, against `other` where it is. None when apart.
  std::optional<Separation> ComputePenetration(const Collider& collider, Vector3 position,
                                               Quaternion rotation, const Collider& other);

 private:
  friend class Collider;
  struct Scene;
  struct Contact {
    Ref<Collider> seeker, other;
    bool trigger;
  };

  void Add(CollisionBody& body);
  void Remove(CollisionBody& body);
  void Sync();
  void Sync(CollisionBody& body);
  void Cast(Vector3 origin, Vector3 direction, float length, int mask, Triggers triggers,
            bool nearestOnly, std::vector<RaycastHit>& hits);
  void FindContacts();
  void TellContacts();
  static bool Holds(const std::vector<Contact>& contacts, const Collider* a, const Collider* b);

  std::unique_ptr<Scene> _scene;
  std::vector<CollisionBody*> _unplaced, _moving;
  std::vector<Contact> _contacts, _previousContacts;
  std::vector<Collider*> _candidates;
  std::vector<RaycastHit> _nearest;
};

}  // namespace engine
