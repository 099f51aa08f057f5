// One card of the inventory, for everything that the player can own: cards, ammunition, tokens,
// currencies, and timed items, which the server stores one by one.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "data/customs/timed_gear.h"
#include "garage/inventory/inventory_notification.h"
#include "garage/rewards/items/reward_item_data.h"
#include "metagame/records/user/inventory_item.h"
#include "profile/inventory/inventory_tab.h"

class TokenItem;

struct HeldItem {
  using Type = HandlerResponses::ConsumableType;
  using Entry = HandlerResponses::UserInventoryItem;

  static HeldItem Of(const Entry& entry, int amount = 1);
  // The amount is what the player holds now.
  static HeldItem Of(const Def<TokenData>& token);

  // Whether the server stores this item by itself. Of all other items it only stores the number.
  bool IsEntry() const { return !entry.id.IsEmpty(); }
  bool IsActivityItem() const { return entry.IsActivityItem(); }
  // The timed gear with the duration that this piece has; empty for anything else.
  Def<TimedGearData> Gear() const;
  // For its title, picture and rarity (see reward_looks.h).
  RewardItemData AsReward() const;
  std::string Title() const;
  // How long it lasts once it is used; 0 if it does not run out. Only a pass has parts of an hour.
  double Hours() const;

  Type type = Type::None;          // `None` for power-up cards and ammunition.
  Entry entry;                     // The first one of a group of equal ones.
  Def<IdentifiedDefinition> data;  // Empty for a currency.
  int amount = 0;
};

namespace Held {

// What belongs on this tab, in the order in which it is shown. `VipCoupons` and `Customizations`
// have no such items.
std::vector<HeldItem> On(InventoryTab tab);

// Combines items with the same definition and duration into one, with their number. With `byDate`,
// items that end on different days stay separate.
std::vector<HeldItem> Grouped(const std::vector<HeldItem::Entry>& entries, bool byDate = false);

// Removes timed items that have run out from the inventory, and remembers them for the popup that
// tells the player.
void MoveExpired();

// Where the item's mark for "new" is kept; none for a kind that is never marked.
std::optional<InventoryMark> MarkOf(const HeldItem& item);

}  // namespace Held
