/*
 * Keeps a shield's own share in step with the tank's second energy, which may hold several shares.
 * `Raise` adds the share, `Soak` spends it and `Drop` removes what remains.
 */
#include "battle/skills/energy_shield.h"

#include "battle/tank/tank_controller.h"

int EnergyShield::SizeFor(const TankController& tank, const TankAttributesChange& change) {
  const ScaleBias energy = change.TotalEnergy();
  // For a full energy of 1000, a scale of 1.25 and a bias of 50 give 300.
  return FloorToInt((energy.Scale() - 1) * static_cast<float>(tank.MaxEnergy()) + energy.Bias());
}

void EnergyShield::Raise(TankController& tank, int size) {
  _energy = _size = std::max(size, 0);
  tank.SecondEnergy += _size;
  tank.SecondMaxEnergy += _size;
}

std::optional<bool> EnergyShield::Soak(TankController& tank, Hit& hit) {
  // Death empties the totals, and so ends every shield.
  _energy = std::min(_energy, tank.SecondEnergy);
  if (_energy <= 0) return std::nullopt;
  // A hit of 80 on a shield of 50 loses 50 and goes on with 30; the result is then false.
  const int soaked = Clamp(hit.Damage, 0, _energy);
  hit.Damage -= soaked;
  _energy -= soaked;
  tank.SecondEnergy -= soaked;
  return _energy > 0;
}

void EnergyShield::Drop(TankController& tank) {
  // The totals may have been emptied by a death since, so they stop at zero.
  tank.SecondEnergy = std::max(tank.SecondEnergy - _energy, 0);
  tank.SecondMaxEnergy = std::max(tank.SecondMaxEnergy - _size, 0);
  *this = {};
}
