// Buying from a card. The purchase routine asks the questions and explains a failure, and the order
// books everything, so the card only shows the outcome.
#include "app/catalogue.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/cards/store_list_item.h"
#include "core/analytics/events/commerce/milestones.h"
#include "data/activity/activity.h"
#include "data/packs/change_factories.h"
#include "data/tokens/currency_tokens.h"
#include "engine/base/log.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/toasts/game_events_controller.h"
#include "ui/garage_audio.h"
#include "ui/screens/keys.h"

namespace {

// Compared with the bought pack's id once a card purchase has ended, to pick out the one pack that
// gets its own analytics event.
constexpr UniqueId kSmallestGemPack = "dd2e3300-58ec-549c-d9c2-c629a1de925c"_id;

// StartPurchase calls this through `ended` for paid and failed orders alike, so the offers are
// refreshed in both cases.
void ReportCardPurchaseEnded(const PackItem& pack) {
  using enum PackCategory;
  if (pack.Category() == Offers) App::RemoteOffersManager().RefreshOffers();
  if (pack.Category() == Subscription || pack.Category() == SubscriptionFreeTrial)
    App::SpecialRemoteOfferManager().RefreshOffers();
  if (pack.UniqueId() == kSmallestGemPack) Analytics::BuyGoldUserLogEvent();
}

// A discounted pack may have no active shred time of its own, so the pack it was made from counts
// as well. Neither matters while the shred shop is not running.
bool HasTankShredReward(const PackItemData& pack) {
  return App::Activity().TankShredShopRunning() &&
         (pack.TankShredHasActiveTime() ||
          (pack.OriginalPack() && pack.OriginalPack()->TankShredHasActiveTime()));
}

// Fills the popup with what the pack's claimables hold. `coefficient` scales coins and gems, but
// not the shred currency.
void ShowObtainedCurrency(PackItem& pack, float coefficient) {
  using enum PackCategory;
  const auto* cheaper = dynamic_cast<const PackDiscountItem*>(&pack);
  // A discounted pack is judged by the category of its original, because its own category may not
  // be one of those that are let through below.
  const PackCategory category = (cheaper ? *cheaper->OriginalPackItem() : pack).Category();
  // This comes before the category check, so a pack that trades currency gets the general rewards
  // display whatever its category is.
  if (TradesCurrency(*pack.Data())) return void(App::DeliverRewardsDisplay(pack));
  if (std::ranges::count(std::array{HardCurrency, SoftCurrency, Packages, Bundle}, category) == 0)
    return;

  const auto popup = ui::Get<ObtainItemPopupView>();
  ObtainItemData& obtained = popup->ObtainData;
  // The popup's data outlives one purchase, so entries of an earlier one would be shown again
  // without this.
  obtained.Clear();
  for (const auto& claimable : pack.Claimables()) {
    // There is no card for VIP days, so a toast announces them.
    if (const auto* vip = dynamic_cast<const VipItem*>(claimable.get())) {
      App::GameEventsController().PlainTextPrompt(
          LocalizationKey("prize.vipDays").GetLocalized(vip->Duration().Days()));
    }
    const auto* money = dynamic_cast<const CurrencyItem*>(claimable.get());
    if (!money) continue;
    if (HasTankShredReward(*pack.Data()))
      obtained.AddPositive<TankShredData>(ItemType::TankShredCurrency, money->TankShredCurrency());
    // Fractions are dropped: 25 coins with a coefficient of 1.5 make 37.5 and are shown as 37.
    obtained.AddPositive(ItemType::SoftCurrency, FloorToInt(coefficient * money->SoftCurrency()));
    obtained.AddPositive(ItemType::HardCurrency, FloorToInt(coefficient * money->HardCurrency()));
  }
  popup->FinishAdd();
}

}  // namespace

void StoreListItem::Buy() {
  StartPurchase(true);
  ui::Sounds().PlayDiamondsBuySpendButton();
}

void StoreListItem::ConfirmFree() { StartPurchase(false); }

// Both entry points end here and differ in the question asked: Buy passes true for Ask::FreeItem,
// ConfirmFree passes false for Ask::Subscriber. A card without an item does nothing.
void StoreListItem::StartPurchase(bool asksForFree) {
  if (!_item) return;
  Log::Info("StoreListItem BuyItemTask currency={}", EnumName(_item->StoreInfo().Currency()));
  // Keeps its own copy of `_item`, so the report is about the pack of this purchase even if the
  // card is given another one before the order ends.
  const auto ended = [this, pack = _item](const OrderPtr& order) {
    PurchaseResult.Raise(order);
    Log::Debug("StoreListItem InvokeEvents {} IsFaulted {}", EnumName(order->Currency()),
               order->IsFaulted());
    ReportCardPurchaseEnded(*pack);
  };
  App::Purchase(this, {.item = ReferencePack().Data()->CreatePackItem(),
                       .ask = asksForFree ? Ask::FreeItem : Ask::Subscriber,
                       .source = "StoreListItem",
                       .paid =
                           [this, ended, coefficient = discountCoefficient](const OrderPtr& order) {
                             ended(order);
                             ShowPurchaseSuccesfullAnimation(order, coefficient);
                             RefreshTankShredInfo();
                           },
                       .failed = ended});
}

void StoreListItem::ShowPurchaseSuccesfullAnimation(const OrderPtr& order, float coefficient) {
  // Stays true until the success mark is hidden again, which is when the callback below resets it
  // and tells `OnFinished`.
  IsPlayingPurchaseAnimation = true;
  // The popup needs a claimed order for a pack. The success mark below is played without that
  // condition.
  if (const auto pack = std::dynamic_pointer_cast<PackItem>(order->Buyable());
      pack && order->State() == OrderState::Claimed)
    ShowObtainedCurrency(*pack, coefficient);
  ShowSuccess(0, [this] {
    IsPlayingPurchaseAnimation = false;
    // The handler is called through a copy, so it may replace or clear `OnFinished` while it runs.
    if (const auto finished = OnFinished) finished();
  });
}

void StoreListItem::ForceShowPurchaseSuccesfullAnimation(bool isIap) { ShowSuccess(isIap ? 1 : 0); }

// Shows the mark after `delay` seconds and hides it one second later: a delay of 1 shows it at
// second 1 and hides it at second 2. `ended` may be empty.
void StoreListItem::ShowSuccess(float delay, std::function<void()> ended) {
  // Visibility is read when the timer fires, so a card that was hidden during the delay does not
  // switch its mark on.
  Invoke("ShowSuccess", delay,
         [this] { _purchaseSuccesfulObject->SetActive(ActiveInHierarchy()); });
  Invoke("HideSuccess", delay + 1, [this, ended] {
    _purchaseSuccesfulObject->SetActive(false);
    if (ended) ended();
  });
}
