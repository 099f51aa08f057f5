#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/managers.h"
#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "engine/base/ordered_map.h"
#include "metagame/records/fwd.h"
#include "profile/fwd.h"
#include "profile/inventory/inventory_tab.h"

namespace HandlerResponses {
enum class ClanItemType;
}

// Where something is marked as new.
struct InventoryMark {
  InventoryTab tab;
  UniqueId id;
};

// Remembers on the device what the player has not looked at yet, for the red dots of the inventory,
// the customs and the store.
class InventoryNotification final : public Component {
 public:
  // Marks whatever is added to this profile's inventory from now on.
  void Watch(User::LocalProfile& profile);

  // The mark of a thing that the server keeps singly; none for a kind that is never marked.
  static std::optional<InventoryMark> MarkOf(const HandlerResponses::UserInventoryItem& item);

  // The marks of new items. Without an id, the operation concerns the whole tab.
  void Add(InventoryTab tab, UniqueId id);
  bool TryGetValue(InventoryTab tab, UniqueId id) const;
  bool TryGetValue(InventoryTab tab) const;
  void Remove(InventoryTab tab, UniqueId id);
  void Remove(InventoryTab tab);
  void RemoveAll();
  // True when any tab but `Customizations` has a mark.
  bool ExistData() const;

  // Each marks a currency or card as new, whatever the amount.
  void IntegralStoreCurrencyNewAdded(int amount);
  void TankShredCurrencyNewAdded(int amount);
  void CurrencyPointNewAdded(int amount);
  void CommanderSoyalaFragmentNewAdded(int amount);
  void CommanderAaronFragmentNewAdded(int amount);
  void CommanderAleahFragmentNewAdded(int amount);
  void CommanderCommonFragmentNewAdded(int amount);
  void CommanderMedalNewAdded(int amount);
  void PartUpgradeItemNewAdded(int amount);
  void PartUpgradeFinsihItemNewAdded(int amount);
  void PartReduceWaitTime3hNewAdded(int amount, UniqueId cardId);
  // Marks the coupons that are active.
  void VipCoupons_Add();

  // The items whose expiry the player has been told about.
  void AddExpired(InventoryTab tab, const std::vector<UniqueId>& ids);
  bool TryGetExpiredValue(InventoryTab tab, UniqueId id) const;
  // The same for all items of an activity. These are forgotten when the program ends.
  void AddExpireInfo(UniqueId activityId);
  bool isLookOverExipredItem(UniqueId activityId) const;

  // The customs that the player has seen. `kind` is "Pattern", "Decol", "Drone", "Trail" or
  // "ClanCard".
  void AddGameNewDecorate(std::string_view kind, UniqueId id);
  bool TryGetGameNewDecorateValue(std::string_view kind, UniqueId id) const;
  // Each is true when the definition is flagged as new and the player has not seen it.
  bool CheckGameNewPattern(const TankCustomsData& pattern) const;
  bool CheckGameNewDecal(const TankCustomsData& decal) const;
  bool CheckGameNewDrone(const DronePowerUpData& drone) const;
  bool CheckGameNewTrail(const TankTrailData& trail) const;
  // Each is true when that holds for any custom that the decorate page lists.
  bool HasGameNewPattern() const;
  bool HasGameNewDecol() const;
  bool HasGameNewDrone() const;
  bool HasGameNewTrail() const;
  bool HasGameNewClanCard(std::optional<HandlerResponses::ClanItemType> type = {}) const;
  bool IsAnyNewDecora() const;

  // A flag for each player and id, which tells that a tank or a store entry has been seen.
  void SaveUidValue(UniqueId id);
  bool TryGetUidValue(UniqueId id) const;
  // "1" when the flag is set, otherwise "-1".
  std::string TryGetUidStrValue(UniqueId id) const { return TryGetUidValue(id) ? "1" : "-1"; }

 private:
  void Inventory_Added(const std::shared_ptr<InventoryItem>& item);
  void ConsumableInventory_Added(const HandlerResponses::UserInventoryItem& item);
  void ConsumableInventory_Removed(const HandlerResponses::UserInventoryItem& item);
  void MarkCurrency(std::string_view name);

  // The list under a key of the settings, which is read when it is first needed.
  std::vector<UniqueId>& List(const std::string& key) const;
  void Store(const std::string& key) const;

  mutable OrderedMap<std::string, std::vector<UniqueId>> _lists;
  std::vector<UniqueId> _seenActivities;
};

namespace App {

inline ::InventoryNotification& InventoryNotification() { return Get<::InventoryNotification>(); }

}  // namespace App
