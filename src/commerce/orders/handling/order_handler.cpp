/*
 * Answers the store's events through the life of an order. An added real-money order is announced
 * to the server and puts up the progress indicator; later state changes send the purchase requests
 * and the claim, and the finished order takes the indicator down, sends the payment analytics and
 * refreshes offers. Restoring purchases shares that indicator. Its outcome, like that of a refused
 * purchase, waits in a flag until the server sync is done, when TellOfOutcome shows it.
 */
#include "commerce/orders/handling/order_handler.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/overlays.h"
#include "app/overlays/app_overlays.h"
#include "app/overlays/processing.h"
#include "app/root/app_root.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/offer_purchase.h"
#include "commerce/offers/personal/first_purchase_claim.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/orders/handling/purchase_requests.h"
#include "commerce/orders/purchase.h"
#include "commerce/purchase_analytics.h"
#include "commerce/store/purchase_state.h"
#include "core/analytics/events/commerce/milestones.h"
#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/user_properties.h"
#include "data/activity/activity.h"
#include "data/activity/starter_deal.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/remote_offer_data.h"
#include "data/store/iap_id.h"
#include "data/tokens/commander_item.h"
#include "data/tokens/commander_modifier.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "ui/texts/localized_texts_common.h"

LIVES_WITH_APPLICATION(OrderHandler);

namespace {

// StoreOrderCompleted compares the id of the goods with this one to send an additional event.
constexpr UniqueId kPreferentialHardPack = "f1720aad-3acb-d44a-8848-64eca494635d"_id;

const ProccessingLocalizationKeys& ProgressTexts() {
  return App::CommonLocalizedTexts().ProccessingKeys;
}

void ShowProgress() {
  AppRoot::Get().Overlays().processing->Show(ProgressTexts().processing.GetLocalized());
}

// Does nothing when the indicator is not up, so callers need not know whether ShowProgress ran
// before.
void EndProgress(const LocalizationKey& text, float seconds = 1) {
  Processing& indicator = *AppRoot::Get().Overlays().processing;
  if (indicator.ActiveSelf()) indicator.Hide(text.GetLocalized(), seconds);
}

void ExplainFailedPayment(const StoreOrder& order) {
  const OrderError error = ErrorOf(order);
  // Tested before the cancellation, so this error keeps its own text, and its two seconds, even on
  // a cancelled order.
  if (error == OrderError::CurrencyNotAvailable) return EndProgress(ProgressTexts().iapFailed, 2);
  // A reconnect has cancelled the order, but its payment may still succeed.
  if (order.IsCancelled()) return EndProgress(ProgressTexts().processing, 0);
  EndProgress(error == OrderError::Canceled ? ProgressTexts().canceled : ProgressTexts().error);
}

// Makes two independent notes: that the player has become a paying one, and when the first
// recharge pack was bought. A subscription never sets the first, but it doesn't stop the check for
// the second.
void NoteFirstPayment(const StoreOrder& order, bool subscription) {
  User::LocalProfile& profile = App::UserProfile();
  // An order that has no claimed time is dated with the current server time.
  const DateTime time = order.ClaimedTime().value_or(App::ServerTime());
  if (!profile.Paying() && subscription) {
    Log::Debug("Ignore Subscriber for paying");
  } else if (!profile.Paying()) {
    profile.SetFirstOrderTime(time);
    profile.SetFirstPayTime(time);
    profile.SetPaying(true);
    Analytics::SendTotalFirstPayTimeThinkingLogEvent();
    profile.BecamePayingUser();
  }
  if (!profile.FirstPackRechargeTime().IsSet() &&
      Analytics::GoodsOf(order).id == IdOf(App::Activity().newFirstRechargeBonus.buyPack)) {
    profile.SetFirstPackRechargeTime(User::StarterDealPaidAt(profile.firstPackRecharge(), time));
    Log::Debug("<color#ff0000>购买新人礼包完成</color>");
    App::FirstPayRewardsChanged().Raise();
  }
}

void FinishRealMoneyOrder(const StoreOrder& order) {
  // A cancelled order belongs to the old profile. The connect refreshes the offers by itself.
  if (!order.IsCancelled()) App::SpecialRemoteOfferManager().RefreshRechargeRebateOffers();
  // Goods without a product get a default one, so the events below are sent in either case.
  const Analytics::Product product =
      Analytics::GoodsOf(order).product.value_or(Analytics::Product());
  // The first-payment mark must be read here, because NoteFirstPayment sets Paying further down.
  // Built after that call, the record would show a player's first payment as a repeated one.
  // Subscriptions are not marked as first payments either.
  const Analytics::Recharge payment{
      .orderId = product.id,
      .payAmount = static_cast<float>(product.expectedPriceDollars),
      .payReason = product.id,
      .isFirstPay = !App::UserProfile().Paying() && !product.isSubscription};
  // A failed payment ends here, so it can't mark the player as paying or show the offer as paid.
  if (order.IsFaulted()) {
    ExplainFailedPayment(order);
    return Analytics::SendRechargeFailThinkingLogEvent(payment);
  }
  // The prize says what was bought, and "done" would lie over it.
  if (ObtainItemPopupView::IsOnScreen())
    AppRoot::Get().Overlays().processing->Hide();
  else
    EndProgress(ProgressTexts().done);
  Analytics::SendTotalLastPayTimeThinkingLogEvent();
  Analytics::SendRechargeSuccessThinkingLogEvent(payment);
  Analytics::NewSendRechargeSuccessThinkingLogEvent(payment);
  NoteFirstPayment(order, product.isSubscription);
  if (const auto* offer = dynamic_cast<const RemoteOfferItem*>(order.Buyable().get()))
    App::ShowPaidOffer(*offer->Data());
  App::RemoteOffersManager().RefreshOffers();
  if (product.isSubscription) App::GetMetagameHandlerClient().GetIsNotSubscriptionOrder();
}

// Handles success and failure alike. Success shows the claim text for free goods and the purchase
// text for goods with a hard price or a product id; goods with neither finish without a prompt.
void FinishPointsStoreOrder(const StoreOrder& order) {
  const BuyableInfo price = order.Buyable()->StoreInfo();
  const int hardPrice = price.HardCurrency().Value();
  const LocalizedTextsCommon& texts = App::CommonLocalizedTexts();
  if (order.IsFaulted()) {
    // The shortage is shown just for goods with a hard price. Other failures pass through here
    // without a message.
    if (hardPrice >= 1 && ErrorOf(order) == OrderError::NotEnoughCurrency) App::ShowShortage(order);
  } else if (price.FreeIap() == true) {
    App::GameEventsController().PlainTextPrompt(texts.ClaimSuccessTipKey.GetLocalized());
  } else if (hardPrice > 0 || price.IapId()) {
    App::GameEventsController().PlainTextPrompt(texts.BuySuccessTipKey.GetLocalized());
  }
}

}  // namespace

