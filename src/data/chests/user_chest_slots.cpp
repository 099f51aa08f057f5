/*
 * Keeps the player's row of chests and works out the state of each from stored times and the
 * server clock. A list from the server fills the row, single slots can be replaced, and both raise
 * `EventChestsUpdated`. Waiting, unlocking and ready are not stored: they follow from the open
 * time and a comparison with the present, so a chest becomes ready without a call or an event. A
 * prize is kept apart from the row and does not fill a slot.
 */
#include "data/chests/user_chest_slots.h"

#include "core/random/random_picks.h"
#include "core/server_clock.h"
#include "data/definition_host.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/base/enum_names.h"
#include "metagame/records/user/owned.h"

namespace {

ChestType TypeNamed(const std::string& rarity) {
  if (const auto type = ParseEnum<ChestType>(rarity)) return *type;
  throw FormatError(fmt::format("\"{}\" is no type of chest", rarity));
}

// `HasEmptySlot` needs more free slots than this, and `GetEmpty` stops this many before the end,
// so both must use the same number.
int SlotsKeptForVip() { return DefinitionHost::Current().HasVip() ? 0 : 1; }

// `Delivering` is also true for a chest that waits, so the open time has to be tested too.
bool IsUnlocking(const HeldChest& chest) { return chest.OpenTime() && chest.Delivering(); }

}  // namespace

HeldChest::HeldChest(UniqueId itemId, Date openTime, Date deliverTime, Date deliverTimeNoVip,
                     ::ChestType type)
    : _itemId(itemId),
      _openTime(openTime),
      _deliverTime(deliverTime),
      _deliverTimeNoVip(deliverTimeNoVip),
      _chestType(type) {
  if (const Def<ChestData> chest = Catalogue::Current().chests.Get(itemId))
    _deliveryTime = chest->BaseStoreInfo().DeliveryTime();
}

HeldChest::HeldChest(const HandlerResponses::UserChestSlot& record)
    : HeldChest(record.itemId, record.timeOpened, record.deliverTime, record.deliverTimeNoVip,
                TypeNamed(record.rarity)) {}

TimeSpan HeldChest::GetDeliveryTime() const {
  return _deliverTime && _openTime ? *_deliverTime - *_openTime : TimeSpan::Zero();
}

DateTime HeldChest::DeliverTime() const {
  // The server's end wins over start plus duration. For a waiting chest the end moves along with
  // the clock, so a three-hour chest keeps three hours remaining.
  return _openTime ? _deliverTime.value_or(*_openTime + _deliveryTime)
                   : ServerClock::Now() + _deliveryTime;
}

DateTime HeldChest::DeliverTimeNoVip() const {
  return _openTime ? _deliverTimeNoVip.value_or(*_openTime + _deliveryTime) : ServerClock::Now();
}

TimeSpan HeldChest::RemainingTime() const {
  return std::max(DeliverTime() - ServerClock::Now(), TimeSpan::Zero());
}

float HeldChest::TimeLeftPercentage() const {
  if (!_openTime) return 1;
  // The test for zero also guards the division below. With 900 of 3600 seconds left the result is
  // 0.25.
  if (Claimable() || _deliveryTime == TimeSpan::Zero()) return 0;
  return static_cast<float>(RemainingTime().TotalSeconds()) /
         static_cast<float>(_deliveryTime.TotalSeconds());
}

bool HeldChest::Delivering() const { return DeliverTime() > ServerClock::Now(); }
bool HeldChest::Claimable() const { return _openTime && DeliverTime() < ServerClock::Now(); }

void HeldChest::ReduceDeliverTime(int seconds) {
  // Both ends move by the same amount, which keeps the gap between them; an end that was not given
  // stays empty.
  for (Date* end : {&_deliverTime, &_deliverTimeNoVip}) {
    if (*end) **end -= TimeSpan::FromSeconds(seconds);
  }
}

void UserChestSlots::InitializeChestSlots(
    const std::vector<std::optional<HandlerResponses::UserChestSlot>>& records) {
  _slots.clear();
  _initialized = true;
  // Empty records become null slots, so indices match the server's list. The event comes last,
  // when the row is complete.
  for (const auto& record : records)
    _slots.push_back(record ? std::make_shared<HeldChest>(*record) : nullptr);
  EventChestsUpdated.Raise();
}

void UserChestSlots::UpdateChestSlot(int slot, Slot chest) {
  // An index outside the row throws here, before the event is raised.
  _slots.at(slot) = std::move(chest);
  EventChestsUpdated.Raise();
}

int UserChestSlots::CountOccupied() const {
  return Count() - static_cast<int>(std::ranges::count(_slots, Slot()));
}

bool UserChestSlots::HasEmptySlot() const { return Count() - CountOccupied() > SlotsKeptForVip(); }

int UserChestSlots::GetEmpty() const {
  // With four slots and no VIP, only 0 to 2 are tried. The bound by `Count()` covers a row shorter
  // than the tunables say.
  const int usable = Catalogue::Current().userProfileData->ChestSlots() - SlotsKeptForVip();
  for (int slot = 0; slot < std::min(usable, Count()); ++slot) {
    if (!_slots[slot]) return slot;
  }
  return -1;
}

ChestPrize UserChestSlots::AddPrize(Def<ChestData> chest) {
  // Replaces an earlier prize. Without a free slot the index is -1, and `Succeeded` is false.
  return _prize.emplace(ChestPrize{std::move(chest), GetEmpty()});
}

int UserChestSlots::GetDeliveringChestIndex() const {
  for (int slot = 0; slot < Count(); ++slot) {
    if (_slots[slot] && _slots[slot]->OpenTime()) return slot;
  }
  return -1;
}

UserChestSlots::Slot UserChestSlots::GetDeliveringChest() const {
  const int slot = GetDeliveringChestIndex();
  return slot < 0 ? nullptr : _slots[slot];
}

// Unlike `IsAnyChestDelivering`, this leaves out a started chest that is already ready.
bool UserChestSlots::IsAnyChestDeliverInProgress() const {
  return std::ranges::any_of(_slots,
                             [](const Slot& chest) { return chest && IsUnlocking(*chest); });
}

void UserChestSlots::ReduceDeliveryTimeOfChest(int seconds) {
  if (const Slot chest = GetDeliveringChest()) chest->ReduceDeliverTime(seconds);
}

int UserChestSlots::PointTo(std::optional<ChestType> type) const {
  // The slots of the best type among the chests that count.
  const auto best = [&](auto counts) {
    // One pass keeps the best type so far: a better one clears the list, an equal one joins it.
    // Rare, Diamond, Common, Diamond leaves slots 1 and 3.
    std::vector<int> found;
    for (int slot = 0; slot < Count(); ++slot) {
      const Slot& chest = _slots[slot];
      if (!chest || (type && chest->ChestType() != *type) || !std::invoke(counts, *chest)) continue;
      if (!found.empty() && chest->ChestType() > _slots[found.front()]->ChestType()) found.clear();
      if (found.empty() || chest->ChestType() == _slots[found.front()]->ChestType())
        found.push_back(slot);
    }
    return found;
  };
  std::vector<int> found = best(&HeldChest::Claimable);
  if (found.empty()) {
    // Among unlocking chests the first slot is taken; ties among ready or waiting ones are drawn
    // at random, so repeated calls can differ.
    if (const auto unlocking = best(IsUnlocking); !unlocking.empty()) return unlocking.front();
    found = best([](const HeldChest&) { return true; });
  }
  if (found.size() > 1) return RandomElementUsing(found, Random::Shared());
  return found.empty() ? -1 : found.front();
}
