#pragma once

#include "app/managers.h"
#include "data/tokens/token_kinds.h"
#include "engine/world/event.h"

// The cards that make a part's upgrade cheaper or faster, and the one that the player has chosen.
class PartUpgradeItemManager final : public Component {
 public:
  using UsePartItemType = ::UsePartItemType;

  // The chosen card is used with the next purchase or claim.
  void SetCurrentUsePartItemType(UsePartItemType type) { CurrentUsePartItemType = type; }
  void ResetCurrentUsePartItemType() { CurrentUsePartItemType = UsePartItemType::Null; }
  // The id of the chosen card's definition; empty if none is chosen.
  UniqueId GetUsePartItemId() const;
  // The id of the chosen card's definition if the card speeds up an upgrade; otherwise empty.
  UniqueId TypeGetId() const;
  bool HasClaim() const { return !TypeGetId().IsEmpty(); }
  // The definition of the card that makes an upgrade cheaper, if there is one.
  static Def<PartUpgradeDiscountCard> DiscountCard();
  // Returns `DiscountCard`, but only if the player has chosen that card and owns one.
  Def<PartUpgradeDiscountCard> ChosenDiscountCard() const;

  // The price in coins after the discount of the chosen card, and of the discount card if the
  // player has one.
  int CalculateDiscountPrice(int cost) const;
  int ShowCalculateDiscountPriceForPartItem(int cost) const;

  // How many of a card the player may hold, and holds.
  int GetMaxCount(UniqueId id) const;
  int GetPartItemNumber(UniqueId id) const;
  // Takes the cards beyond the limit out of the inventory.
  void CheckCurrentAmount(UniqueId cardId);
  void RemovePartItemForInventory(UniqueId id, int num);
  void AddPartItemForInventory(UniqueId id, int num);

  // `Null` for an id that is no card; the first also for a card that the player does not hold.
  UsePartItemType GetHavePartItemTypeForId(UniqueId id) const;
  static UsePartItemType GetPartItemTypeForId(UniqueId id);
  static bool IsPartItem(UniqueId id) { return GetPartItemTypeForId(id) != UsePartItemType::Null; }
  // The current time plus the time that the card saves.
  static DateTime GetReduceTime(UsePartItemType type);

  // Tells the player that a card has been used.
  void UseItemArticleBlackTip(UniqueId partItemId);
  // Closes the popups in which cards are chosen.
  void ClosePartItemPop();

  UsePartItemType CurrentUsePartItemType = UsePartItemType::Null;
  Event<> RefreshPartItemAciton;
};

namespace App {

inline ::PartUpgradeItemManager& PartUpgradeItemManager() {
  return Get<::PartUpgradeItemManager>();
}

}  // namespace App
