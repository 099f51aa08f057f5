/*
 * Moves the caster to a checked place on the ground. Begin() stores the place or finishes the card
 * if there is none, and the first Step() moves the tank. Show() shrinks the drawn body to nothing
 * and shows it again after `effectDuration`, together with the effect.
 */
#include "battle/powerups/cast_position.h"
#include "battle/powerups/power_up_controller_base.h"
#include "battle/tank/tank_controller.h"
#include "engine/world/component_class.h"

// A teleport. The tank moves at once; its drawn model follows a moment later.
class BattleTransmissionPowerUpController final : public PowerUpControllerBase {
  void Begin(const PowerUp& powerUp) override {
    const std::optional<Vector3> ground = CheckCastPosition(powerUp.CastPosition);
    if (!ground) return Finish();
    _position = *ground;
  }
  void Step() override {
    // The flag is cleared whatever the caster's state, so there is one attempt: a caster who is
    // dead in this step is not moved later.
    if (std::exchange(changePosition, false) && _caster && _caster->IsAlive())
      _caster->Object().SetPosition(_position);
  }
  bool IsOver() const override {
    return _timer >= effectDuration + effectDestory || CasterIsDead();
  }

  bool NeedsLocalTank() const override { return true; }
  void Show() override {
    if (_caster->IsDead()) return;
    _hiddenBody = _caster->TankVisual().Body();
    if (_hiddenBody) {
      _hiddenBody->SetPosition(_position);
      _hiddenBody->SetLocalScale(Vector3(0));
    }
    Invoke("Arrive", effectDuration, [this] {
      ShowBody();
      if (_caster) Wear(effect, *_caster);
    });
  }
  void End() override { ShowBody(); }
  void WireUpdate(StateWire& wire) override { wire(_position); }

  void ShowBody() {
    // Clearing the reference makes a second call harmless. End() calls this too, in case the card
    // ends before "Arrive" has run.
    if (_hiddenBody) std::exchange(_hiddenBody, nullptr)->SetLocalScale(Vector3(1));
  }

  CardEffect effect;
  float effectDuration = 0.3f, effectDestory = 2.5f;

  Vector3 _position{0};
  bool changePosition = true;
  Ref<SceneObject> _hiddenBody;
  FIELDS_AND(PowerUpControllerBase, effect, effectDuration, effectDestory)
};

REGISTER_COMPONENT(BattleTransmissionPowerUpController);
