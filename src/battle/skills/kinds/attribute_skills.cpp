// Skills that change the tank's attributes, depending on its own state.
#include "battle/hud.h"
#include "battle/skills/modifier_skill_controller.h"
#include "battle/skills/skill_effect_controller.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/skill_data.h"
#include "engine/world/component_class.h"

class SpawnBonusSkillController final : public ModifierSkillController {
  void OnReady() override { ApplyModifiers(); }
};

// Exchanges rate of fire for damage. The damage per second stays the same, except for the bonus.
class DPSBalanceSkillController final : public ModifierSkillController {
  void OnReady() override {
    Tank()->SetAllowFireHold(Data()->DPSBalance().AllowFireHold());
    // The exchange is worked out once, from the base attributes, so other skills' modifiers don't
    // shift the ratio.
    Tank()->SkillAttributeModifiers.Put(Key(), GenerateModifiers(Tank()->BaseAttributes()));
  }
  void OnDisposed() override {
    Tank()->SetAllowFireHold(false);
    Tank()->SkillAttributeModifiers.Remove(Key());
  }

  TankAttributesChange GenerateModifiers(const TankAttributes& attributes) const {
    const DPSBalanceData& balance = Data()->DPSBalance();
    float rate, damage;
    // A desired rate of fire takes precedence over a desired damage. A value below 1 counts as not
    // given, and without either the change stays empty.
    if (balance.DesiredRPM() >= 1) {
      // At 20 rounds per minute, a desired 10 gives a rate of 0.5 and a damage of 2.
      rate = static_cast<float>(balance.DesiredRPM()) / attributes.RoundsPerMinute();
      damage = 1 / rate;
    } else if (balance.DesiredDamage() >= 1) {
      damage =
          static_cast<float>(balance.DesiredDamage()) / static_cast<float>(attributes.BaseDamage());
      rate = 1 / damage;
    } else {
      return {};
    }
    TankAttributesChange change;
    change._roundsPerMinute = ScaleBias::Scaled(rate);
    // The bonus goes on the damage alone: a damage scale of 2 with a bonus of 0.1 becomes 2.2,
    // which at half the rate makes 1.1 times the damage per second.
    change._baseDamage = ScaleBias::Scaled(damage + damage * balance.DPSBonus());
    return change;
  }
};

// Its modifiers hold while the energy lies in a range.
class EnergyBonusSkillController : public ModifierSkillController {
 protected:
  // Decides what `_updateEvent` reports. It is separate from `Active`, so that a derived skill can
  // show itself by another rule while the modifiers still follow the energy range.
  virtual bool Shown() const { return Active(); }
  bool Active() const {
    return Tank()->IsAlive() && Data()->EnergyRange().Contains(Tank()->EnergyRatio());
  }

 private:
  void OnPhysics() override {
    UpdateModifiers(Active());
    _updateEvent.Raise(Shown());
  }

  SwitchHook _updateEvent;
  FIELDS_AND(ModifierSkillController, _updateEvent)
};

// The tank drives faster the more energy it has lost. The base class writes its modifiers under the
// same key, and the last write counts.
class DamagedScalingBonusSkill final : public EnergyBonusSkillController {
  void OnReady() override {
    // The bonus is worked out only when the energy changes, so it is 0 until the first such event.
    Listen(Tank()->EnergyChanged, &DamagedScalingBonusSkill::UpdateBonusValues);
  }
  void OnDisposed() override {
    UnapplyModifiers();
    // `UpdateBonusValues` writes its entry directly, whether or not the base class has applied its
    // modifiers, so the entry is removed here explicitly.
    Tank()->SkillAttributeModifiers.Remove(Key());
  }
  bool Shown() const override { return _bonus > 0; }

  void UpdateBonusValues(TankController& tank) {
    const DamageScalingData& scaling = Data()->ArmorScaling();
    const float most = scaling.MaximumSpeedIncrease(), missing = scaling.MaxArmorMissingToScale();
    // With no range to scale over, the growth is 0, which avoids a division by zero.
    const float growthRatio = missing > 0 ? most / missing : 0;
    // If 0.4 is the most and is reached at 0.5 missing, the growth is 0.8: a quarter of the energy
    // lost gives 0.2, and 0.6 lost would give 0.48 but is held at 0.4.
    _bonus = std::min(growthRatio * (1 - Clamp01(tank.EnergyRatio())), most);

    TankAttributesChange change;
    change._turnForce = change._force = ScaleBias::Scaled(1 + _bonus);
    tank.SkillAttributeModifiers.Put(Key(), change);
    // The effect's speed rises from 0 without a bonus to 2 at the full one. A maximum near zero
    // can't be divided by, so the speed is then 1.
    if (_effect) _effect->SetSpeed(std::abs(most) < 0.0001f ? 1 : 2 * _bonus / most);
  }

