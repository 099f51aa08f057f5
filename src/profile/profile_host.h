#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "core/definitions/def.h"
#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "metagame/records/fwd.h"
#include "platform/localization/localization_key.h"
#include "profile/inventory/inventory_tab.h"

class IDiscount;

// One line of the popup that shows what the player has got.
struct ObtainedItem {
  enum class Kind { SoftCurrency, HardCurrency, VipPoints, Custom, Ammo, UnlimitedEnergy };

  bool operator==(const ObtainedItem&) const = default;

  Kind kind;
  int amount = 1;
  AnyDef data = Def<AmmoData>();  // None for the first three kinds.
};

// The tokens whose gain puts a mark on the inventory.
enum class NewItemMark {
  IntegralStoreCurrency,
  CommanderSoyalaFragment,
  CommanderAaronFragment,
  CommanderAleahFragment,
  CommanderCommonFragment,
  CommanderMedal,
  PartUpgradeItem,
  PartUpgradeFinsihItem,
  PartReduceWaitTime3h,
};

// The calls that the profile makes into higher layers. The application replaces this service; the
// defaults behave like a game without a server and menus.
class ProfileHost {
 public:
  using CommanderRole = HandlerResponses::Metagame::CommanderRoleResult;

  struct ChatLimits {
    int64_t minKills = 0, minBattles = 0;
  };

  virtual ~ProfileHost() = default;

  static ProfileHost& Current();

  // The server.
  virtual void GetInventory() {}
  virtual void UpdatePlayerClan() {}
  // Step 4 of the tutorial's category `TutorialChestRewars`.
  virtual void RecordTutorialChestOpened() {}
  virtual ChatLimits ChatHostInfo() const { return {}; }

  // The menus.
  virtual bool HasScreenManager() const { return false; }
  virtual bool LevelSelectionOnTop() const { return false; }
  virtual void ShowDisboardVipAmmoTip(int slot) {}
  // Has the inventory window rebuild its lists when it next refreshes.
  virtual void MarkInventoryStale() {}
  // Called when an item has expired. Rebuilds the lists of customs and the decorate window's list.
  virtual void RefreshDecorateLists() {}
  // The list of coupons, and the window of expiring VIP rewards.
  virtual void RefreshCouponWindows() {}

  // The store window's text for a discount.
  virtual LocalizationKey StoreOffKey() const { return {}; }

  // Rewards. With `leaveStore`, closing the popup goes back on the store window.
  virtual void ShowObtainedItems(std::vector<ObtainedItem> items, bool leaveStore) {}
  // Shows them once the player collects the bonus in the popup of the first purchase.
  virtual void ShowWhenFirstIapBonusCollected(std::vector<ObtainedItem> items) {}
  virtual void ShowRewardsChestsOpening(std::span<const HandlerResponses::ChestRewards> rewards,
                                        bool closeScreen) {}
  // Shows and grants the attachment, without chests or an analytics reason. The screen stays open.
  virtual void ClaimEmailAnnexRewards(const HandlerResponses::Email::LocalAnnex& annex) {}
  // A reward has brought this much more energy than there is room for. The server keeps it.
  virtual void EnergyLeft(int amount) {}
  // The ammunition that the video for ammunition offers now.
  virtual UniqueId AdsAmmoId() const { return {}; }

  // The inventory's marks.
  virtual void MarkNewItem(NewItemMark mark, int amount, UniqueId itemId) {}
  // Whether the player has seen that this piece will soon expire.
  virtual bool TryGetExpiredValue(InventoryTab tab, UniqueId id) const { return false; }
  virtual void AddExpired(InventoryTab tab, const std::vector<UniqueId>& ids) {}
  virtual bool InventoryScreenOnTop() const { return false; }
  virtual void AddExpireInfo(UniqueId id) {}

  // Commanders. The role is null for one that the player does not own.
  virtual CommanderRole* GetRoleResult(UniqueId commanderId) { return nullptr; }
  virtual void RolesAdd(const CommanderRole& role) {}
  // A role that `GetRoleResult` has given was changed.
  virtual void RoleChanged() {}
  virtual std::vector<UniqueId> GetCurTankEquipCommanderIds(UniqueId tankId) const { return {}; }
  virtual void ShowCommanderDetails(const Def<CommanderData>& commander,
                                    const CommanderRole& role) {}

  // Offers, missions and events.
  virtual std::shared_ptr<const IDiscount> SpecialOfferDiscount(const IBuyable& buyable) const {
    return nullptr;
  }
  // Counts for the piggy bank and the clan's missions.
  virtual void PartUpgraded() {}
  // Counts for the clan's missions.
  virtual void CommanderUpgraded() {}
  // Takes expired things off in the player's bounty war; tells whether there were any.
  virtual bool CheckBountyWarExpiringItems() { return false; }
};
