/*
 * Finds the cards that make part upgrades cheaper or faster, counts them, changes their number and
 * works out prices. `CurrentUsePartItemType` holds the chosen kind, and the matching card is
 * looked up in the token catalogue on each call, so no card is kept here. Adding or removing cards
 * raises `RefreshPartItemAciton` once the amount has changed.
 */
#include "garage/upgrades/part_upgrade_item_manager.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "data/store/discount.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/upgrades/use_part_item_popups.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"
#include "ui/texts/localized_texts_common.h"

LIVES_WITH_APPLICATION(PartUpgradeItemManager);

namespace {

UsePartItemType KindOf(const Def<TokenData>& token) {
  if (const auto card = token.As<PartUpgradeDiscountCard>()) return card->UsePartItemType();
  if (const auto card = token.As<PartFinishUpgradeCard>()) return card->UsePartItemType();
  if (const auto card = token.As<PartReduceWaitTimeCard>()) return card->UsePartItemType();
  return UsePartItemType::Null;
}

Def<TokenData> CardOf(UsePartItemType kind) {
  // Needed because `KindOf` gives `Null` for every token that is not such a card; the search would
  // return the first ordinary token.
  if (kind == UsePartItemType::Null) return nullptr;
  for (const Def<TokenData>& token : App::TankTokenDatas())
    if (KindOf(token) == kind) return token;
  return nullptr;
}

// Without a card the cost is unchanged, and with one it does not fall below 0.
int Discounted(const Def<PartUpgradeDiscountCard>& card, int cost) {
  return card ? std::max(SimpleDiscount(card->Discount()).Apply(cost), 0) : cost;
}

}  // namespace

UniqueId PartUpgradeItemManager::GetUsePartItemId() const {
  return IdOf(CardOf(CurrentUsePartItemType));
}

UniqueId PartUpgradeItemManager::TypeGetId() const {
  // With the discount card chosen the result is an empty id, so callers see only the ids of the
  // other kinds.
  const bool speedsUp = CurrentUsePartItemType != UsePartItemType::PartUpgradeDiscount50Card;
  return speedsUp ? GetUsePartItemId() : UniqueId();
}

Def<PartUpgradeDiscountCard> PartUpgradeItemManager::DiscountCard() {
  const Def<TokenData> card = CardOf(UsePartItemType::PartUpgradeDiscount50Card);
  return card ? card.As<PartUpgradeDiscountCard>() : nullptr;
}

Def<PartUpgradeDiscountCard> PartUpgradeItemManager::ChosenDiscountCard() const {
  if (CurrentUsePartItemType != UsePartItemType::PartUpgradeDiscount50Card) return nullptr;
  const Def<PartUpgradeDiscountCard> card = DiscountCard();
  // The amount is read on each call, so the price returns to full once the last card is gone, even
  // if the kind is still chosen.
  return App::UserProfile().GetTokenDataAmount(IdOf(card)) > 0 ? card : nullptr;
}

int PartUpgradeItemManager::CalculateDiscountPrice(int cost) const {
  return Discounted(ChosenDiscountCard(), cost);
}

// Unlike `CalculateDiscountPrice`, this ignores which kind is chosen: owning a discount card is
// enough to see the reduced price.
int PartUpgradeItemManager::ShowCalculateDiscountPriceForPartItem(int cost) const {
  const Def<PartUpgradeDiscountCard> card = DiscountCard();
  return GetPartItemNumber(IdOf(card)) > 0 ? Discounted(card, cost) : cost;
}

int PartUpgradeItemManager::GetMaxCount(UniqueId id) const {
  const Def<TokenData> card = App::TankTokenDatas().Get(id);
  // An unknown id or a limit of 0 or less means no limit.
  return card && card->Limit() > 0 ? card->Limit() : InventoryItem::kUnlimited;
}

int PartUpgradeItemManager::GetPartItemNumber(UniqueId id) const {
  if (!IsPartItem(id)) return 0;
  // Amounts over the limit are not reported: 7 held with a limit of 5 gives 5.
  return std::min(GetMaxCount(id), App::UserProfile().GetTokenDataAmount(id));
}

void PartUpgradeItemManager::CheckCurrentAmount(UniqueId cardId) {
  const int excess = App::UserProfile().GetTokenDataAmount(cardId) - GetMaxCount(cardId);
  // `SetTokenDataAmount` is given a change, not a total: with 7 held and a limit of 5 it gets -2.
  if (excess > 0) App::UserProfile().SetTokenDataAmount(cardId, -excess);
}

void PartUpgradeItemManager::RemovePartItemForInventory(UniqueId id, int num) {
  if (!App::TankTokenDatas().Contains(id)) return;
  // Trims first, so the removal counts from the number the player sees. With 7 held and a limit of
  // 5, using one leaves 4; otherwise 6 would remain and the display would still say 5.
  CheckCurrentAmount(id);
  App::UserProfile().SetTokenDataAmount(id, -num);
  RefreshPartItemAciton.Raise();
}

void PartUpgradeItemManager::AddPartItemForInventory(UniqueId id, int num) {
  const Def<TokenData> card = App::TankTokenDatas().Get(id);
  // Unknown ids and tokens that are no part cards are ignored without raising the event.
  if (!card || !IsPartItem(id)) return;
  App::UserProfile().Inventory().Add(card->GetItem(), num);
  RefreshPartItemAciton.Raise();
}

UsePartItemType PartUpgradeItemManager::GetHavePartItemTypeForId(UniqueId id) const {
  return App::UserProfile().GetTokenDataAmount(id) > 0 ? GetPartItemTypeForId(id)
                                                       : UsePartItemType::Null;
}

UsePartItemType PartUpgradeItemManager::GetPartItemTypeForId(UniqueId id) {
  const Def<TokenData> token = App::TankTokenDatas().Get(id);
  return token ? KindOf(token) : UsePartItemType::Null;
}

DateTime PartUpgradeItemManager::GetReduceTime(UsePartItemType type) {
  const Def<TokenData> token = CardOf(type);
  const auto card = token ? token.As<PartReduceWaitTimeCard>() : nullptr;
  // The result is a moment, not a duration: a 3-hour card at 10:00 server time gives 13:00. A kind
  // that does not reduce waiting gives the server time itself.
  return App::ServerTime() + TimeSpan::FromHours(card ? card->ReduceHours() : 0);
}

void PartUpgradeItemManager::UseItemArticleBlackTip(UniqueId partItemId) {
  const Def<TokenData> token = App::TankTokenDatas().Get(partItemId);
  std::string name = token ? token->Title() : std::string();
  if (const auto card = token ? token.As<PartReduceWaitTimeCard>() : nullptr)
    name += " " + Rewards::HoursText(card->ReduceHours());
  App::GameEventsController().PlainTextPrompt(
      App::CommonLocalizedTexts().UseSuccessTipKey.GetLocalized(name));
}

void PartUpgradeItemManager::ClosePartItemPop() {
  GameScreen::ScreenManager* screens = App::ScreenManager();
  if (!screens) return;
  // Looks up each popup without assuming that it exists, so this can be called whichever of them
  // is open.
  if (const auto popup = ui::Find<UsePartSpeedupItemPopup>()) screens->Close(popup);
  if (const auto popup = ui::Find<UsePartUpgradeItemPopup>()) screens->Close(popup);
}
