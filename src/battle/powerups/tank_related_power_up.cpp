/*
 * Counts a boost down in physics steps and keeps the HUD panel of the player's own tank in line
 * with it. `Init` must run before the rest, and the component must sit on the tank's own object,
 * where `Init` looks for the controller.
 */
#include "battle/powerups/tank_related_power_up.h"

#include "battle/hud.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/power_up_data.h"

void TankRelatedPowerUp::Init(Def<::PowerUpData> data) {
  _powerUpData = std::move(data);
  _tankController = GetComponent<TankController>();
  _active = false;
  _timer = 0;
}

void TankRelatedPowerUp::Activate() {
  // A boost of 10 seconds with a modifier of 1.5 runs for 15. The modifier is read once, so later
  // changes don't affect a running boost.
  _timer = _powerUpData->ActiveTime() * _tankController->PowerUpTimeModifier.Current();
  if (_tankController->IsOwnTank()) Hud().StartPowerUpPanel(_powerUpData, _timer);
  _active = true;
  OnActivated.Raise(*_powerUpData);
}

void TankRelatedPowerUp::Deactivate() {
  if (_tankController->IsOwnTank()) Hud().FinishPowerUpPanel(_powerUpData);
  _active = false;
  _timer = 0;
  OnDeactivated.Raise(*_powerUpData);
}

void TankRelatedPowerUp::OnPhysics() {
  // A paused boost keeps its remaining time, from which `Resume` goes on.
  if (!_active) return;
  _timer -= Clock::kPhysicsStep;
  if (_timer <= 0) Deactivate();
}
