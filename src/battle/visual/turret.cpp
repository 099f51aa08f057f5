/*
 * Casts a ray along the turret's forward axis, each frame to place the aim object and again on
 * firing to find the target. When the ray hits nothing, the aim object stays where it was.
 */
#include "battle/visual/turret.h"

#include "battle/tank/tank_controller.h"
#include "engine/graphics/particle_system.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(Turret);

void Turret::OnCreated() {
  _aim = &Object().AddChild("aim");
  _controler = Object().GetComponentInParent<TankController>();
}

void Turret::OnFrame() {
  if (const auto hit = FireInDirection(Object().Forward())) _aim->SetPosition(hit->point);
}

void Turret::FireEffect() {
  if (_turretEffect) _turretEffect->Play();
}

std::optional<RaycastHit> Turret::FireInDirection(Vector3 direction) const {
  return Service<Physics>().Raycast(Object().Position() - 0.5f * kUp, direction, 1000,
                                    FireIgnoreMask);
}

Shot Turret::Fire() {
  FireEffect();
  const auto hit = FireInDirection(Object().Forward());
  if (!hit) return {};
  auto* target = hit->collider->Object().GetComponentInParent<TankController>();
  // Scenery, the own tank and dead tanks still yield the point and normal, but no target.
  if (!target || target == _controler.Get() || target->IsDead())
    return {.hitPosition = hit->point, .hitNormal = hit->normal};
  return {target, target->CalculateHitArea(hit->normal), hit->point, hit->normal};
}
