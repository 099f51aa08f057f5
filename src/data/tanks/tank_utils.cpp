/*
 * Finds the colour of a tier by searching the catalogue, and lists which attributes a change
 * raises, judging by scales alone.
 */
#include "data/tanks/tank_utils.h"

#include "data/catalogue.h"
#include "data/tanks/tank_data.h"

namespace Utils {

Color ConvertTierColor(int tier) {
  for (const Def<TankData>& tank : Catalogue::Current().tanks) {
    if (tank->Tier() == tier && !tank->RequiresPremium()) return tank->TierColor();
  }
  return {1, 1, 1, 1};
}

std::vector<RaisedAttribute> GetTankAttributesTypes(const TankAttributesChange& change) {
  std::vector<RaisedAttribute> raised;
  const auto add = [&](UIAttrType type, ScaleBias pair) {
    // A scale of exactly 1 or less is left out, even if the bias raises the value.
    if (pair.Scale() > 1) raised.push_back({type, pair.Scale()});
  };
  // `Force` only opens the gate; the figure is that of `TurnForce`. Scales of 1.1 and 1.2 give
  // movement 1.2.
  if (change.Force().Scale() > 1) add(UIAttrType::Movement, change.TurnForce());
  add(UIAttrType::Attack, change.BaseDamage());
  add(UIAttrType::FireSpeed, change.RoundsPerMinute());
  add(UIAttrType::Armor, change.TotalEnergy());
  return raised;
}

RaisedAttribute GetTankAttributesType(const TankAttributesChange& change) {
  const std::vector<RaisedAttribute> raised = GetTankAttributesTypes(change);
  return raised.empty() ? RaisedAttribute() : raised.front();
}

}  // namespace Utils
