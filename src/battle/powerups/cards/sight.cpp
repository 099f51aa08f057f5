// Cards that change which tanks a player can see.
#include "battle/audio/battle_audio.h"
#include "battle/powerups/timed_powerup_controller.h"
#include "battle/tank/tank_controller.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"

// Hides the caster from drones, which ask `IsAntiRadar`.
class AntiRadarPowerUpController final : public PowerUpControllerBase {
  void Begin(const PowerUp&) override {
    _caster->TankBodyDestroyAction.Bind(this, &PowerUpControllerBase::Finish);
  }
  void Apply() override {
    ++_caster->AntiRadarActiveNum;
    _caster->IsAntiRadar = true;
  }
  void Show() override { _caster->ApplyCloak(true); }
  void End() override {
    if (!_caster) return;
    _caster->AntiRadarActiveNum = std::max(_caster->AntiRadarActiveNum - 1, 0);
    _caster->IsAntiRadar = _caster->AntiRadarActiveNum > 0;
    if (IsShown()) _caster->RemoveCloak();
  }
};

class CloakPowerUpController final : public TimedPowerupController {
  void Apply() override { _caster->InCloak = true; }
  void WhenLifetimeBegins() override { _caster->ApplyCloak(true); }
  void WhenLifetimeEnds() override {
    _caster->InCloak = false;
    _caster->RemoveCloak();
  }
};

// The caster's player sees his enemies through cover. An enemy may come back to life while it runs,
// or get his model only then.
class XRayPowerUpController final : public TimedPowerupController {
  void WhenLifetimeBegins() override {}
  void Animate() override {
    for (TankController* enemy : GetEnemiesTanks()) {
      if (enemy->IsAlive()) enemy->ApplyXRay(true);
    }
  }
  void WhenLifetimeEnds() override {
    for (TankController* enemy : GetEnemiesTanks()) enemy->RemoveXRay();
  }
  TankSpan GetEnemiesTanks() { return _caster->IsOwnTank() ? Enemies() : TankSpan(); }
};

// Jams the minimap on the devices of the caster's enemies.
class EmpPowerUpController final : public PowerUpControllerBase {
  bool IsOver() const override { return TimeIsUp(); }
  bool NeedsLocalTank() const override { return true; }
  void Show() override {
    if (!IsFriendly()) _jammed = _localTank;
    if (_jammed) _jammed->SetEMP(_jammed->EMP() + 1);
  }
  void End() override {
    if (_jammed) _jammed->SetEMP(_jammed->EMP() - 1);
  }

  Ref<TankController> _jammed;
};

class UavAudio final : public Component {
 public:
  void PlayUavSound() {
    if (!_battleAudio) _battleAudio = Object().GetWorld().FindFirst<BattleAudio>();
    if (_battleAudio) _battleAudio->PlayUavSound();
  }

 private:
  Ref<BattleAudio> _battleAudio;
};

// Puts every enemy on the caster's minimap.
class UavPowerUpController final : public PowerUpControllerBase {
  bool IsOver() const override { return TimeIsUp(); }
  void Show() override {
    _caster->SetUAV(_caster->UAV() + 1);
    if (auto* audio = GetComponent<UavAudio>(); audio && _caster->IsOwnTank())
      audio->PlayUavSound();
  }
  void End() override {
    if (IsShown() && _caster) _caster->SetUAV(_caster->UAV() - 1);
  }
};

REGISTER_COMPONENT(AntiRadarPowerUpController);
REGISTER_COMPONENT(CloakPowerUpController);
REGISTER_COMPONENT(XRayPowerUpController);
REGISTER_COMPONENT(EmpPowerUpController);
REGISTER_COMPONENT(UavAudio).Operation("PlayUavSound", &UavAudio::PlayUavSound);
REGISTER_COMPONENT(UavPowerUpController);
