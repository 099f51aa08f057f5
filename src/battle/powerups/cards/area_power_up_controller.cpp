/*
 * Keeps a list of the player ids inside a circle and gives those tanks a bonus while they are on
 * it. Step() compares each tank's place with the list and calls Admit() or Dismiss() when the two
 * differ; repair is done in Step() itself, once a second. The modifiers are stored under the
 * area's `_id`, so whoever was admitted has to be dismissed, and End() does that for those still
 * listed. For armour the list is also sent, because Animate() draws the bubbles from it.
 */
#include "battle/effects/shield_tank_controller.h"
#include "battle/powerups/power_up_controller_base.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/card_kinds.h"
#include "engine/world/component_class.h"

// A circle that helps the caster's team. The card's type decides how: more damage, faster
// reloading, repair, or armour.
class AreaPowerUpController final : public PowerUpControllerBase {
  using Type = PowerUpCardData::Type;

  void Begin(const PowerUp& powerUp) override {
    _position = powerUp.CastPosition;
    _team = _caster->Team();
    std::tie(_radius, _improvement) = RadiusAndStrength();
  }
  void Step() override {
    _recoverTimer += Clock::kPhysicsStep;
    // Worked out before the reset below, so it is true in one step per second. A tank gets the
    // whole share if it is inside at that step, however short its stay.
    const bool mends = _recoverTimer >= 1 && Is(Type::Defense);
    if (_recoverTimer >= 1) _recoverTimer = 0;

    for (TankController* tank : Tanks()) {
      const bool inside = Covers(*tank);
      if (inside != IsListed(*tank)) inside ? Admit(*tank) : Dismiss(*tank);
      if (inside && mends) Heal(*tank, _improvement);
    }
  }
  bool IsOver() const override { return TimeIsUp(); }
  void End() override {
    if (!HasAuthority()) return;
    for (TankController* tank : Tanks()) {
      if (IsListed(*tank)) Dismiss(*tank);
    }
  }

  bool NeedsLocalTank() const override { return true; }
  void Show() override {
    Object().SetPosition(_position);
    ShowZone(_radius);
    MarkOnMinimap(Object());
  }
  // A tank shows at most one area's bubble. The bubbles of this area are its children, and are
  // destroyed with it.
  void Animate() override {
    if (!Is(Type::Armor)) return;
    for (TankController* tank : Tanks()) {
      Ref<ShieldTankController>& bubble = tank->ShieldTankController;
      // An existing bubble may belong to another area. When that area goes, its bubble goes too,
      // and this one makes its own in a later frame.
      if (IsListed(*tank) && !bubble) {
        bubble = &ShieldTankController::CreateUnder(Object());
        bubble->Setup(*tank);
        bubble->Open();
      } else if (!IsListed(*tank) && bubble && bubble->Object().IsChildOf(Object())) {
        // The child test above keeps this area from destroying a bubble that another area has
        // given to the tank.
        std::exchange(bubble, nullptr)->Object().Destroy();
      }
    }
  }

  void WireInitial(StateWire& wire) override { wire(_position, _casterId, _radius, _cardId); }
  void WireUpdate(StateWire& wire) override {
    if (Is(Type::Armor)) wire(_areaUids);
    wire(_timer);
  }

  bool Is(Type type) const { return Card()->CardType() == type; }
  std::pair<float, float> RadiusAndStrength() const {
    if (const auto card = Card().As<AttackCardData>())
      return {card->AreaRadius(), card->DamageIncrease()};
    if (const auto card = Card().As<SupportCardData>())
      return {card->AreaRadius(), card->ReloadIncrease()};
    // Neither attack nor support, so the card must be one of protection; the strength is then
    // armour points or, for repair, a fraction of health.
    const auto card = Card<ProtectionCardData>();
    return {card->AreaRadius(),
            Is(Type::Armor) ? card->Shield().Armor() : card->HealthRecoverFraction()};
  }
  // Compares teams, since the area stays when the caster leaves the battle.
  bool Covers(const TankController& tank) const {
    // Without teams the caster is the only one helped, and nobody is once he is gone.
    const bool ours = _team == GameTeam::None ? &tank == _caster.Get() : tank.Team() == _team;
    return ours && tank.IsAlive() && glm::distance(_position, tank.Position()) <= _radius;
  }
  bool IsListed(const TankController& tank) const {
    return std::ranges::count(_areaUids, tank.UserId()) > 0;
  }

  void Admit(TankController& tank) {
    _areaUids.push_back(tank.UserId());
    // Repair needs no modifier; being on the list is enough.
    if (Is(Type::Defense)) return;
    if (Is(Type::Armor)) return tank.ArmorModifier.Put(_id, _improvement);
    TankAttributesChange change;
    (Is(Type::Attack) ? change._baseDamage : change._roundsPerMinute) =
        ScaleBias(1 + _improvement, 0);
    tank.PowerUpAttributeModifiers.Put(_id, change);
  }
  void Dismiss(TankController& tank) {
    // Takes back both kinds of modifier without asking for the type; Admit() has put one of them
    // at most.
    std::erase(_areaUids, tank.UserId());
    tank.ArmorModifier.Remove(_id);
    tank.PowerUpAttributeModifiers.Remove(_id);
  }

  Vector3 _position{0};
  float _radius = 0, _improvement = 0, _recoverTimer = 0;
  GameTeam _team = GameTeam::None;
  std::vector<int16_t> _areaUids;  // The tanks inside, by player id.
};

REGISTER_COMPONENT(AreaPowerUpController);
