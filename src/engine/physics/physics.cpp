/*
 * Answers ray, overlap and penetration queries and finds contacts, with Bullet's tree as the
 * first, coarse filter. Added bodies wait in `_unplaced` until a sync makes their shapes and puts
 * them into the tree; those that are not static then stay in `_moving` and are followed at each
 * sync. Once per physics step the contacts are gathered anew and compared with the previous
 * step's, and the difference is told to the listeners on both sides.
 */
#include "engine/physics/physics.h"

#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>
#include <btBulletCollisionCommon.h>

#include "engine/physics/collision_body.h"

namespace engine {
namespace {

// A tank that was pushed out of a wall still touches it; it has left only further out.
constexpr float kTouching = 0.02f, kStillTouching = 0.25f;

bool Passes(const Collider& collider, int mask, Physics::Triggers triggers) {
  return collider.IsOnLayers(mask) &&
         (!collider.isTrigger || triggers == Physics::Triggers::Include);
}

// Whether a shape at a given pose comes within `gap` of a body where it stands. False from the
// solver means that it found no distance, as when the cores overlap, and that counts as within.
bool AreWithin(float gap, const btConvexShape& a, const btTransform& at, const CollisionBody& b) {
  btGjkEpaSolver2::sResults result;
  const btTransform& bAt = b.getWorldTransform();
  // This measures between the cores: a sphere is a point with its radius as margin.
  if (!btGjkEpaSolver2::Distance(&a, at, b.shape.get(), bAt, bAt.getOrigin() - at.getOrigin(),
                                 result))
    return true;
  // The margins come back in here. Two spheres of radius 0.5 with centers 1.01 apart have cores
  // 1.01 apart, which is within 0.02 + 0.5 + 0.5.
  return result.distance <= gap + a.getMargin() + b.shape->getMargin();
}

// By the separating axes. Bullet's general solver misjudges equal boxes that stand exactly in line.
// The way straight up is never taken: for two tanks in one place it would be the shortest.
std::optional<Separation> SeparateBoxes(const btBoxShape& a, const btTransform& at,
                                        const btBoxShape& b, const btTransform& bAt) {
  const btVector3 offset = at.getOrigin() - bAt.getOrigin();
  Separation least{kUp, std::numeric_limits<float>::infinity()};
  // Notes how deep the boxes overlap along one axis and tells whether they do at all. One axis
  // without overlap proves them apart.
  const auto overlapsAlong = [&](btVector3 axis) {
    // Parallel edges have no cross product to speak of. Such an axis proves nothing, so it must
    // not count as a gap.
    if (axis.length2() < 1e-6f) return true;
    axis.normalize();
    // Both half extents as seen along the axis, less the distance of the centers. Unit cubes 0.9
    // apart along x give 0.5 + 0.5 - 0.9 = 0.1.
    const float depth = (axis * at.getBasis()).absolute().dot(a.getHalfExtentsWithMargin()) +
                        (axis * bAt.getBasis()).absolute().dot(b.getHalfExtentsWithMargin()) -
                        std::abs(offset.dot(axis));
    // An axis within about 8 degrees of the vertical is not offered as a way out, but it still
    // shows that one box stands clear above the other.
    constexpr float kStraightUp = 0.99f;
    if (depth < least.distance && std::abs(axis.y()) < kStraightUp)
      least = {FromBullet(axis) * Sign(offset.dot(axis)), depth};
    return depth > 0;
  };
  // Fifteen axes in all: three face normals of each box and the nine cross products of their
  // edges. Boxes that merely touch have depth 0 and count as apart.
  for (int i = 0; i < 3; ++i) {
    const btVector3 edge = at.getBasis().getColumn(i);
    if (!overlapsAlong(bAt.getBasis().getColumn(i)) || !overlapsAlong(edge)) return std::nullopt;
    for (int j = 0; j < 3; ++j) {
      if (!overlapsAlong(edge.cross(bAt.getBasis().getColumn(j)))) return std::nullopt;
    }
  }
  return least;
}

struct RayCollector final : btCollisionWorld::RayResultCallback {
  RayCollector(std::vector<RaycastHit>& hits) : hits(hits) {}

