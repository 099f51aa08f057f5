#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "data/chests/chest_data.h"
#include "engine/world/event.h"
#include "metagame/records/fwd.h"

// `UserChestSlots::UserChestSlot`: a chest that waits, unlocks or is ready. It keeps no timer, and
// answers for the server's present time.
class HeldChest {
 public:
  using Date = std::optional<DateTime>;

  HeldChest(UniqueId itemId, Date openTime, Date deliverTime, Date deliverTimeNoVip,
            ::ChestType type);
  // Raises a format error for a rarity that is no type of chest.
  explicit HeldChest(const HandlerResponses::UserChestSlot& record);

  UniqueId ItemId() const { return _itemId; }
  ::ChestType ChestType() const { return _chestType; }
  // When the unlock was started.
  Date OpenTime() const { return _openTime; }
  // The definition's duration; zero for an unknown chest.
  TimeSpan DeliveryTime() const { return _deliveryTime; }
  void SetDeliveryTime(TimeSpan duration) { _deliveryTime = duration; }
  // The duration that the server has fixed, or zero.
  TimeSpan GetDeliveryTime() const;

  // For a chest that waits, the first is the time when it would be ready if it were started now,
  // and the second is the present time.
  DateTime DeliverTime() const;
  DateTime DeliverTimeNoVip() const;
  TimeSpan RemainingTime() const;
  float TimeLeftPercentage() const;
  // Also true for a chest that waits.
  bool Delivering() const;
  bool Claimable() const;
  void ReduceDeliverTime(int seconds);

 private:
  UniqueId _itemId;
  Date _openTime, _deliverTime, _deliverTimeNoVip;
  ::ChestType _chestType;
  TimeSpan _deliveryTime;
};

// A chest just won, until it has been shown dropping into its slot.
struct ChestPrize {
  const Def<ChestData>& Chest() const { return _data; }
  int Slot() const { return _slot; }
  bool Succeeded() const { return _slot >= 0; }

  Def<ChestData> _data;
  int _slot = -1;
};

// The player's row of chests; the last usable slot is for VIPs. An index is -1 where there is none.
class UserChestSlots {
 public:
  using UserChestSlot = HeldChest;
  using ChestPrize = ::ChestPrize;
  using Slot = std::shared_ptr<HeldChest>;  // Null when empty.

  void InitializeChestSlots(
      const std::vector<std::optional<HandlerResponses::UserChestSlot>>& records);
  void UpdateChestSlot(int slot, Slot chest);
  const Slot& operator[](int slot) const { return _slots.at(slot); }

  int Count() const { return static_cast<int>(_slots.size()); }
  int CountOccupied() const;
  bool AllSlotsEmpty() const { return _initialized && CountOccupied() == 0; }
  bool HasEmptySlot() const;
  int GetEmpty() const;

  // Only picks the slot: the chest arrives with the server's next list.
  ChestPrize AddPrize(Def<ChestData> chest);
  const std::optional<ChestPrize>& Prize() const { return _prize; }
  void ClearPrize() { _prize.reset(); }

  // The first chest that was started, ready or not.
  int GetDeliveringChestIndex() const;
  Slot GetDeliveringChest() const;
  bool IsAnyChestDelivering() const { return GetDeliveringChestIndex() >= 0; }
  bool IsAnyChestDeliverInProgress() const;
  void ReduceDeliveryTimeOfChest(int seconds);

  // The chest to point the player to: a ready one, else one that unlocks, else any; the best type
  // first.
  int GetIndexByHighestPriority() const { return PointTo(std::nullopt); }
  int GetChestIndexByType(ChestType type) const { return PointTo(type); }

  Event<> EventChestsUpdated;

 private:
  int PointTo(std::optional<ChestType> type) const;

  std::vector<Slot> _slots;
  std::optional<ChestPrize> _prize;
  bool _initialized = false;
};
