/*
 * Runs one countdown that ends in a single explosion. `Step` waits for the delay or the caster's
 * death, sets `_hit` so that it can't fire twice, and keeps the object for another second. The
 * wave is played wherever the card is shown, but damage is dealt only with authority.
 */
#include "battle/powerups/power_up_controller_base.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/card_kinds.h"
#include "engine/world/component_class.h"

// Destroys the caster and damages the enemies nearby: after a countdown, or at the caster's death
// if that comes first.
class SelfDestructProgramPowerUpController final : public PowerUpControllerBase {
  static constexpr int kDamage = std::numeric_limits<int>::max();
  static constexpr float kAfterglow = 1;

  void Begin(const PowerUp&) override { _radius = Card<AttackCardData>()->AreaRadius(); }
  void Step() override {
    if (_hit || !_caster || (_timer < Delay() && _caster->IsAlive())) return;
    _hit = true;
    _time = _timer + kAfterglow;
    if (IsShown()) {
      TakeOff(_countDown);
      _impactWaveEffect.PlayAt(_caster->TankBody().Position());
    }
    if (HasAuthority()) Explode();
  }
  // Before the explosion, only the loss of the caster ends the card. Afterwards `_time`, which
  // `Step` has moved, decides.
  bool IsOver() const override { return _hit ? TimeIsUp() : !_caster; }

  void Show() override {
    _caster->PlaySelfExplosionCountDown(Delay());
    _countDown = Wear(_countDownEffect, *_caster);
  }
  // `_hit` isn't sent to clients, so without authority each one runs `Step` itself to know when to
  // show the wave.
  void Animate() override {
    if (!HasAuthority()) Step();
  }
  void WireInitial(StateWire& wire) override { wire(_radius, _casterId, _cardId); }
  void WireUpdate(StateWire&) override {}

  float Delay() const { return Card<AttackCardData>()->AnimDelay(); }
  // The enemies' shields reduce the damage; the caster's own shield does not.
  void Explode() {
    for (TankController* enemy : EnemiesWithin(_caster->Position(), _radius))
      Session().PowerUpHit(_caster.Get(), enemy, static_cast<float>(kDamage), _id, true);
    // If the caster's death set off the explosion, there is nobody left to destroy.
    if (_caster->IsDead()) return;
    Hit hit(kDamage, *_caster);
    _caster->ApplyHit(hit);
  }

  CardEffect _countDownEffect, _impactWaveEffect;

  Ref<SceneObject> _countDown;
  float _radius = 0;
  bool _hit = false;
  FIELDS_AND(PowerUpControllerBase, _countDownEffect, _impactWaveEffect)
};

REGISTER_COMPONENT(SelfDestructProgramPowerUpController);
