/*
 * Keeps the player's balances and raises an event when one really changes. Amounts are added with
 * saturation and stored through the setters, so the events follow from there. Tech points lie
 * partly in a pool of the profile and partly on single tanks; BuyableTechPoints presents both as
 * one balance for a purchase and spends the tank's share first.
 */
#include "data/tanks/tank_upgrades.h"
#include "profile/local/state.h"

namespace User {

int LocalProfile::SoftCurrency() const { return _state->soft; }

void LocalProfile::SetSoftCurrency(int amount) {
  if (Changes(_state->soft, amount)) SoftCurrencyChanged.Raise();
}

int LocalProfile::HardCurrency() const { return _state->hard; }

void LocalProfile::SetHardCurrency(int amount) {
  if (Changes(_state->hard, amount)) HardCurrencyChanged.Raise();
}

int LocalProfile::TankShredCurrency() const { return _state->tankShreds; }

void LocalProfile::SetTankShredCurrency(int amount) {
  // Announces the gain alone, and before the new balance is stored: going from 40 to 55 raises 15
  // while the balance still reads 40.
  if (amount > _state->tankShreds) TankShredCurrencyNewAdded.Raise(amount - _state->tankShreds);
  if (Changes(_state->tankShreds, amount)) TankShredCurrencyChanged.Raise();
}

int LocalProfile::PointCurrency() const { return _state->points; }

void LocalProfile::SetPointCurrency(int amount) {
  if (amount > _state->points) CurrencyPointNewAdded.Raise(amount - _state->points);
  if (Changes(_state->points, amount)) CurrencyPointChanged.Raise();
}

int LocalProfile::TechPoints() const { return _state->techPoints; }

void LocalProfile::SetTechPoints(int points) {
  if (Changes(_state->techPoints, points)) TechPointsChanged.Raise();
}

int LocalProfile::EquippedTankTechPoints() const {
  return EquippedTank() ? EquippedTank()->TechPoints() : 0;
}
int LocalProfile::TotalTechPoints() const {
  return SaturatingAdd(TechPoints(), EquippedTankTechPoints());
}

int LocalProfile::ConvertToGlobalTechPoints(int techPoints) const {
  // Rounds up, so with a multiplier of 0.1, 25 points give 3 and not 2.
  return CeilToInt(Data().GlobalTechPointsRewardMultiplier() * static_cast<float>(techPoints));
}

void LocalProfile::AddCurrencies(int soft, int hard, int tankShreds, int points) {
  // A balance that gets 0 does not change, so its event stays silent.
  SetSoftCurrency(SaturatingAdd(SoftCurrency(), soft));
  SetHardCurrency(SaturatingAdd(HardCurrency(), hard));
  SetTankShredCurrency(SaturatingAdd(TankShredCurrency(), tankShreds));
  SetPointCurrency(SaturatingAdd(PointCurrency(), points));
}

void LocalProfile::AddEquippedTankTechPoints(int points) {
  if (const auto tank = EquippedTank())
    tank->SetTechPoints(SaturatingAdd(tank->TechPoints(), points));
}

BuyableTechPoints::BuyableTechPoints(LocalProfile& profile, const IBuyable& buyable)
    : _profile(&profile) {
  // Only a tech tree upgrade brings in a tank; other purchases are paid from the pool alone.
  if (const auto* upgrade = dynamic_cast<const BuyableTechTreeUpgrade*>(&buyable))
    _tank = upgrade->Tank();
}

int BuyableTechPoints::TechPoints() const {
  return SaturatingAdd(_profile->TechPoints(), _tank ? _tank->TechPoints() : 0);
}

void BuyableTechPoints::SetTechPoints(int points) {
  // Takes the new total, not the price, and only a lower or equal one.
  if (points > TechPoints())
    throw RangeError("This setter doesn't support increasing values", "value");
  int due = TechPoints() - points;
  if (_tank) {
    // With 30 points on the tank and 100 in the pool, setting 80 makes 50 due: the tank pays its
    // 30 and the pool the other 20.
    const int own = std::min(due, _tank->TechPoints());
    _tank->SetTechPoints(_tank->TechPoints() - own);
    due -= own;
  }
  _profile->SetTechPoints(_profile->TechPoints() - due);
}

}  // namespace User
