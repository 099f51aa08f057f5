// Cards that restore energy at once. Their objects stay for a moment, so that the effect can be
// seen.
#include "battle/ammo/ammo_damage_controller.h"
#include "battle/powerups/power_up_controller_base.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/card_kinds.h"
#include "engine/world/component_class.h"

namespace {

constexpr float kShownSeconds = 3;

}  // namespace

class InstantRecoverPowerUpController : public PowerUpControllerBase {
 protected:
  // A card that doesn't heal burns returns early, so flames and electromagnetic effects stay on
  // the tank.
  void Begin(const PowerUp&) override {
    const auto card = Card<DefenseCardData>();
    Heal(*_caster, card->HealthRecoverFraction());
    if (!card->HealsBurn()) return;
    RemoveFlames(*_caster);
    RemoveElectroMagnetic(*_caster);
  }
  bool IsOver() const override { return _timer > kShownSeconds; }
  void Show() override { _mending = Wear(_effect, *_caster); }
  // This repeats the limit of `IsOver` because a subclass can outlive it. A card with a shield
  // lasts as long as its energy, but its repair effect must still go after three seconds.
  void Animate() override {
    if (_timer > kShownSeconds) TakeOff(_mending);
  }
  void WireUpdate(StateWire&) override {}

 private:
  CardEffect _effect;
  Ref<SceneObject> _mending;
  FIELDS_AND(PowerUpControllerBase, _effect)
};

// A repair that may also give the tank second energy, which hits use up before the tank's own.
class InstantRecoverLifeShieldPowerUpController final : public InstantRecoverPowerUpController {
  using Self = InstantRecoverLifeShieldPowerUpController;

  void Begin(const PowerUp& powerUp) override {
    InstantRecoverPowerUpController::Begin(powerUp);
    const auto card = Card<DefenseCardData>();
    if (!card->AdditionalEffects()) return;
    const int total = _caster->MaxEnergy();
    // With a maximum energy of 1000 and an increase of 0.25, this is 1250 - 1000, a shield of 250.
    const int size =
        FloorToInt(static_cast<float>(total) * (1 + card->AdditionalEnergyIncrease())) - total;

    const auto cardControllers = Siblings<Self>();
    // Finds a card whose `_energy` isn't 0. This card's own is still 0, so it can't find itself.
    // If an earlier shield is topped up, this card stays at 0: it is over at once, and its `End`
    // subtracts nothing.
    const auto earlier = std::ranges::find_if(cardControllers, &Self::_energy);
    earlier == cardControllers.end() ? Raise(size) : (*earlier)->TopUp(size);
  }
  // A card that holds no shield has no `_tank` and may lapse here too, which changes nothing, as
  // both its numbers are already 0.
  void Step() override {
    if (!_caster || _caster->IsDead() || _caster->Tank() != _tank) Lapse();
  }
  bool IsOver() const override {
    return Card<DefenseCardData>()->AdditionalEffects() ? _energy < 1
                                                        : InstantRecoverPowerUpController::IsOver();
  }
  void Show() override {
    InstantRecoverPowerUpController::Show();
    if (Card<DefenseCardData>()->AdditionalEffects()) Wear(_shieldEffect, *_caster);
  }
  // Takes back only this card's part. With 100 of 250 left, the second energy falls by 100 and its
  // maximum by 250. After `Lapse` both numbers are 0, so values that the tank has already reset
  // aren't reduced again.
  void End() override {
    if (!HasAuthority() || !_caster) return;
    _caster->SecondEnergy = std::max(_caster->SecondEnergy - _energy, 0);
    _caster->SecondMaxEnergy = std::max(_caster->SecondMaxEnergy - _size, 0);
  }

  void Raise(int size) {
    _energy = _size = std::max(size, 0);
    _caster->SecondEnergy += _size;
    _caster->SecondMaxEnergy += _size;
    _tank = _caster->Tank();
    _caster->FirstEventPostHitInterceptor.Bind(this, &Self::InterceptHit);
    _caster->EventRespawn.Bind(this, &Self::Lapse);
  }
  // A second card refills the caster's shield instead of adding another one.
  void TopUp(int size) {
    // With 100 left and a new size of 250, the gap is 150 and `_energy` returns to 250. A shield
    // that already has as much or more is left alone, so a weaker card can't lower it.
    const int gap = size - _energy;
    if (gap == 0) Log::Debug("满额外血量,_energy置为0");
    if (gap <= 0) return;
    _energy = size;
    _caster->SecondEnergy += gap;
    Log::Debug("不满额外血量,恢复:{0}", gap);
  }
  // With 100 energy left, a hit of 130 uses it all up and goes on with 30. Negative damage is
  // clamped to 0, so it can't refill the shield.
  void InterceptHit(Hit& hit) {
    const int taken = Clamp(hit.Damage, 0, _energy);
    _energy -= taken;
    _caster->SecondEnergy -= taken;
    hit.Damage -= taken;
  }
  // At a death, and when its model changes, the tank itself sets its second energy to zero.
  void Lapse() { _energy = _size = 0; }

  CardEffect _shieldEffect;

  int _energy = 0, _size = 0;
  std::shared_ptr<TankItem> _tank;
  FIELDS_AND(InstantRecoverPowerUpController, _shieldEffect)
};

class TeamInstantRecoverPowerUpController final : public PowerUpControllerBase {
  void Begin(const PowerUp&) override {
    for (TankController* ally : Allies())
      Heal(*ally, Card<DefenseCardData>()->HealthRecoverFraction());
  }
  bool IsOver() const override { return _timer > kShownSeconds; }
  void Show() override {
    for (TankController* ally : Allies()) {
      if (ally->IsAlive()) Wear(_effect, *ally);
    }
  }
  void WireUpdate(StateWire&) override {}

  CardEffect _effect;
  FIELDS_AND(PowerUpControllerBase, _effect)
};

REGISTER_COMPONENT(InstantRecoverPowerUpController);
REGISTER_COMPONENT(InstantRecoverLifeShieldPowerUpController);
REGISTER_COMPONENT(TeamInstantRecoverPowerUpController);
