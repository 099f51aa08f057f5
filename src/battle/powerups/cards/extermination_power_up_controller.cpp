/*
 * Apply() lists the living enemies, Show() pairs them by index with the template's missiles, and
 * Animate() flies these until Step() strikes and End() shows the explosions. Show() therefore
 * needs the list that Apply() fills. The damage depends on the list and the card's delay, not on
 * where a drawn missile is.
 */
#include "battle/powerups/power_up_controller_base.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/card_kinds.h"
#include "engine/animation/curve.h"
#include "engine/world/component_class.h"

// Sends one missile at every enemy who is alive when the card is played, wherever he is.
class ExterminationPowerUpController final : public PowerUpControllerBase {
  static constexpr float kFlightSeconds = 5;

  struct Missile {
    Vector3 TargetPosition() {
      // Remembers the last known place, so that a missile still has a goal when its target's
      // object is gone.
      return target ? targetPosition = target->Position() : targetPosition;
    }

    Ref<TankController> target;
    Vector3 targetPosition, startPosition{0};
    Ref<SceneObject> missileTransform;  // Empty if the template has too few missiles.
  };

  void Apply() override {
    for (TankController* enemy : Enemies()) {
      if (enemy->IsAlive()) _activeMissiles.push_back({enemy, enemy->Position()});
    }
  }
  void Step() override {
    // Nothing here records that the strike was made, so there must be no further step once
    // IsOver() has been true in one.
    if (!IsOver()) return;
    for (const Missile& missile : _activeMissiles) {
      if (missile.target && missile.target->IsAlive())
        Strike(*missile.target, Card<AttackCardData>()->DamageMultiplier());
    }
  }
  bool IsOver() const override { return _timer >= Card<AttackCardData>()->AnimDelay(); }

  void Show() override {
    // With eight enemies and five missiles, five are drawn, but Step() still strikes all eight if
    // they live.
    for (size_t i = 0; i < std::min(_activeMissiles.size(), _missiles.size()); ++i) {
      _activeMissiles[i].missileTransform = _missiles[i];
      _activeMissiles[i].startPosition = _missiles[i]->Position();
      _missiles[i]->SetActive(true);
      Wear(_smokeTrails, *_missiles[i]);
    }
  }
  void Animate() override {
    for (Missile& missile : _activeMissiles) {
      if (!missile.missileTransform) continue;
      Vector3 next =
          Lerp(missile.startPosition, missile.TargetPosition(), ShownTime() / kFlightSeconds);
      // Height comes from the curve alone; the line to the target gives x and z, 40% of the way
      // after 2 s.
      next.y = _heightCurve.Evaluate(ShownTime());
      // Turn before moving: once the missile is at `next`, there is no direction left to look in.
      missile.missileTransform->LookAt(next);
      missile.missileTransform->SetPosition(next);
    }
  }
  void End() override {
    for (Missile& missile : _activeMissiles) {
      if (missile.missileTransform) PlayAtEnd(_explosion, missile.TargetPosition());
    }
  }
  void WireUpdate(StateWire&) override {}

  std::vector<Ref<SceneObject>> _missiles;
  Curve _heightCurve;
  CardEffect _smokeTrails, _explosion;

  std::vector<Missile> _activeMissiles;
  FIELDS_AND(PowerUpControllerBase, _missiles, _heightCurve, _smokeTrails, _explosion)
};

REGISTER_COMPONENT(ExterminationPowerUpController);
