// Skills of a drone that strengthen its tank.
#include "battle/hud.h"
#include "battle/skills/drone_modifier_skill_controller.h"
#include "battle/skills/nearby_enemies.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/skill_data.h"
#include "engine/math/random.h"
#include "engine/world/component_class.h"

namespace {

// The modifiers for a count: the first entry for 1, the last for any count beyond the list, null
// for 0.
const ModifierData* StepOf(const SkillData& skill, int count) {
  const auto& steps = skill.ModifiersList();
  count = std::min(count, static_cast<int>(steps.size()));
  return count > 0 ? &steps[count - 1] : nullptr;
}

}  // namespace

class SpawnBonusDroneSkillController final : public DroneModifierSkillController {
  void OnReady() override { ApplyModifiers(); }
};

// The same bonus. Its effect starts again with each life.
class SpawnBonusDroneEffectSkillController final : public DroneModifierSkillController {
  void OnReady() override {
    ApplyModifiers();
    InvokeEvents(true);
    Listen(Tank()->EventRespawn, [this] { InvokeEvents(true); });
  }
};

// Draws a random bonus for each life. All sides get the same one, since they use the tank's seed.
class RandomModifierSkillController final : public DroneModifierSkillController {
  void OnReady() override {
    Listen(Tank()->EventRespawn, &RandomModifierSkillController::InitModifier);
    InitModifier();
  }
  void OnDisposed() override {
    Tank()->SetRandomSeed(Seed());
    DroneModifierSkillController::OnDisposed();
  }

  // The server may send any number as the seed.
  int Seed() const { return static_cast<int>(int64_t{Tank()->RandomSeed()} + _randomSeed); }

  const ModifierData* RandomModifier() {
    const float drawn = Random(Seed()).Value();
    ++_randomSeed;
    float sum = 0;
    for (const RandomModifierData& entry : Data()->RandomModifiers()) {
      if (drawn <= (sum += entry.Weight())) return &entry.ModifierData();
    }
    return nullptr;
  }

  void InitModifier() {
    const ModifierData* drawn = RandomModifier();
    Choose(drawn);
    // A tank that has just been created does not know yet whether it is a client's.
    if (drawn && !Tank()->IsClient()) Tank()->Reset();
    ShowLabels();
    InvokeEvents(drawn != nullptr);
  }

  int _randomSeed = 0;
};

// Holds while the player looks through the scope.
class TacticalAimingSkillController final : public DroneModifierSkillController {
  void OnReady() override {
    Listen(Tank()->ScopeActiveChanged, &TacticalAimingSkillController::ScopeActiveChanged);
    Listen(Tank()->EventRespawn, &TacticalAimingSkillController::ScopeActiveChanged);
  }
  void ScopeActiveChanged() {
    const bool aiming = Tank()->ScopeActive();
    if (std::exchange(_aiming, aiming) == aiming) return;
    Choose(aiming ? &Data()->Modifiers() : nullptr);
    ShowLabels();
    InvokeEvents(aiming);
  }

  bool _aiming = false;
};

// Grows with the number of enemies near.
class ChargeIntoBattleSkillController final : public DroneModifierSkillController {
  void OnPhysics() override {
    const auto near = _enemies.Find(*Tank(), Tank()->Position(), Data()->Radius());
    const ModifierData* step = StepOf(*Data(), static_cast<int>(near.size()));
    if (std::exchange(_step, step) == step) return;
    Choose(step);
    ShowLabels();
    InvokeEvents(step != nullptr);
  }

  NearbyEnemies _enemies;
  const ModifierData* _step = nullptr;
};

// Rises by one step with each shot of the drone. The step is sent as the skill's number.
class QuickShotSkillController final : public DroneModifierSkillController {
  void OnReady() override {
    ListenActivation();
    Listen(Tank()->DroneHitAction, &QuickShotSkillController::DroneFire);
    Listen(Tank()->EventRespawn, &QuickShotSkillController::TankRespawn);
    Listen(_activationEvent, &QuickShotSkillController::OnDroneFire);
  }
  void OnDisposed() override { TankRespawn(); }

  void DroneFire() {
    const auto steps = static_cast<int>(Data()->ModifiersList().size());
    if (steps == 0) return;
    _number = Clamp(_number, 0, steps - 1) + 1;
    Choose(StepOf(*Data(), _number));
    NotifyActivation(true);
  }
  void OnDroneFire() {
    Choose(StepOf(*Data(), _number));
    ShowLabels();
  }
  void TankRespawn() {
    _number = 0;
    Choose(nullptr);
    ClearInfo();
    NotifyActivation(false);
  }
};

// Cards last longer, but each that is played uses the bonus up for a while. The
// room and the owner's client hear of that.
class EfficientDroneSkillController final : public SkillControllerBase {
  float GetCd() const override { return _delay; }
  float CDTime() const { return Data()->cdTime().ColdTime(); }

  void OnReady() override {
    Listen(Tank()->EventUsePowerUpCard, &EfficientDroneSkillController::OnUsePowerUpCard);
    Listen(Tank()->EventRespawn, &EfficientDroneSkillController::Reset);
  }
  void OnDisposed() override {
    Reset();
    if (BattleHud* hud = OwnHud()) hud->ResetDroneSkillCD();
  }
  void OnPhysics() override {
    _delay = std::max(_delay - Clock::kPhysicsStep, 0.f);
    if (_delay == 0 && !Tank()->PowerUpTimeModifier.Contains(Key())) {
      Tank()->PowerUpTimeModifier.Put(Key(), Data()->Modifiers().PowerUpTime());
      InvokeEvents(true);
    }
    if (BattleHud* hud = DroneIconHud()) hud->UpdateDroneSkillCD(_delay, CDTime());
  }

  void OnUsePowerUpCard(const Def<PowerUpCardData>& card) {
    if (_delay > 0 || !card || card->GetTime(Tank()->PowerUpTimeModifier.Current()) <= 0) return;
    Reset();
    _delay = CDTime();
  }
  void Reset() {
    _delay = 0;
    if (Tank()->PowerUpTimeModifier.Remove(Key())) InvokeEvents(false);
  }

  float _delay = 0;
};

REGISTER_COMPONENT(SpawnBonusDroneSkillController);
REGISTER_COMPONENT(SpawnBonusDroneEffectSkillController);
REGISTER_COMPONENT(RandomModifierSkillController);
REGISTER_COMPONENT(TacticalAimingSkillController);
REGISTER_COMPONENT(ChargeIntoBattleSkillController);
REGISTER_COMPONENT(QuickShotSkillController);
REGISTER_COMPONENT(EfficientDroneSkillController);