  bool needsCollision(btBroadphaseProxy* proxy) const override {
    return Passes(CollisionBody::ColliderOf(proxy->m_clientObject), mask, triggers);
  }
  btScalar addSingleResult(btCollisionWorld::LocalRayResult& hit, bool) override {
    // Lowering the fraction makes Bullet pass over whatever lies further along, so at most one hit
    // is left. Otherwise it stays at 1 and each collider on the way is reported.
    if (nearestOnly) {
      hits.clear();
      m_closestHitFraction = hit.m_hitFraction;
    }
    const float distance = hit.m_hitFraction * length;
    // For convex shapes Bullet hands over the normal in world space, whatever the field's name
    // says, so it needs no turning.
    hits.push_back({&CollisionBody::ColliderOf(hit.m_collisionObject),
                    origin + direction * distance, FromBullet(hit.m_hitNormalLocal), distance});
    return m_closestHitFraction;
  }

  std::vector<RaycastHit>& hits;
  Vector3 origin, direction;
  float length;
  int mask;
  Physics::Triggers triggers;
  bool nearestOnly;
};

// Calls a hook on the listeners of `own`'s object and of its parents, upwards. A hook may change
// the world, so the number of components, `other` and the active state are looked at again before
// each one.
template <class Hook>
void Tell(const Ref<Collider>& own, const Ref<Collider>& other, Hook hook) {
  for (SceneObject* object = own ? &own->Object() : nullptr; object; object = object->Parent()) {
    for (size_t i = 0; i < object->Components().size() && other && object->ActiveInHierarchy();
         ++i) {
      auto* listener = CastTo<IContactListener>(*object->Components()[i]);
      if (listener) Guarded("A contact", [&] { (listener->*hook)(*other); });
    }
  }
}

}  // namespace

// Bullet only keeps the tree and casts the rays; it tracks no pairs.
struct Physics::Scene {
  // Without this Bullet would search for overlapping pairs whenever a body is added or moved.
  Scene() { broadphase.m_deferedcollide = true; }

  // The colliders whose boxes reach into the shape's, in an order that does not depend on the tree.
  void Near(const btConvexShape& shape, const btTransform& at, float gap, int mask,
            Triggers triggers, std::vector<Collider*>& found) {
    struct Collector final : btBroadphaseAabbCallback {
      explicit Collector(std::vector<Collider*>& found) : found(found) {}
      bool process(const btBroadphaseProxy* proxy) override {
        found.push_back(&CollisionBody::ColliderOf(proxy->m_clientObject));
        return true;
      }
      std::vector<Collider*>& found;
    } collector(found);

    btVector3 min, max;
    shape.getAabb(at, min, max);
    found.clear();
    // The box grows by the gap on every side. What the tree finds is only a candidate: boxes can
    // meet where the shapes do not.
    broadphase.aabbTest(min - btVector3(gap, gap, gap), max + btVector3(gap, gap, gap), collector);
    std::erase_if(found, [&](Collider* collider) { return !Passes(*collider, mask, triggers); });
    std::ranges::sort(found, {},
                      [](Collider* collider) { return collider->Object().InstanceId(); });
  }

