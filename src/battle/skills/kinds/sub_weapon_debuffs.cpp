// The debuffs that a sub-weapon's hit puts on its target, and the skills that give them.
#include "battle/skills/debuff_controller.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/skill_data.h"
#include "engine/world/component_class.h"

// Turns a sub-weapon's hit into a debuff on the tank it struck. On a server the giver inflicts the
// debuff's definition on the target and announces it; whoever receives that announcement inflicts
// the same definition on its own target. From then on the debuff works by itself on the target,
// either cutting the damage of its hits or switching its card flag, until it is lifted.
class SubDebuffGiver : public SkillControllerBase {
  void OnReady() override {
    ListenActivation();
    Listen(Tank()->EventAfterSubWeaponHited, &SubDebuffGiver::AfterHit);
  }
  virtual bool GivesOffline() const { return true; }

  void AfterHit(TankController& target, Hit& hit, bool) {
    if (Tank()->IsServer())
      DebuffController::Inflict(target, _skilldata);
    else if (GivesOffline())
      hit.Damage = 1;
    else
      return;
    NotifyActivation(true, &target);
  }
  // Only activation is handled, as a giver never takes a debuff back; lifting is left to the
  // debuff.
  void TargetInvokeEvents(TankController& target, bool active) override {
    if (active) DebuffController::Inflict(target, _skilldata);
  }

  // Defines the debuff, whereas Data() describes the skill that gives it.
  Def<SkillData> _skilldata;
  FIELDS_AND(SkillControllerBase, _skilldata)
};

class SubAbramXAddDebuffController final : public SubDebuffGiver {
  // Without a server, a tank that is not the offline local player leaves the hit unchanged and
  // announces nothing.
  bool GivesOffline() const override { return Tank()->OfflineLocalPlayer(); }
};

class SubNoUserWarCardController final : public SubDebuffGiver {};

// The tank's own hits do less damage, except for its flames.
class SubReduceDamagaDebuffController final : public DebuffController {
  void OnReady() override {
    // This override replaces the base's setup, so it has to be called here.
    DebuffController::OnReady();
    Listen(Tank()->EventAfterHited, &SubReduceDamagaDebuffController::Cut);
  }
  void Cut(TankController&, Hit& hit, bool) const {
    if (hit.SourceAs<FlameDamageSource>()) return;
    // Only the scale is used and the bias is dropped: a scale of 0.8 turns 100 into 80.
    hit.Damage =
        hit.Damage * ScaleBias::Scaled(Data()->Modifiers().Attributes().BaseDamage().Scale());
  }
  void OnLifted() override {
    Dispose();
    Object().Destroy();
  }
};

// The tank can play no cards.
class SubReciveUseWarCardController final : public DebuffController {
  void OnInflicted() override { Tank()->SetIsEnableUseCard(true); }
  void OnLifted() override { Tank()->SetIsEnableUseCard(false); }
  bool EndsWithTank() const override { return true; }
};

REGISTER_COMPONENT(SubAbramXAddDebuffController);
REGISTER_COMPONENT(SubNoUserWarCardController);
REGISTER_COMPONENT(SubReduceDamagaDebuffController);
REGISTER_COMPONENT(SubReciveUseWarCardController);