  Ref<SkillEffectController> _effect;
  float _bonus = 0;
  FIELDS_AND(EnergyBonusSkillController, _effect)
};

// Each hit of a shot adds a stack.
class HitBonusSkillController final : public ModifierSkillController {
  void OnReady() override {
    ListenActivation();
    Listen(Tank()->EventHitInflicted, &HitBonusSkillController::InflictedHit);
    if (Data()->Hit().ResetOnMiss())
      Listen(Tank()->EventMissedHit, &HitBonusSkillController::Reset);
    if (Data()->Hit().ResetOnRespawn())
      Listen(Tank()->EventRespawn, &HitBonusSkillController::Reset);
  }

  void InflictedHit(TankController& target, Hit& hit) {
    // Damage from other sources neither adds a stack nor changes the remembered target.
    if (!hit.SourceAs<ShotDamageSource>()) return;
    // The hit that changes the target only clears the stacks and forgets the old target. After
    // hits on A, A, B, B, the first on B resets, and the second remembers B and adds the first new
    // stack.
    if (Data()->Hit().ResetOnTargetChange() && _targetId && _targetId != target.UserId())
      return Reset();
    _targetId = target.UserId();
    // Only a stack that was really added is announced, and `Reset` likewise reports only a real
    // removal.
    if (AccumulateModifiers()) NotifyActivation(true);
  }
  void Reset() {
    _targetId.reset();
    if (UnapplyModifiers()) NotifyActivation(false);
  }

  std::optional<int16_t> _targetId;
};

// Its modifiers hold while the gun is charged, by standing still.
class ChargeBonusSkillController final : public ModifierSkillController {
  enum class ChargeStatus { None, Charging, Charged };

  float ChargeTime() const { return Data()->Charge().Time(); }
  float Charge() const {
    // Every other charge type yields 0, and so is never charged unless the charge time is zero or
    // less.
    return Data()->Charge().Type() == ChargeType::IdleTime
               ? Clamp(Tank()->IdleTime(), 0.f, ChargeTime())
               : 0;
  }
  bool Active() const { return Charge() >= ChargeTime(); }
  // `Active` is asked first, since a charge time of zero counts as charged and must not become a
  // divisor.
  float ChargeProgress() const { return Active() ? 1 : Charge() / ChargeTime(); }

  void OnReady() override {
    Listen(Tank()->Fired(), [this] {
      if (Active()) _dischargeEvent.Raise();
    });
  }
  void OnPhysics() override { UpdateModifiers(Active()); }
  // The status and its two events are updated only where there is an own HUD; the modifiers follow
  // in `OnPhysics` regardless.
  void OnFrame() override {
    using enum ChargeStatus;
    BattleHud* hud = OwnHud();
    if (!hud) return;
    hud->UpdateCharge(ChargeProgress(), Tank()->CanFire());
    // An empty charge is tested first, so a charge time of zero shows `None` even though the skill
    // is active.
    UpdateStatus(Approximately(Charge(), 0) ? None : Active() ? Charged : Charging);
  }

  void UpdateStatus(ChargeStatus status) {
    // Called each frame, so the events are raised only when the status changes.
    if (std::exchange(_status, status) == status) return;
    if (status == ChargeStatus::Charging) _chargingEvent.Raise();
    if (status == ChargeStatus::Charged) _chargedEvent.Raise();
  }

  // Starting as `Charging` means that a tank already charging at the first update raises no event
  // for it.
  ChargeStatus _status = ChargeStatus::Charging;
  Hook<> _chargedEvent, _chargingEvent, _dischargeEvent;
  FIELDS_AND(ModifierSkillController, _chargedEvent, _chargingEvent, _dischargeEvent)
};

REGISTER_COMPONENT(SpawnBonusSkillController);
REGISTER_COMPONENT(DPSBalanceSkillController);
REGISTER_COMPONENT(EnergyBonusSkillController);
REGISTER_COMPONENT(DamagedScalingBonusSkill);
REGISTER_COMPONENT(HitBonusSkillController);
REGISTER_COMPONENT(ChargeBonusSkillController);
