// Cards that protect the caster from shots.
#include "battle/battle_random.h"
#include "battle/effects/shield_tank_controller.h"
#include "battle/powerups/power_up_controller_base.h"
#include "battle/records/message_ids.h"
#include "battle/records/messages.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/ammo_data.h"
#include "data/gear/card_kinds.h"
#include "engine/world/component_class.h"

// Armour for a limited time. Each hit shortens that time.
class ShieldPowerUpController : public PowerUpControllerBase {
 protected:
  void Begin(const PowerUp& powerUp) override {
    _coolingTime = powerUp.CoolingTime;
    // The armour is entered under this card's `_id`, so that `End` removes this card's share and
    // no other.
    _caster->ArmorModifier.Put(_id, Card<DefenseCardData>()->Shield().Armor());
    _caster->IsShielded = true;
  }
  void Apply() override {
    _caster->EventShotReceived.Bind(this, &ShieldPowerUpController::OnShot);
    _caster->EventSubWeaponShotReceived.Bind(this, &ShieldPowerUpController::OnSubWeaponShot);
  }
  void Show() override {
    if (!_tankShield) _tankShield = &ShieldTankController::CreateUnder(Object());
    _tankShield->Setup(*_caster);
    _tankShield->Open();
  }
  void End() override {
    if (!HasAuthority() || !_caster) return;
    _caster->ArmorModifier.Remove(_id);
    // A plain `false` here would also clear the flag for another shield that is still running.
    _caster->IsShielded = !Siblings<ShieldPowerUpController>().empty();
  }
  void WireInitial(StateWire& wire) override { wire(_casterId, _cardId, _id); }

  virtual bool ShortensCoolDown() const { return true; }

 private:
  void OnShot() { Penalize(Card<DefenseCardData>()->HitTimePenalty()); }
  // Only the machine gun has a penalty of its own. A shot without ammo data counts as an ordinary
  // one.
  void OnSubWeaponShot(TankController&, const Def<AmmoData>& ammo, TankArea) {
    if (!ammo || ammo->WeaponType() != AccessoryWeapon::MachineGun) return OnShot();
    Penalize(Card<DefenseCardData>()->MachineGunHitTimePenalty());
  }
  // Moves the card's clock forward and leaves its limit alone: with a penalty of 0.5, a hit at 4
  // seconds sets the timer to 4.5, and the shield ends half a second sooner. Without authority, a
  // hit is only shown.
  void Penalize(float seconds) {
    if (IsShown()) NotifyDamage();
    if (!HasAuthority()) return;
    _timer += seconds;
    if (ShortensCoolDown()) EventPenalty.Raise(seconds, _coolingTime, _cardId);
  }

  Ref<ShieldTankController> _tankShield;
  float _coolingTime = 0;
  FIELDS_AND(PowerUpControllerBase, _tankShield)
};

// A shield that also changes the caster's movement while it lasts. Its penalties shorten the
// shield but don't raise `EventPenalty`.
class ShieldAndNitroPowerUpController final : public ShieldPowerUpController {
  static constexpr int16_t moveId = 1000;

  void Begin(const PowerUp& powerUp) override {
    ShieldPowerUpController::Begin(powerUp);
    // `Apply` reads the increase from this field, not from the card, so it has to be set, here or
    // from the wire, before `Apply` runs.
    _movementIncrease = Card<DefenseCardData>()->MovementIncrease();
  }
  void Apply() override {
    ShieldPowerUpController::Apply();
    _caster->MovementModifier.Put(MovementKey(), _movementIncrease);
  }
  void Show() override {
    ShieldPowerUpController::Show();
    Wear(_effect, *_caster);
  }
  void End() override {
    ShieldPowerUpController::End();
    // The base's `End` returns early without authority, but the movement modifier is removed there
    // too, since this line stands outside that check.
    if (_caster) _caster->MovementModifier.Remove(MovementKey());
  }
  void WireInitial(StateWire& wire) override { wire(_casterId, _cardId, _id, _movementIncrease); }
  bool ShortensCoolDown() const override { return false; }

  // Card 7 uses the key 1007. `Apply` and `End` must get the same key, so `_id` must not change
  // between them.
  int16_t MovementKey() const { return static_cast<int16_t>(moveId + _id); }

