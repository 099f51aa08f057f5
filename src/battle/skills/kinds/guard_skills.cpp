// Skills that soften a hit on their tank, or save the tank from it.
#include "battle/battle_random.h"
#include "battle/powerups/skill_controller_base.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/skill_data.h"
#include "engine/world/component_class.h"

namespace {

float Draw() { return BattleRandom::Current().Value(); }
float Times(float factor, int amount) { return factor * static_cast<float>(amount); }

}  // namespace

// A skill that changes a hit after all others, the armour included.
class InterceptingSkillController : public SkillControllerBase {
 protected:
  void OnReady() override {
    ListenActivation();
    Listen(Tank()->EventPostHitInterceptor, &InterceptingSkillController::InterceptHit);
    Listen(Tank()->EventRespawn, &InterceptingSkillController::Reset);
    Reset();
  }
  virtual void InterceptHit(Hit& hit) = 0;
  // Called for each new life.
  virtual void Reset() {}
};

class ProtectionSkillController final : public InterceptingSkillController {
  void InterceptHit(Hit& hit) override {
    const ProtectionData& protection = Data()->Protection();
    if (!hit.Source().ActivatesProtection() || Draw() >= protection.Chance()) return;
    const FloatRange armor = protection.Armor();
    hit.Damage -=
        CeilToInt(Times(BattleRandom::Current().Range(armor.Min(), armor.Max()), hit.Damage));
    if (protection.MaxArmorRatioDamage() < 1 && hit.SourceAs<ShotDamageSource>()) {
      const int all = Tank()->MaxEnergy() + Tank()->SecondEnergy;
      hit.Damage = std::min(hit.Damage, RoundToInt(Times(protection.MaxArmorRatioDamage(), all)));
    }
    NotifyActivation(true);
  }
};

class LuckyShelterSkillController final : public InterceptingSkillController {
  void InterceptHit(Hit& hit) override {
    const RandomDefenseData& defense = Data()->RandomDefense();
    if (hit.SourceAs<FlameDamageSource>() || Draw() > defense.Weight()) return;
    hit.Damage = CeilToInt(Times(1 - defense.Ratio(), hit.Damage));
    NotifyActivation(true);
  }
};

// A hit that would kill leaves one point of energy. Then the tank can't be hurt for a while.
class LifeSavingSkillController final : public InterceptingSkillController {
  void Reset() override {
    _lifeSavings = Data()->LifeSaving().Count();
    _immunityTime = 0;
    _resetEvent.Raise();
  }
  void OnPhysics() override { _immunityTime = std::max(_immunityTime - Clock::kPhysicsStep, 0.f); }

  void InterceptHit(Hit& hit) override {
    if (_immunityTime > 0) {
      hit.Damage = 0;
    } else if (Tank()->IsAlive() && hit.Damage >= Tank()->Energy() && _lifeSavings > 0) {
      --_lifeSavings;
      _immunityTime = Data()->LifeSaving().Time();
      hit.IsLifeSaving = true;
      hit.Damage = Tank()->Energy() - 1;
      NotifyActivation(true);
    }
  }

  int _lifeSavings = 0;
  float _immunityTime = 0;
  Hook<> _resetEvent;
  FIELDS_AND(InterceptingSkillController, _resetEvent)
};

// A hit that does not kill the tank may heal it first.
class FateLifeSavingController final : public InterceptingSkillController {
  void Reset() override { _timer = 0; }
  void OnPhysics() override { _timer = std::max(_timer - Clock::kPhysicsStep, 0.f); }

  void InterceptHit(Hit& hit) override {
    if (hit.SourceAs<FlameDamageSource>() || hit.Damage >= Tank()->Energy()) return;
    if (Draw() > Data()->RandomRegeneration().Weight() || _timer > 0) return;
    Heal(Data()->RandomRegeneration().Ratio());
    NotifyActivation(true);
    _timer = _interval;
  }

  float _timer = 0, _interval = 2;
  FIELDS_AND(InterceptingSkillController, _interval)
};

// The first hit of a life that would kill may heal the tank instead. There is one draw for each
// life, even if it fails.
class TwistFateKillController final : public InterceptingSkillController {
  void Reset() override { _invalid = false; }

  void InterceptHit(Hit& hit) override {
    if (Tank()->IsDead() || hit.Damage < Tank()->Energy() || hit.IsLifeSaving) return;
    if (std::exchange(_invalid, true) || Draw() > Data()->RandomRegeneration().Weight()) return;
    hit.Damage = 0;
    hit.IsLifeSaving = true;
    Heal(Data()->RandomRegeneration().Ratio());
    NotifyActivation(true);
  }

  bool _invalid = false;
};

// Halves every hit while the tank stands still.
class DragonLuDefenseAsMountain final : public SkillControllerBase {
  void OnReady() override {
    ListenActivation();
    Listen(Tank()->EventTankMoveOrStop, &DragonLuDefenseAsMountain::EventMoveOrStop);
    Listen(Tank()->EventInjured, &DragonLuDefenseAsMountain::EventDefense);
  }

  // The tank raises this event in every step, but only changes are announced.
  void EventMoveOrStop(bool move) {
    if (std::exchange(_isOpen, !move) == move) NotifyActivation(_isOpen);
  }
  void EventDefense(TankController&, const IDamageSource&, bool, bool, Hit& hit) const {
    if (_isOpen) hit.Damage /= 2;
  }

  bool _isOpen = false;
};

// May soften the shots of drones.
class ParryDroneController final : public SkillControllerBase {
  void OnReady() override {
    ListenActivation();
    Listen(Tank()->EventInjured, &ParryDroneController::ReduceDamageFromDrone);
  }

  void ReduceDamageFromDrone(TankController&, const IDamageSource&, bool isDrone, bool, Hit& hit) {
    const Parry& parry = Data()->ParryConfig();
    if (!isDrone || Draw() >= parry.RandomParam()) return;
    hit.Damage = TruncateToInt(Times(1 - parry.Percent(), hit.Damage));
    NotifyActivation(true, Tank().Get());
  }
  // The skill is told of this on every tank, but only the tank that was hit shows it.
  void TargetInvokeEvents(TankController& target, bool active) override {
    if (active && &target == Tank().Get()) target.PlayMissAttack();
  }
};

REGISTER_COMPONENT(ProtectionSkillController);
REGISTER_COMPONENT(LuckyShelterSkillController);
REGISTER_COMPONENT(LifeSavingSkillController);
REGISTER_COMPONENT(FateLifeSavingController);
REGISTER_COMPONENT(TwistFateKillController);
REGISTER_COMPONENT(DragonLuDefenseAsMountain);
REGISTER_COMPONENT(ParryDroneController);
