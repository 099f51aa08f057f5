#include "battle/ammo/ammo_effect_controller.h"

#include "battle/ammo/special_ammo_controller.h"
#include "battle/tank/tank_controller.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(AmmoEffectController);
REGISTER_COMPONENT(FlameController);
REGISTER_COMPONENT(ElectroMagneticController);
REGISTER_COMPONENT(ClanSkillKillController);

void AmmoEffectController::OnCreated() {
  auto* ammo = Object().GetComponentInParent<SpecialAmmoController>();
  if (!ammo) return;
  ammo->_startEvent.Bind(this, &AmmoEffectController::StartBurning);
  // An effect with a duration of its own plays to its end, even if the shell's object is gone.
  if (_seconds == 0) ammo->_destroyEvent.Bind(this, &AmmoEffectController::StopBurning);
}

void AmmoEffectController::StartBurning(TankController& target, float duration) {
  if (_tank) return;
  _tank = &target;
  if (_seconds == 0) _seconds = duration;
  Object().SetParent(&target.Object());
  Play();
}

bool AmmoEffectController::IsHidden() const { return !_tank->ShowEffect(); }

void AmmoEffectController::OnLateFrame() {
  SkillEffectController::OnLateFrame();
  if (_tank && !Running() && Object().ChildCount() == 0) Object().Destroy();
}
