// Skills that start something outside the tank: the effect of a special shell, or cards that cost
// nothing.
#include "battle/ammo/special_ammo_controller.h"
#include "battle/powerups/power_up_controller_base.h"
#include "battle/powerups/skill_controller_base.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/skill_data.h"
#include "engine/world/component_class.h"

// Every shot of the tank carries the effect.
class SpecialAmmoSkillController : public SkillControllerBase {
  void OnReady() override {
    Listen(Tank()->EventHitInflicted, &SpecialAmmoSkillController::FireSpecialAmmo);
  }
  virtual bool Carries(const ShotDamageSource& shot) const { return true; }

  void FireSpecialAmmo(TankController& target, Hit& hit) const {
    const auto* shot = hit.SourceAs<ShotDamageSource>();
    if (shot && Carries(*shot) && target.IsAlive())
      SpecialAmmoController::Launch(Data()->SpecialAmmo().AmmoTemplate(), *Tank(), target);
  }
};

// The skill of one kind of shell. Each tank always has these skills for all kinds.
class AdvancedAmmoSkillController final : public SpecialAmmoSkillController {
  bool Carries(const ShotDamageSource& shot) const override { return shot.CanTriggetSkill(Key()); }
  // Does nothing: a change of tank disposes all skills, but adds only the new tank's again.
  void Dispose() override {}
};

// Plays the definition's cards, on a server only.
class PowerUpSkillController : public SkillControllerBase {
 protected:
  // Plays the first `most` cards; true if any has started.
  bool UsePowerUps(size_t most) {
    if (!Tank()->IsServer() || Tank()->IsDead()) return false;
    bool started = false;
    for (const Def<PowerUpCardData>& card : Data()->PowerUps() | std::views::take(most)) {
      SceneObject* object = Session().UsePowerUp(card, *Tank());
      auto* controller = object ? object->GetComponent<PowerUpControllerBase>() : nullptr;
      if (!controller) continue;
      controller->EventDestroyed.Bind(this, &PowerUpSkillController::Reset);
      started = true;
    }
    if (started) NotifyActivation(true);
    return started;
  }
  // Plays no cards while those of the last time are still running.
  void ActivateUniquely(float timer) {
    if (timer > 0 || !std::exchange(_ready, false)) return;
    _ready = !UsePowerUps(Data()->PowerUps().size());
  }

  void OnReady() override { ListenActivation(); }
  void OnPhysics() override { _timer = std::max(_timer - Clock::kPhysicsStep, 0.f); }

  // Counts down the pause that follows the end of a card.
  float _timer = 0;

 private:
  void Reset() {
    _ready = true;
    _timer = _interval;
  }

  bool _ready = true;
  float _interval = 2;
  FIELDS_AND(SkillControllerBase, _interval)
};

class KillPowerUpSkillController final : public PowerUpSkillController {
  void OnReady() override {
    PowerUpSkillController::OnReady();
    Listen(Tank()->EventKilled, [this] { ActivateUniquely(0); });
  }
};

class HitPowerUpSkillController final : public PowerUpSkillController {
  void OnReady() override {
    PowerUpSkillController::OnReady();
    Listen(Tank()->EventShotReceived, &HitPowerUpSkillController::ReceivedShot);
    Listen(Tank()->EventSubWeaponShotReceived, &HitPowerUpSkillController::ReceivedShot);
    Listen(Tank()->EventRespawn, [this] { _timer = 0; });
  }
  void ReceivedShot() { ActivateUniquely(_timer); }
};

// Plays only the first card, and only once.
class SpawnPowerUpSkillController final : public PowerUpSkillController {
  void OnPhysics() override { _activated = _activated || UsePowerUps(1); }

  bool _activated = false;
};

REGISTER_COMPONENT(SpecialAmmoSkillController);
REGISTER_COMPONENT(AdvancedAmmoSkillController);
REGISTER_COMPONENT(KillPowerUpSkillController);
REGISTER_COMPONENT(HitPowerUpSkillController);
REGISTER_COMPONENT(SpawnPowerUpSkillController);
