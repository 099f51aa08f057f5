/*
 * Keeps what changes on a single tank, which are its part levels, tech state, points and
 * equipment, and makes the purchasable upgrades for it. An upgrade is requested by part or node,
 * or by an id that is first looked up in the definition. A pack's tank is made from its definition
 * and then given its part levels, decal and pattern.
 */
#include "data/tanks/tank_item.h"

#include "data/customs/tank_customs_data.h"
#include "data/definition_host.h"
#include "data/tanks/tank_upgrades.h"

// `data` is copied into the base and not moved, because the next two initializers still read it.
TankItem::TankItem(Def<TankData> data)
    : InventoryItem(data), _partsUpgrades(data->Parts()), _techTreeState(data->TechTreeInfo()) {}

// With two steps of this part taken, level 0 asks for step 3.
std::shared_ptr<BuyablePartUpgrade> TankItem::GetBuyablePartUpgrade(TankPartName name, int level) {
  return std::make_shared<BuyablePartUpgrade>(Self(), name,
                                              level == 0 ? _partsUpgrades[name] + 1 : level);
}

// The id stands for both a part and a level. `ContainsPartUpgrade` tells beforehand whether it is
// known.
std::shared_ptr<BuyablePartUpgrade> TankItem::GetBuyablePartUpgrade(::UniqueId id) {
  const TankParts::UniquePartNameLevel& step = Parts().AllUpgrades()[id];
  return GetBuyablePartUpgrade(step.Name, step.Level);
}

// Each main part needs at least one step, even if its unlock level is 1. An unlock level of 3 is
// met by two steps, since 2 + 1 >= 3.
bool TankItem::AccessoryWeaponUnlock() const {
  return Data()->AccessoryWeaponType() != AccessoryWeapon::Null &&
         std::ranges::all_of(kMainTankParts, [this](TankPartName name) {
           return _partsUpgrades[name] >= 1 &&
                  _partsUpgrades[name] + 1 >= AccessoryWeaponUnlockLevelInfo()[name];
         });
}

std::shared_ptr<BuyableTechTreeUpgrade> TankItem::GetBuyableTechTreeUpgrade(
    const TechTreeNode& node) {
  return std::make_shared<BuyableTechTreeUpgrade>(Self(), node);
}

std::shared_ptr<BuyableTechTreeUpgrade> TankItem::GetBuyableTechTreeUpgrade(::UniqueId id) {
  return GetBuyableTechTreeUpgrade(*TechTreeInfo().AllNodes()[id]);
}

void TankItem::SetTechPoints(int points) {
  if (points == _techPoints) return;
  _techPoints = std::max(points, 0);
  // Raised after the points are stored, so that listeners read the new number.
  TechPointsChanged.Raise();
}

// Summed in double, which holds an int exactly, and cut to a whole number only at the end.
int TankItem::TotalTechPoints() const {
  return TruncateToInt(static_cast<double>(_techPoints) +
                       DefinitionHost::Current().GlobalTechPoints());
}

std::string TankItem::ToString() const {
  return fmt::format(
      "{} [PartsUpgrades={}, EquippedDecal={}, EquippedPattern={}, TechTreeState={}]",
      InventoryItem::ToString(), _partsUpgrades.ToString(), _decal ? _decal->ToString() : "",
      _pattern ? _pattern->ToString() : "", _techTreeState.ToString());
}

// Null if the pack names no tank. The decal and the pattern are optional, and a missing one leaves
// its slot empty.
std::shared_ptr<TankItem> TankFactoryInfo::CreateItem() const {
  if (!_tankData) return nullptr;
  std::shared_ptr<TankItem> tank = _tankData->CreateItem();
  tank->PartsUpgrades().SetFromInfo(_partsUpgrades);
  if (_decalData) tank->SetEquippedDecal(_decalData->CreateDecalItem());
  if (_patternData) tank->SetEquippedPattern(_patternData->CreatePatternItem());
  return tank;
}
