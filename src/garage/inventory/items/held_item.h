// One card's worth of what the player holds, whatever its kind: cards, ammunition, tokens,
// currencies, and the single timed things that the server keeps.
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

  // Whether the server keeps it singly; else the inventory only counts it.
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

// Equal ones, with the number of them: those of one definition and duration. With `byDate`, those
// that end on different days are not equal.
std::vector<HeldItem> Grouped(const std::vector<HeldItem::Entry>& entries, bool byDate = false);

// Takes the timed things that have run out from the inventory, and notes them for the popup that
// tells the player.
void MoveExpired();

// Where the item's mark for "new" is kept; none for a kind that is never marked.
std::optional<InventoryMark> MarkOf(const HeldItem& item);

}  // namespace Held
