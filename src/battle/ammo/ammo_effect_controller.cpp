/*
 * Moves the look of a special shell onto the target when the shell starts, and destroys it once it
 * has played out. `OnCreated` binds the handlers to the shell found among the parents; after that
 * the shell's events drive the look, and `OnLateFrame` decides when it ends. `_tank` is null until
 * the start and from then on marks that it has happened.
 */
#include "battle/ammo/ammo_effect_controller.h"

#include "battle/ammo/special_ammo_controller.h"
#include "battle/tank/tank_controller.h"
#include "battle/visual/tank_visual_customs.h"
#include "engine/graphics/particle_system.h"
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
  // A second start changes nothing: the first target and duration stay.
  if (_tank) return;
  _tank = &target;
  // A look without a length of its own takes the shell's: 0 becomes 5 for a duration of 5.
  // `OnCreated` has tested for 0 before this, so the stop handler stays bound.
  if (_seconds == 0) _seconds = duration;
  Object().SetParent(&target.Object());
  Play();
}

bool AmmoEffectController::IsHidden() const { return !_tank->ShowEffect(); }

void AmmoEffectController::OnLateFrame() {
  SkillEffectController::OnLateFrame();
  // While `_tank` is null the look is only waiting for its shell, and must not be taken for one
  // that has ended. Children that are left also delay the end.
  if (_tank && !Running() && Object().ChildCount() == 0) Object().Destroy();
}

void ClanSkillKillController::StartBurning(TankController& target, float duration) {
  Log::Debug("KillAmmo_StartBurning");
  AmmoEffectController::StartBurning(target, duration);
}

void ClanSkillKillController::StopBurning() {
  AmmoEffectController::StopBurning();
  Log::Debug("KillAmmo_StopBurning");
}

void ClanSkillKillController::Show() {
  AmmoEffectController::Show();
  const auto text = [](Vector3 place) {
    return fmt::format("({:.1f}, {:.1f}, {:.1f})", place.x, place.y, place.z);
  };
  Log::Debug("KillAmmo_BodyPos:{},ControllerPos:{}", text(_tank->TankBody().Position()),
             text(_tank->Position()));
  const TankVisualCustoms* customs = TankVisualCustoms::Of(_tank->TankVisual());
  if (!customs || !_instance) return;
  for (ParticleSystem* particles : _instance->GetComponentsInChildren<ParticleSystem>())
    customs->EmitFromBody(*particles);
}

void ClanSkillKillController::OnDestroyed() {
  AmmoEffectController::OnDestroyed();
  Log::Debug("KillAmmo_SelfDestroy");
}