  // The order matters: each of these holds a pointer to the one before it, and the world still
  // uses the broadphase while it is destroyed.
  btNullPairCache noPairs;
  btDbvtBroadphase broadphase{&noPairs};
  btCollisionWorld world{nullptr, &broadphase, nullptr};
};

Physics::Physics() : _scene(std::make_unique<Scene>()) {
  // Room enough for a battle, whose steps must not allocate.
  constexpr size_t kUsualContacts = 64;
  _candidates.reserve(kUsualContacts);
  _contacts.reserve(kUsualContacts);
  _previousContacts.reserve(kUsualContacts);
  World::Current().On(Phase::Physics).Bind(this, &Physics::FindContacts);
}

Physics::~Physics() = default;

// Whoever adds a collider sets its fields and its place afterwards, so placing waits for a query.
void Physics::Add(CollisionBody& body) { _unplaced.push_back(&body); }

// A body may be waiting, moving, or static and in neither list, so the broadphase handle tells
// whether Bullet has it.
void Physics::Remove(CollisionBody& body) {
  std::erase(_unplaced, &body);
  std::erase(_moving, &body);
  if (body.getBroadphaseHandle()) _scene->world.removeCollisionObject(&body);
}

void Physics::Sync() {
  // The moving ones go first, so that a body placed below is not followed twice.
  for (CollisionBody* body : _moving) Sync(*body);
  for (CollisionBody* body : _unplaced) {
    // Bullet reads the shape's box as it adds the body, so the shape must exist by then. The
    // answer does not matter: `ComputePenetration` may have followed the body already.
    body->Follow();
    _scene->world.addCollisionObject(body);
    if (!body->collider.isStatic) _moving.push_back(body);
  }
  // Adding many bodies one by one leaves a poor tree, so a batch of 17 or more has it rebuilt.
  if (_unplaced.size() > 16) _scene->broadphase.optimize();
  _unplaced.clear();
}

void Physics::Sync(CollisionBody& body) {
  // `Follow` must come first, since a body outside the tree needs its shape and pose, too; only
  // the update of the tree depends on the handle.
  if (body.Follow() && body.getBroadphaseHandle()) _scene->world.updateSingleAabb(&body);
}

void Physics::Cast(Vector3 origin, Vector3 direction, float length, int mask, Triggers triggers,
                   bool nearestOnly, std::vector<RaycastHit>& hits) {
  constexpr float kLongest = 10'000;
  // Cleared before the checks, so a ray that is turned down leaves no old hits behind.
  hits.clear();
  RayCollector ray(hits);
  ray.origin = origin;
  ray.direction = Normalized(direction);
  ray.length = std::min(length, kLongest);
  ray.mask = mask;
  ray.triggers = triggers;
  ray.nearestOnly = nearestOnly;
  // Written as `!(length > 0)` to turn down NaN along with zero and negative lengths. An infinite
  // length passes, as it has been cut to `kLongest`.
  if (ray.direction == Vector3(0) || !(length > 0) ||
      !std::isfinite(SquaredLength(origin + direction)))
    return;
  Sync();
  _scene->world.rayTest(ToBullet(origin), ToBullet(origin + ray.direction * ray.length), ray);
}

std::optional<RaycastHit> Physics::Raycast(Vector3 origin, Vector3 direction, float length,
                                           int mask, Triggers triggers) {
  // `_nearest` is kept between calls so that its memory is used again.
  Cast(origin, direction, length, mask, triggers, true, _nearest);
  return _nearest.empty() ? std::nullopt : std::optional(_nearest.front());
}

void Physics::RaycastAll(Vector3 origin, Vector3 direction, float length, int mask,
                         std::vector<RaycastHit>& hits, Triggers triggers) {
  Cast(origin, direction, length, mask, triggers, false, hits);
  // Hits arrive in the order of the tree, not of distance.
  std::ranges::sort(hits, {}, &RaycastHit::distance);
}

void Physics::OverlapSphere(Vector3 center, float radius, int mask, std::vector<Collider*>& found,
                            Triggers triggers) {
  Sync();
  const btSphereShape sphere(radius);
  const btTransform at = ToBullet(center, Quaternion());
  _scene->Near(sphere, at, 0, mask, triggers, found);
  // `Near` compares boxes only. For a sphere of radius 1, a box whose nearest corner lies at (0.9,
  // 0.9, 0) from the center passes there, but is about 1.27 away and goes here.
  std::erase_if(found,
                [&](Collider* collider) { return !AreWithin(0, sphere, at, *collider->_body); });
}

std::optional<Separation> Physics::ComputePenetration(const Collider& collider, Vector3 position,
                                                      Quaternion rotation, const Collider& other) {
  CollisionBody &own = *collider._body, &obstacle = *other._body;
  // Gives both bodies a current shape and scale, even if they are not in the tree. The trial pose
  // goes into `at` alone, so the collider's own body stays where its object is.
  Sync(own);
  Sync(obstacle);
  const btTransform at = own.PlacedAt(position, rotation);
  const btTransform& obstacleAt = obstacle.getWorldTransform();
  const auto* box = dynamic_cast<const btBoxShape*>(own.shape.get());
  const auto* otherBox = dynamic_cast<const btBoxShape*>(obstacle.shape.get());
  if (box && otherBox) return SeparateBoxes(*box, at, *otherBox, obstacleAt);

  btGjkEpaSolver2::sResults result;
  if (!btGjkEpaSolver2::Penetration(own.shape.get(), at, obstacle.shape.get(), obstacleAt,
                                    obstacleAt.getOrigin() - at.getOrigin(), result)) {
    return std::nullopt;
  }
  // From the deepest point of this shape to that of the obstacle. For spheres of radius 0.5 at x =
  // 0 and x = 0.8 these are 0.5 and 0.3, so the move is -0.2. A move of zero has no direction and
  // gives none.
  const Vector3 move = FromBullet(result.witnesses[1] - result.witnesses[0]);
  const Vector3 direction = Normalized(move);
  return direction == Vector3(0) ? std::nullopt
                                 : std::optional(Separation{direction, glm::length(move)});
}

// A pair is the same in either order, since each of the two may look for the other.
bool Physics::Holds(const std::vector<Contact>& contacts, const Collider* a, const Collider* b) {
  return std::ranges::any_of(contacts, [&](const Contact& contact) {
    const Collider *seeker = contact.seeker.Get(), *other = contact.other.Get();
    return (seeker == a && other == b) || (seeker == b && other == a);
  });
}

void Physics::FindContacts() {
  Sync();
  // Swapping keeps the memory of both lists.
  _previousContacts.swap(_contacts);
  _contacts.clear();
  for (CollisionBody* body : _moving) {
    Collider& seeker = body->collider;
    if (seeker.contactMask == 0) continue;
    // Searches with the wider gap, or a pair that is drifting apart would be lost before its
    // contact may end.
    _scene->Near(*body->shape, body->getWorldTransform(), kStillTouching, seeker.contactMask,
                 Triggers::Include, _candidates);
    for (Collider* other : _candidates) {
      if (other == &seeker || Holds(_contacts, &seeker, other)) continue;
      // At a gap of 0.1 no contact begins, but one from the previous step goes on. This keeps a
      // pair at the edge from entering and leaving in turns.
      const float gap = Holds(_previousContacts, &seeker, other) ? kStillTouching : kTouching;
      if (AreWithin(gap, *body->shape, body->getWorldTransform(), *other->_body)) {
        _contacts.push_back({&seeker, other, seeker.isTrigger || other->isTrigger});
      }
    }
  }
  // Only after the loop, because a hook may enable or disable colliders and so change `_moving`.
  TellContacts();
}

void Physics::TellContacts() {
  auto tellBoth = [](const Contact& contact, auto hook) {
    Tell(contact.seeker, contact.other, hook);
    Tell(contact.other, contact.seeker, hook);
  };
  // Exits are told before any enter. Only triggers have them, judged by what the pair was in the
  // previous step.
  for (const Contact& old : _previousContacts) {
    if (old.trigger && !Holds(_contacts, old.seeker.Get(), old.other.Get()))
      tellBoth(old, &IContactListener::OnTriggerExit);
  }
  for (const Contact& contact : _contacts) {
    if (Holds(_previousContacts, contact.seeker.Get(), contact.other.Get())) continue;
    tellBoth(contact, contact.trigger ? &IContactListener::OnTriggerEnter
                                      : &IContactListener::OnCollisionEnter);
  }
}

}  // namespace engine
