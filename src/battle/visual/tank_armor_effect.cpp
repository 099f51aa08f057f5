/*
 * Listens for the shots that a tank receives and answers each one with splinters, a possible
 * ricochet sound and, if it did damage, a flash of the paint.
 */
#include "battle/visual/tank_armor_effect.h"

#include "battle/effects/tank_shot_effects.h"
#include "battle/tank/tank_controller.h"
#include "battle/visual/load_template.h"
#include "battle/visual/tank_visual_customs.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(TankArmorEffect);

void TankArmorEffect::ListenTo(TankController& tank) {
  // A second call keeps the effect already made.
  if (!_ricochet) _ricochet = InstantiateAs<TankHitEffect>(_ricochetEffect.Get(), &Object());
  tank.EventShotReceivedDetailDiretor.Bind(this, &TankArmorEffect::OnShot);
}

void TankArmorEffect::OnShot(TankController& who, const Def<AmmoData>&, int damage, Vector3 point,
                             Vector3 normal) {
  constexpr float kGlancingAngle = 55;
  if (!IsActiveAndEnabled()) return;
  const Vector3 way = Normalized((point - who.Position()) * Vector3(1, 0, 1));
  if (_ricochet) _ricochet->Play(point, Normalized(glm::reflect(way, normal) + 0.5f * kUp));
  // The angle is 0 when `way` runs straight against the surface normal, so larger values mean a
  // flatter hit. A shot without damage sounds at whatever angle.
  if (_ricochetSound && (damage < 1 || Angle(-way, normal) > kGlancingAngle))
    _ricochetSound->Play();
  if (auto* look = GetComponent<TankVisualCustoms>(); look && damage > 0)
    look->PlayTankHitEffect(point);
}