void OrderHandler::OnCreated() {
  Store& store = App::Store();
  store.OrderAdded.Bind(this, &OrderHandler::StoreOrderAdded);
  store.OrderStateChanged.Bind(this, &OrderHandler::UpdateOnOrderStateChanged);
  store.OrderFinished.Bind(this, &OrderHandler::StoreOrderCompleted);
  store.WillUpdateItems.Bind(this, &OrderHandler::StoreWillUpdateItems);
  store.ItemsUpdated.Bind(this, &OrderHandler::StoreItemsUpdated);
  App::ServerSyncDone().Bind(this, &OrderHandler::TellOfOutcome);
}

void OrderHandler::StoreOrderAdded(const OrderPtr& order) {
  Analytics::AttemptBuyProduct(order->Currency());
  // Attempts are counted for each currency, but only payments with real money need the
  // announcement and the indicator.
  if (order->Currency() != Currency::Iap) return;
  if (const Def<IapId> product = order->Buyable()->StoreInfo().IapId()) {
    App::GetMetagameHandlerClient().SendPurchaseInfoToServer(
        App::UserProfile().Id(), Analytics::GoodsOf(*order).id, *product);
  }
  // Stays up until FinishRealMoneyOrder closes it, whether the payment succeeds or fails.
  ShowProgress();
}

