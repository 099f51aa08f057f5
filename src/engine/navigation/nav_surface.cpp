/*
 * Keeps a list of the enabled surfaces and bakes the last of them when its mesh is first asked
 * for. Baking filters the world's box colliders, turns those in the way into four corners each,
 * and passes them to `NavMesh::Bake`. The result stays with the surface, even through disabling,
 * so later changes to boxes, fields or position do not reach it.
 */
#include "engine/navigation/nav_mesh.h"
#include "engine/physics/collider.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"

namespace engine {

REGISTER_COMPONENT(NavSurface);

namespace {

using Surfaces = std::vector<NavSurface*>;

// What lies flat on the ground, or hangs above a tank, is not in the way.
constexpr float kHighestStep = 0.4f, kHeadroom = 3;

bool IsInTheWay(const Collider& collider, int mask) {
  const Bounds bounds = collider.WorldBounds();
  return collider.IsActiveAndEnabled() && collider.isStatic && !collider.isTrigger &&
         collider.IsOnLayers(mask) && bounds.max.y > kHighestStep && bounds.min.y < kHeadroom;
}

NavMesh::Footprint FootprintOf(const BoxCollider& box) {
  auto corner = [&](float x, float z) {
    // A size of 4 by 6 puts the corners 2 and 3 from the centre. They pass through the object's
    // transform, so a turned box cuts out its own outline and not its wider world bounds.
    return box.Object().TransformPoint(box.center + box.size * Vector3(x, 0, z) / 2.f);
  };
  return {corner(-1, -1), corner(-1, 1), corner(1, 1), corner(1, -1)};
}

}  // namespace

const NavMesh* NavSurface::Current() {
  const Surfaces& surfaces = Service<Surfaces>();
  if (surfaces.empty()) return nullptr;
  // `_baked` is empty before the first try and holds null after a failed one, so a failure is
  // logged once and not repeated on later calls.
  if (!surfaces.back()->_baked) surfaces.back()->Bake();
  return surfaces.back()->_baked->get();
}

void NavSurface::OnEnabled() { Service<Surfaces>().push_back(this); }

void NavSurface::OnDisabled() { std::erase(Service<Surfaces>(), this); }

void NavSurface::Bake() {
  std::vector<NavMesh::Footprint> obstacles;
  for (const BoxCollider* box : Object().GetWorld().FindAll<BoxCollider>()) {
    if (IsInTheWay(*box, obstacleMask)) obstacles.push_back(FootprintOf(*box));
  }
  const Vector3 half(size.x / 2, 0, size.y / 2);
  auto mesh =
      NavMesh::Bake(Object().Position() - half, Object().Position() + half, obstacles, agentRadius);
  if (!mesh) Log::Error("{}: {}", Object().Path(), mesh.error());
  _baked = std::move(mesh).value_or(nullptr);
}

}  // namespace engine
