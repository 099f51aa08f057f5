#pragma once

#include "app/managers.h"
#include "data/tokens/token_kinds.h"
#include "engine/world/event.h"

// The cards that make a part's upgrade cheaper or faster, and the one that the player has chosen.
class PartUpgradeItemManager final : public Component {
 public:
  using UsePartItemType = ::UsePartItemType;

  void ResetCurrentUsePartItemType() { CurrentUsePartItemType = UsePartItemType::Null; }
  // The card that speeds a claim up; empty while none of those is chosen.
  UniqueId TypeGetId() const;
  // The definition of the card that makes an upgrade cheaper, if there is one.
  static Def<PartUpgradeDiscountCard> DiscountCard();
  // The same, but only while the player has chosen that card and holds one.
  Def<PartUpgradeDiscountCard> ChosenDiscountCard() const;

  void RemovePartItemForInventory(UniqueId id, int num);
  void UseItemArticleBlackTip(UniqueId partItemId);
  void ClosePartItemPop();

  // For the next purchase or claim.
  UsePartItemType CurrentUsePartItemType = UsePartItemType::Null;
  Event<> RefreshPartItemAciton;
};

namespace App {

inline ::PartUpgradeItemManager& PartUpgradeItemManager() {
  return Get<::PartUpgradeItemManager>();
}

}  // namespace App