void OrderHandler::UpdateOnOrderStateChanged(const OrderPtr& order) {
  // Failed orders are dealt with in StoreOrderCompleted, so nothing is requested or claimed for
  // them here.
  if (order->IsFaulted()) return;
  if (order->State() == OrderState::PendingDelivery) {
    Analytics::ItemPurchased(*order, true);
    SendPurchaseRequests(order);
  } else if (order->State() == OrderState::WillClaim &&
             !order->Buyable()->StoreInfo().AutoClaim()) {
    // Handed to the client along with the order, so that the claim in the store begins when the
    // client calls it, not at this point.
    const auto begin = [](StoreOrder& claimed) { App::Store().BeginClaim(claimed); };
    // The claimed time must be set before an order reaches this state, since value() throws on an
    // empty optional.
    App::GetMetagameHandlerClient()
        .ClaimOrder(order, App::FromServerTime(order->ClaimedTime().value()), begin)
        // The buttons must be unlocked even if the claim could not be sent.
        ->OnFinished([](auto&) { App::TankPartsClaimClickCooling() = true; });
  } else if (order->State() == OrderState::Claimed) {
    Analytics::OrderClaimed();
  }
}

// Runs for failed orders too, so steps that need a success check for it themselves. The steps
// don't exclude each other: a points store pack paid with real money passes through both
// FinishRealMoneyOrder and FinishPointsStoreOrder.
void OrderHandler::StoreOrderCompleted(const OrderPtr& order) {
  const IBuyable* item = order->Buyable().get();
  if (!order->IsFaulted() && Analytics::GoodsOf(*order).id == kPreferentialHardPack)
    Analytics::BuyPreferentialHardPackKochava();
  if (order->Currency() == Currency::PointCurrency) App::RemoteOffersManager().RefreshOffers();
  if (order->Currency() == Currency::Iap) FinishRealMoneyOrder(*order);

  const auto* pack = dynamic_cast<const PackItem*>(item);
  if (pack && pack->Category() == PackCategory::IntegralShop) FinishPointsStoreOrder(*order);
  const User::LocalProfile& profile = App::UserProfile();
  // The modifier's attributes are generated from the player's commanders, so they are made anew
  // after a commander order. A profile without a modifier is left alone.
  if (dynamic_cast<const BuyableCommanderUpgrade*>(item) && profile.CommanderModifier())
    profile.CommanderModifier()->GenerateAttributes(profile.UserCommanders());
}

void OrderHandler::StoreWillUpdateItems() { ShowProgress(); }

void OrderHandler::StoreItemsUpdated(const std::string& error) {
  App::ResyncServer();  // Must be called first, because it also writes a text.
  EndProgress(error.empty() ? ProgressTexts().done : ProgressTexts().error);
  // A failed update also clears an earlier success that has not been told yet.
  _isRestored = error.empty();
}

// The reconnect hides the last message of the indicator, and undoes a purchase that was refused. So
// the player is told afterwards.
void OrderHandler::TellOfOutcome() {
  // Each flag is read and cleared in one step, so the next sync doesn't repeat the message.
  if (std::exchange(_isRestored, false))
    App::ShowMessage(LocalizationKey("purchase.restored").GetLocalized());
  if (std::exchange(App::PurchaseWasRefused(), false))
    App::ShowErrorMessage(LocalizationKey("purchase.refused").GetLocalized());
}

Routine OrderHandler::DoRestorePurchases() {
  ShowProgress();
  // A failed request counts as false. After a success the indicator is left up, and
  // StoreItemsUpdated closes it with the result of the update.
  if ((co_await App::GetMetagameHandlerClient().WillRestorePurchases())->ResultOr(false))
    App::Store().UpdateItems();
  else
    EndProgress(ProgressTexts().error);
}

Store::BuyablePtr OrderHandler::IapBuyableFactory(const std::string& productId) {
  for (const Def<PackItemData>& pack : App::Packs()) {
    const Def<IapId>& product = pack->BaseStoreInfo().IapId();
    // The item of a piggy bank can't be created without the bank's contents.
    if (product && product->ToString() == productId && !pack.As<PackDynamicItemData>())
      return pack->CreatePackItem();
  }
  // Reached when no pack has the product, or when piggy banks alone have it. A skipped bank
  // doesn't end the search, so an ordinary pack further on can still match.
  return nullptr;
}
