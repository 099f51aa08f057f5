#include "garage/upgrades/part_upgrade_item_manager.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "engine/base/pending.h"
#include "profile/local_profile.h"

LIVES_WITH_APPLICATION(PartUpgradeItemManager);

UniqueId PartUpgradeItemManager::TypeGetId() const {
  const bool finishes = CurrentUsePartItemType == UsePartItemType::PartFinishUpgradeCard;
  for (const Def<TokenData>& token : App::TankTokenDatas()) {
    const auto shortens = token.As<PartReduceWaitTimeCard>();
    if (finishes ? token.As<PartFinishUpgradeCard>() != nullptr
                 : shortens && shortens->UsePartItemType() == CurrentUsePartItemType)
      return IdOf(token);
  }
  return {};
}

Def<PartUpgradeDiscountCard> PartUpgradeItemManager::DiscountCard() {
  for (const Def<TokenData>& token : App::TankTokenDatas()) {
    const auto card = token.As<PartUpgradeDiscountCard>();
    if (card && card->UsePartItemType() == UsePartItemType::PartUpgradeDiscount50Card) return card;
  }
  return nullptr;
}

Def<PartUpgradeDiscountCard> PartUpgradeItemManager::ChosenDiscountCard() const {
  if (CurrentUsePartItemType != UsePartItemType::PartUpgradeDiscount50Card) return nullptr;
  const Def<PartUpgradeDiscountCard> card = DiscountCard();
  return App::UserProfile().GetTokenDataAmount(IdOf(card)) > 0 ? card : nullptr;
}

void PartUpgradeItemManager::RemovePartItemForInventory(UniqueId id, int num) {
  if (!App::TankTokenDatas().Contains(id)) return;
  Pending("the part upgrades");  // `CheckCurrentAmount`, for the inventory's marks.
  App::UserProfile().SetTokenDataAmount(id, -num);
  RefreshPartItemAciton.Raise();
}

void PartUpgradeItemManager::UseItemArticleBlackTip(UniqueId partItemId) {
  Pending("the part upgrades");
}

void PartUpgradeItemManager::ClosePartItemPop() { Pending("the part upgrades"); }
