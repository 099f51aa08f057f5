/*
 * Ties the inventory to the rest of the profile. `StartInventoryMonitor` binds the handlers:
 * additions get their missing dates, equipped gear is put on the current tank, and removed items
 * are taken off. Events of each owned tank are passed on as events of the profile, with a second
 * one if that tank is equipped. The remaining queries tell which tanks and gear the player holds
 * and how long timed items last.
 */
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/progress/vip_level_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/token_kinds.h"
#include "profile/local/state.h"

namespace User {
namespace {

// Matches the id of the piece itself, whereas `HasTank` looks for the id of a definition.
template <class Gear>
bool HoldsPiece(const Inventory& inventory, UniqueId id) {
  return std::ranges::any_of(inventory.Items<Gear>(),
                             [id](const auto& piece) { return piece->Id() == id; });
}

bool IsCommanderMedal(const InventoryItem& item) {
  const auto* token = dynamic_cast<const TokenItem*>(&item);
  return token && token->Data().As<CommanderMedalData>();
}

}  // namespace

Inventory& LocalProfile::Inventory() const { return _state->inventory; }
ConsumableInventory& LocalProfile::ConsumableInventory() const { return _state->consumables; }
ExpiredInventory& LocalProfile::Expiredinventory() const { return _state->expired; }

void LocalProfile::StartInventoryMonitor() {
  Inventory().Added.Bind(this, &LocalProfile::OnInventoryItemAdded);
  Inventory().Removed.Bind(this, &LocalProfile::OnInventoryItemRemoved);
  Inventory().Equipped.Bind(this, &LocalProfile::OnItemEquipped);
  // Tanks that were in the inventory before the handlers were bound raise no `Added` for them, so
  // they are bound here.
  for (const auto& tank : Inventory().Items<TankItem>()) MonitorTankChanges(tank);
}

void LocalProfile::OnInventoryItemAdded(const std::shared_ptr<InventoryItem>& item) {
  // The dates that the server has sent stay.
  if (auto* timed = dynamic_cast<IExpirable*>(item.get()); timed && !timed->ExpireTime().IsSet())
    timed->SetExpireTime(GetExpirableExpireTime(*timed));
  if (auto* gear = dynamic_cast<TimedGearItem*>(item.get())) {
    if (!gear->BoughtTime().IsSet()) gear->SetBoughtTime(ServerClock::Now());
    // The end without the VIP bonus is kept beside the real one. For a VIP with a factor of 1.5,
    // gear that lasts 10 days ends after 15 days, but after 10 by this date.
    if (!gear->ExpireTimeNoVip().IsSet())
      gear->SetExpireTimeNoVip(GetExpirableExpireTimeNoVip(*gear));
    if (EquippedTank() && !dynamic_cast<DroneItem*>(gear)) ProfileHost::Current().GetInventory();
  }
  if (const auto tank = std::dynamic_pointer_cast<TankItem>(item)) MonitorTankChanges(tank);
  if (IsCommanderMedal(*item)) UserCommanderMedalChange();
}

// `Inventory::Add` raises `Equipped` before `Added`, so a new item arrives here before
// `OnInventoryItemAdded` has filled in its dates.
void LocalProfile::OnItemEquipped(const std::shared_ptr<InventoryItem>& item) {
  const auto* gear = dynamic_cast<const TimedGearItem*>(item.get());
  // Gear without an id is not put on, and without a current tank there is nothing to put it on.
  if (!gear || gear->Id().IsEmpty() || !EquippedTank()) return;
  if (const auto decal = std::dynamic_pointer_cast<TankDecalItem>(item)) SetEquippedDecal(decal);
  if (const auto pattern = std::dynamic_pointer_cast<TankPatternItem>(item))
    SetEquippedPattern(pattern);
  // A drone that is free through VIP is not equipped on arrival.
  if (const auto drone = std::dynamic_pointer_cast<DroneItem>(item); drone && !drone->VIPFree())
    SetEquippedDrone(drone);
  if (const auto trail = std::dynamic_pointer_cast<TankTrailItem>(item)) SetEquippedTrail(trail);
}

void LocalProfile::OnInventoryItemRemoved(const std::shared_ptr<InventoryItem>& item) {
  if (auto* tank = dynamic_cast<TankItem*>(item.get())) UnmonitorTankChanges(*tank);
  // Losing the equipped tank also clears its decal and pattern, though they are not the item
  // removed. Losing a decal that is not in use changes no equipment.
  const bool isEquippedTank = item == EquippedTank();
  if (isEquippedTank || item == EquippedDecal()) SetEquippedDecal(nullptr);
  if (isEquippedTank || item == EquippedPattern()) SetEquippedPattern(nullptr);
  if (isEquippedTank) SetEquippedTank(nullptr);
  if (IsCommanderMedal(*item)) UserCommanderMedalChange();
}

void LocalProfile::MonitorTankChanges(const std::shared_ptr<TankItem>& item) {
  // Dropping the old bindings first leaves one of each, even if the tank is monitored twice.
  // Otherwise every change would be announced more than once.
  UnmonitorTankChanges(*item);
  // The handler is stored inside the tank, so a shared pointer captured here would make the tank
  // keep itself alive. The weak pointer avoids that cycle.
  item->TechTreeState().TechSkillNodeChanged.Bind(this, [this, weak = std::weak_ptr(item)] {
    const auto tank = weak.lock();
    TankSkillNodeChanged.Raise(tank, tank->EquippedTechNode());
    if (tank == EquippedTank()) EquippedTechNodeChanged.Raise();
  });
  item->TechPointsChanged.Bind(this, [this, weak = std::weak_ptr(item)] {
    const auto tank = weak.lock();
    TankTechPointsChanged.Raise(tank);
    if (tank == EquippedTank()) TechPointsChanged.Raise();
  });
}

// Removes the bindings by their owner, this profile, which is why `Bind` is given `this`.
void LocalProfile::UnmonitorTankChanges(TankItem& tank) {
  tank.TechTreeState().TechSkillNodeChanged.RemoveAll(this);
  tank.TechPointsChanged.RemoveAll(this);
}

// Starts from 1, so a player without tanks counts as tier 1.
int LocalProfile::MaxTankTier() const {
  int tier = 1;
  for (const auto& tank : Inventory().Items<TankItem>()) tier = std::max(tier, tank->Tier());
  return tier;
}

// The tier must match exactly: a tier 7 tank does not count for tier 5.
bool LocalProfile::HasTankOfTier(int tier) const {
  return std::ranges::count(Inventory().Items<TankItem>(), tier, &TankItem::Tier) > 0;
}

bool LocalProfile::HasTank(const Def<TankData>& tank) const {
  return tank && Inventory().Find<TankItem>(IdOf(tank));
}

bool LocalProfile::HasInventoryDecalId(UniqueId id) const {
  return HoldsPiece<TankDecalItem>(Inventory(), id);
}
bool LocalProfile::HasInventoryPatternId(UniqueId id) const {
  return HoldsPiece<TankPatternItem>(Inventory(), id);
}
bool LocalProfile::HasInventoryDroneId(UniqueId id) const {
  return HoldsPiece<DroneItem>(Inventory(), id);
}
bool LocalProfile::HasInventoryTrailId(UniqueId id) const {
  return HoldsPiece<TankTrailItem>(Inventory(), id);
}

TimeSpan LocalProfile::GetExpirableDurationNoVip(const IExpirable& item) const {
  return item.Duration();
}

// Does not check that VIP is active; `GetExpirableDuration` does. Without a VIP level the factor
// is 1. The product is rounded to whole milliseconds: 24 hours at 1.5 become 36.
TimeSpan LocalProfile::GetExpirableDurationWithVip(const IExpirable& item) const {
  const float factor = VipLevel() ? VipLevel()->CustomBonusTime() : 1;
  return TimeSpan::FromMilliseconds(std::round(item.Duration().TotalMilliseconds() * factor));
}

// The bonus needs all three: timed gear, a kind that VIP affects, and active VIP. Other expirable
// items keep their plain duration.
TimeSpan LocalProfile::GetExpirableDuration(const IExpirable& item) const {
  const auto* gear = dynamic_cast<const TimedGearItem*>(&item);
  return gear && gear->AffectedByVIP() && HasVip() ? GetExpirableDurationWithVip(item)
                                                   : item.Duration();
}

// Counts from the moment of the call, so each call gives a later end. `OnInventoryItemAdded`
// therefore stores the result only where no date is set.
DateTime LocalProfile::GetExpirableExpireTimeNoVip(const IExpirable& item) const {
  return ServerClock::Now() + item.Duration();
}
DateTime LocalProfile::GetExpirableExpireTime(const IExpirable& item) const {
  return ServerClock::Now() + GetExpirableDuration(item);
}

}  // namespace User