  CardEffect _effect;
  float _movementIncrease = 0;
  FIELDS_AND(ShieldPowerUpController, _effect)
};

// Gives a share of each shell's damage back to the shooter, a moment later.
class BrambleBeetlePowerUpController final : public PowerUpControllerBase {
  // How long the card stays after the caster's death, to deal the damage that is still due.
  static constexpr float kLingering = 3;

  struct Debt {
    Ref<TankController> shooter;
    int damage;
    float due;
  };

  void Begin(const PowerUp&) override {
    _caster->EventHitReceived.Bind(this, &BrambleBeetlePowerUpController::OnHit);
    _caster->TankBodyDestroyAction.Bind(this, &PowerUpControllerBase::Finish);
  }
  void Step() override {
    // `_timer + kLingering` grows with each step, and `min` keeps the first value. If the caster
    // dies at 10 with a limit of 30, the limit becomes 13 and later steps can't push it back.
    if (CasterIsDead()) _time = std::min(_time, _timer + kLingering);
    while (!hurtList.empty() && hurtList.front().due <= _timer) doleyParryHurt();
  }
  bool IsOver() const override { return TimeIsUp(); }
  void Show() override {
    Wear(_effectObj, *_caster);
    _caster->EventShotReceivedDetailDiretor.Bind(
        this, [this](TankController& shooter, const Def<AmmoData>&, int damage, Vector3, Vector3) {
          if (damage > 0) shooter.HitMeDirEffect(*_caster);
        });
  }
  void WireInitial(StateWire& wire) override { wire(_casterId, _cardId, _timer); }
  void WireUpdate(StateWire&) override {}

  void OnHit(TankController&, Hit& hit) {
    if (!hit.SourceAs<ShotDamageSource>() || hit.IsSubWeapon || hit.Damage < 1) return;
    TankController& shooter = hit.Attacker();
    const int dodge = shooter.DodgeModifier.Current();
    // The shooter may dodge the returned damage. With a dodge of 25, a draw of 25 or less is a
    // miss. The first test keeps a draw of 0 from counting as a miss when the dodge is 0.
    if (dodge >= 1 && dodge >= BattleRandom::Current().Range(0, 100)) return AnnounceMiss(shooter);
    // With a share of 0.25, a hit of 90 leaves a debt of 22, as 22.5 is cut down.
    hurtList.push_back({&shooter, TruncateToInt(_parryPecent * static_cast<float>(hit.Damage)),
                        _timer + _parryDelay});
  }
  // The roles are turned round here: the caster counts as the one who fired, and the shooter as
  // the target.
  void AnnounceMiss(const TankController& shooter) const {
    const TankNetwork::WorldEvent missed{.type = TankNetwork::WorldEvent::Type::FiredMissed,
                                         .whoId = _casterId,
                                         .targetId = shooter.UserId()};
    shooter.SendToOwner(TankNetworkEvents::ServerMissedReceivedForTarget, missed);
    _caster->SendToOwner(TankNetworkEvents::ServerMissedReceivedForWho, missed);
  }
  // Damage that is enough to kill ignores the shooter's armour.
  void doleyParryHurt() {
    // The debt is copied because `erase` would invalidate a reference to it. It is removed before
    // the checks below, as a debt that can't be paid would otherwise stay in front and keep the
    // loop in `Step` running forever.
    const Debt debt = hurtList.front();
    hurtList.erase(hurtList.begin());
    if (!_caster || !debt.shooter || debt.shooter->IsDead()) return;
    const bool kills = debt.damage >= debt.shooter->Energy();
    debt.shooter->InflictDamage(debt.damage, *_caster, {}, false, false, kills);
  }

  CardEffect _effectObj;
  float _parryDelay = 0, _parryPecent = 0;

  std::vector<Debt> hurtList;  // The oldest first.
  FIELDS_AND(PowerUpControllerBase, _effectObj, _parryDelay, _parryPecent)
};

REGISTER_COMPONENT(ShieldPowerUpController);
REGISTER_COMPONENT(ShieldAndNitroPowerUpController);
REGISTER_COMPONENT(BrambleBeetlePowerUpController);
