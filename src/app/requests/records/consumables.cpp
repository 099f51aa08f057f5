#include "app/requests/records/consumables.h"

#include "core/server_clock.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "profile/records/gear_kinds.h"

namespace HandlerResponses {
namespace {

template <class T>
Def<T> CopyFor(UserInventoryItem& entry, const DefinitionList<T>& definitions) {
  const Def<T> data = definitions.Get(entry.itemId);
  // Leaves before the entry is touched, so a caller can try one list of definitions after another
  // with the same entry.
  if (!data) return nullptr;
  // The duration is written back into the caller's entry. A definition of 90 minutes gives 1, and
  // the copy below then runs for one hour and not for 90 minutes.
  if (entry.durationHours == 0) entry.durationHours = TruncateToInt(data->Duration().TotalHours());
  // The duration is set on a private copy, since the definition in the list is shared by all its
  // items.
  const Def<T> copy = PrivateCopyOf(data);
  copy->SetDuration(TimeSpan::FromHours(entry.durationHours));
  return copy;
}

void Renew(TimedGearItem& item, const TimedGearItem& consumed, const User::LocalProfile& profile) {
  // Both ends count from the server's present time, one with VIP and one without. Durations of 48
  // and 24 hours, begun on Monday at noon, end on Wednesday and on Tuesday at noon.
  item.SetExpireTime(ServerClock::Now() + profile.GetExpirableDuration(consumed));
  item.SetExpireTimeNoVip(ServerClock::Now() + profile.GetExpirableDurationNoVip(consumed));
  item.SetBoughtTime(consumed.BoughtTime());
  item.SetRequiredTier(consumed.RequiredTier());
}

template <class Item>
std::shared_ptr<Item> Held(const User::Inventory& inventory, UniqueId definitionId,
                           UniqueId pieceId) {
  for (const auto& item : inventory.Items<Item>()) {
    if (item->UniqueId() == definitionId && item->Id() == pieceId) return item;
  }
  return nullptr;
}

template <class Kind, class Item = Kind::Item>
void TakeOverActive(const Kind& kind, const UserProfile& record, const TimedGearItem* consumed,
                    User::LocalProfile& profile) {
  const auto& owned = record.*kind.owned;
  const auto active = std::ranges::find(owned, record.*kind.activeId, &UserCustom::id);
  // When the record names no active piece that is owned and known, this kind is left as it is.
  if (active == owned.end() || !kind.DataOf(*active)) return;

  User::Inventory& inventory = profile.Inventory();
  const UniqueId definitionId = (*active).*kind.definitionId;
  // A pack leaves an item without an id, which stands in until the piece is put to use.
  inventory.TryRemove(Held<Item>(inventory, definitionId, UniqueId()), 1);

  const std::shared_ptr<Item> held = Held<Item>(inventory, definitionId, active->id);
  // An item that is already held is updated in place, so others who point to it see the change.
  const std::shared_ptr<Item> item = held ? held : kind.CreateItem(*active);
  Describe(*item, *active);
  const bool renewed = consumed && consumed->UniqueId() == definitionId;
  // Comes after Describe, so that the dates and the tier of the consumed item are the ones that
  // remain.
  if (renewed) Renew(*item, *consumed, profile);
  // A piece bought since the login may stand on the definition that all players share.
  if (renewed && item->Data() != kind.DataOf(*active))
    item->Data()->SetDuration(consumed->Duration());
  // A held item that was not renewed is already in the inventory and up to date through Describe.
  // A new or renewed one has to be put in.
  if (renewed || !held) inventory.AddOrReplace(item);
}

}  // namespace

Def<TankCustomsData> GetInventoryCustomData(UserInventoryItem& entry) {
  if (const auto pattern = CopyFor(entry, kPatterns.Definitions())) return pattern;
  return CopyFor(entry, kDecals.Definitions());
}

Def<DronePowerUpData> GetInventoryDroneData(UserInventoryItem& entry) {
  return CopyFor(entry, kDrones.Definitions());
}

Def<TankTrailData> GetInventoryTrailData(UserInventoryItem& entry) {
  return CopyFor(entry, kTrails.Definitions());
}

// The entry is taken by value, so a duration that CopyFor fills in does not reach the caller's
// entry.
std::shared_ptr<TimedGearItem> CreateGearItem(UserInventoryItem entry) {
  if (const auto drone = GetInventoryDroneData(entry)) return drone->CreateItem();
  if (const auto trail = GetInventoryTrailData(entry)) return trail->CreateItem();
  const Def<TankCustomsData> custom = GetInventoryCustomData(entry);
  if (!custom) return nullptr;
  const auto item = custom->CreateItem();
  item->SetRequiredTier(entry.requiredTier);
  return item;
}

void ApplyConsumption(const UserProfile& record, const TimedGearItem* consumed,
                      User::LocalProfile& profile) {
  // A record without this date leaves the profile's former one standing.
  if (record.freeEnergyEndingDate) profile.SetFreeEnergyEndingDate(*record.freeEnergyEndingDate);
  ForEachGearKind([&](const auto& kind) { TakeOverActive(kind, record, consumed, profile); });
}

}  // namespace HandlerResponses
