/*
 * Leads a purchase from the player's tap to the handler that learns its outcome. `App::Purchase`
 * settles item and currency first, then chooses a question, and the player's consent runs
 * `PlaceOrder`, which watches the order until it is paid or fails. A failure goes through
 * `ExplainFailure` to the caller, a message or the shortage windows. `PriceLookOf` uses the same
 * choice of currency, so a button agrees with the later charge. The last purchase is kept in one
 * shared service, which makes the check for double taps work across all windows that use
 * `Purchase`.
 */
#include "commerce/orders/purchase.h"

#include "app/catalogue.h"
#include "app/menu_flags.h"
#include "app/overlays.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/goods_name.h"
#include "commerce/popups/alert_popup_window.h"
#include "commerce/popups/buy_prime_item_popup.h"
#include "commerce/popups/point_currency_tip_pop.h"
#include "commerce/purchase_analytics.h"
#include "commerce/store/store.h"
#include "core/utils/prices.h"
#include "data/packs/pack_item_data.h"
#include "data/store/discount.h"
#include "data/store/iap_id.h"
#include "data/store/order_collection.h"
#include "data/tokens/token_data.h"
#include "garage/collection/tank_shreds.h"
#include "profile/local_profile.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"
#include "ui/texts/localized_texts_common.h"

namespace {

// A purchase in the game's currencies is finished within a frame. If the same item is bought again
// within this time, the player has tapped twice by mistake.
constexpr double kSlipSeconds = 0.35;

// One instance is shared by all callers of `PlaceOrder`. `time` is empty until the first purchase.
struct LastPurchase {
  UniqueId item;
  std::optional<RealTime> time;
};

// A pack that a coupon has made cheaper counts as the original pack.
UniqueId PurchaseKey(const IBuyable& item) {
  // Without this, the tap on a discounted copy and one on its original would look like two
  // different items to `IsBuying` and to the check for double taps.
  const auto* cheaper = dynamic_cast<const PackDiscountItem*>(&item);
  return Analytics::GoodsOf(cheaper ? *cheaper->OriginalPackItem() : item).id;
}

// Keeps the wanted currency if the item has a price in it. Otherwise, the store's choice for the
// item is taken.
Currency CurrencyToPayIn(const IBuyable& item, Currency wanted) {
  const bool sold = App::Store().GetDue(item, wanted).has_value();
  return sold ? wanted : App::Store().CurrencyPayTypeCanHasHard(item);
}

void ShowFailure(const LocalizationKey& text) { App::ShowErrorMessage(text.GetLocalized()); }

void ExplainFailure(const AnyRef& owner, const StoreOrder& order, const PurchaseRequest& request) {
  // The report comes before the early returns, so failures that the player isn't told about are
  // counted too.
  Analytics::ItemPurchased(order, false, order.Exception().Message());
  // For real money, the progress indicator has already shown the failure. After a reconnect no
  // message is needed.
  if (order.Currency() == Currency::Iap || order.IsCancelled()) return;
  // The caller's explanation comes first, but is used only while its owner exists. If it returns
  // false, the general message follows.
  if (owner && request.explains && request.explains(order)) return;
  if (ErrorOf(order) != OrderError::NotEnoughCurrency)
    ShowFailure("purchase.notAvailable");
  else if (request.showShortage)
    App::ShowShortage(order, request.source);
}

void PlaceOrder(const AnyRef& owner, const PurchaseRequest& request) {
  LastPurchase& last = Service<LastPurchase>();
  const UniqueId item = PurchaseKey(*request.item);
  // A second tap after 0.2 s is dropped, one after 0.35 s counts. A dropped tap does not renew the
  // time, so steady tapping can't block the item for longer.
  const bool isSlip = last.item == item && last.time && Time::Real() - *last.time < kSlipSeconds;
  if (isSlip || App::IsBuying(*request.item)) return;
  last = {item, Time::Real()};
  const OrderPtr order = App::Store().Buy(request.item, request.currency, {}, request.count);
  // Called before the wait is attached, so `placed` comes before `paid` or `failed`, even for an
  // order that has ended at once.
  if (owner && request.placed) request.placed(order);

  // The order is held weakly, so that the callback it stores doesn't keep it alive. If it is gone
  // or the game is quitting, no handler runs.
  const auto end = [owner, request, order = std::weak_ptr(order)](Framework::Task<>& wait) {
    const OrderPtr ended = order.lock();
    const bool failed = static_cast<bool>(wait.Exception());
    if (!ended || World::Current().IsQuitting()) return;
    if (failed) ExplainFailure(owner, *ended, request);
    const PurchaseRequest::Handler& handler = failed ? request.failed : request.paid;
    if (owner && handler) handler(ended);
  };
  // An item that is claimed automatically counts as paid once it is claimed. For others the
  // payment is enough, because the delivery may take long.
  const bool instant = order->Buyable()->BaseStoreInfo().AutoClaim();
  order->WaitState(instant ? OrderState::Claimed : OrderState::PendingDelivery)->OnFinished(end);
}

void AskForFreeItem(const IBuyable& item, const Store::Action& agree) {
  const LocalizedTextsCommon& texts = App::CommonLocalizedTexts();
  PopUp::Build()
      .WithOk(texts.PurchaseConfirmationTitle,
              texts.PurchaseConfirmationContentFreeTips.GetLocalized(App::NameOfGoods(item)),
              texts.PurchaseConfirmationTitle.GetLocalized(), agree)
      .Show();
}

void AskSubscriber(const PackItem& pack, Currency currency, const Store::Action& agree) {
  const Ref popup = ui::Get<BuyPrimeItemPopup>();
  const ui::PriceLook price = App::PriceLookOf(pack, currency);
  // A price in real money is already a text. A number is grouped, so 12500 becomes 12,500.
  popup->Setup(pack, price.money.empty() ? Format("{0:N0}", price.amount) : price.money);
  popup->OnBuyClick = agree;
  App::ScreenManager()->AppendWindow(popup);
}

// Repeated failures would otherwise stack the same window on itself.
void AppendUnlessOnTop(const AnyRef& window) {
  if (!App::ScreenManager()->IsOnTop(window)) App::ScreenManager()->AppendWindow(window);
}

}  // namespace

OrderError ErrorOf(const StoreOrder& order) {
  // An exception of another type, or none at all, gives `None`, so callers can't take `None` as a
  // sign of success.
  const auto* failure = order.Exception().As<OrderException>();
  return failure ? failure->Error : OrderError::None;
}

// The discount is calculated from a large sample price, because small prices are rounded: a
// discount of 30% might appear as 27%, or disappear.
int PercentOff(const CurrencyValue& price) {
  constexpr int kSamplePrice = 1000;
  // A discount that doesn't lower the price shows no percentage.
  if (!price.Discount() || price.Value() >= price.OriginalValue()) return 0;
  // With 30% off, 700 of the 1000 are left, and 0.7 goes to `DiscountPercent`.
  const int left = price.Discount()->Apply(kSamplePrice);
  return Utils::DiscountPercent(static_cast<float>(left) / kSamplePrice);
}

// The steps depend on each other: the coupon can change the item, the item decides the currency,
// and both must be final before `request` is copied into the callbacks. `item` refers to the
// object in `request.item`, which therefore must not be replaced after that.
void App::Purchase(Tracked* owner, PurchaseRequest request) {
  if (!request.item || IsBuying(*request.item)) return;
  // The question must show the price that will be charged.
  if (auto cheaper = Store().Couponfy(request.item)) request.item = std::move(cheaper);
  const Currency currency = request.currency = CurrencyToPayIn(*request.item, request.currency);
  const IBuyable& item = *request.item;

  // Holds copies, because the player may answer long after this function has returned. Inside
  // `App`, `Store` is a function, so the class is written `::Store`.
  const ::Store::Action place = [owner = AnyRef(owner), request] { PlaceOrder(owner, request); };
  if (request.ask == Ask::Never) return place();
  if (request.ask == Ask::ByAmount) {
    // If the player can't pay, he is not asked whether he wants to buy. The order then fails with
    // the right message.
    const std::optional<Due> due = Store().GetDue(item, currency, request.count);
    if (due && !Store().CanPay(item, currency, *due)) return place();
    // If the price has changed while the question was open, the player is asked again.
    const auto agree = [owner = AnyRef(owner), request, due, place] {
      // The whole `Due` is compared, with its hard part, not just the amount. On a difference the
      // purchase starts over with the same request, which picks the currency again and asks with
      // the new price.
      const bool isSame = Store().GetDue(*request.item, request.currency, request.count) == due;
      isSame ? place() : Purchase(owner.Untyped(), request);
    };
    return Store().ConfirmPurchase(item, agree, currency, request.count);
  }

  ::Store::Action next = place;
  const Due due = Store().GetDue(item, currency, request.count).value_or(Due());
  // Points are asked about only if the player has enough. Otherwise `next` stays `place`, and the
  // failing order explains the shortage.
  if (currency == Currency::PointCurrency && Store().CanPay(item, currency, due))
    next = [request, place] {
      Store().ConfirmPurchase(*request.item, place, request.currency, request.count);
    };
  const auto* pack = dynamic_cast<const PackItem*>(&item);
  // The first popup that fits is shown, and its consent runs `next`. A subscriber's pack bought
  // with points thus brings two questions: the popup, then the one about points. With `FreeItem`,
  // an item that isn't free still reaches the check for subscribers.
  if (request.ask == Ask::FreeItem && currency == Currency::FreeIap)
    AskForFreeItem(item, next);
  else if (request.ask != Ask::Points && pack && pack->StoreInfo().IsPrimeExclusive())
    AskSubscriber(*pack, currency, next);
  else
    next();
}

bool App::IsBuying(const IBuyable& item) {
  // Relies on the order of `OrderState`: the states before `PendingDelivery` are those in which
  // the payment is still open. An order that waits for delivery doesn't block buying the item
  // again.
  return std::ranges::any_of(UserProfile().Orders(), [&](const OrderPtr& order) {
    return !order->IsFinished() && order->State() < OrderState::PendingDelivery &&
           PurchaseKey(*order->Buyable()) == PurchaseKey(item);
  });
}

void App::ShowShortage(Currency currency, int price, std::string source) {
  // Windows can't be opened without a screen manager, so only the message is left.
  if (!ScreenManager()) return ShowFailure("purchase.notEnough");
  // There is no default case, so that the compiler can warn when a new currency has no branch.
  switch (currency) {
    case Currency::Soft:
      Windows::CurrencyAlertPopup->SetCurrencySCForAmount(price, std::move(source));
      return AppendUnlessOnTop(&*Windows::CurrencyAlertPopup);
    case Currency::Hard:
      Windows::CurrencyAlertPopup->SetCurrencyHCForAmount(price, std::move(source));
      return AppendUnlessOnTop(&*Windows::CurrencyAlertPopup);
    case Currency::TankShred:
    case Currency::HardTankShred:
      return AppendUnlessOnTop(ui::Get<TokenAcquisitionPopup>());
    case Currency::PointCurrency: {
      const Ref tip = ui::Get<PointCurrencyTipPop>();
      tip->SetUp(PointCurrencyTipPop::PointPopTpe::PointNotEnough);
      return AppendUnlessOnTop(tip);
    }
    case Currency::Unknown:
    case Currency::Iap:
    case Currency::FreeIap:
    case Currency::TechPoints:
    case Currency::GlobalTechPoints:
    case Currency::Token:
      return ShowFailure("purchase.notEnough");
  }
}

void App::ShowShortage(const StoreOrder& order, std::string source) {
  // The price is worked out again from the order's own terms, so the alert names the amount for
  // its count and card.
  const Due due = Store().GetDue(order).value_or(Due());
  // A price in shreds and hard currency has two parts. If `CanPay` accepts the order with its last
  // argument set, the hard part is what is lacking, and the alert asks for `due.hard`. Otherwise
  // the shred window opens.
  const bool lacksOnlyHard = order.Currency() == Currency::HardTankShred &&
                             Store().CanPay(*order.Buyable(), order.Currency(), due, true);
  if (lacksOnlyHard)
    ShowShortage(Currency::Hard, due.hard, std::move(source));
  else
    ShowShortage(order.Currency(), due.amount, std::move(source));
}

ui::PriceLook App::PriceLookOf(const IBuyable& item, Currency currency, int count) {
  const ::Store& store = Store();
  // `App::Purchase` makes the same choice, so the button doesn't show a currency that the purchase
  // won't use.
  currency = CurrencyToPayIn(item, currency);
  const BuyableInfo info = store.GetBuyableInfo(item);
  if (currency == Currency::Iap) {
    const auto priceOf = [&](const BuyableInfo& price) {
      const std::string unit = price.IapId() ? store.GetPrice(*price.IapId()) : "";
      const int quantity = price.Quantity().value_or(1);
      // The store's price is for one unit and already formatted, so the text itself is multiplied.
      // An unknown price stays empty, which is checked below.
      return unit.empty() || quantity == 1 ? unit : Utils::MultiplyPriceString(unit, quantity);
    };
    ui::PriceLook look{.currency = currency, .money = priceOf(info)};
    if (const auto* cheaper = dynamic_cast<const PackDiscountItem*>(&item))
      look.oldMoney = priceOf(cheaper->OriginalPackItem()->BaseStoreInfo());
    if (look.money.empty()) look.money = LocalizationKey("purchase.getIt").GetLocalized();
    return look;
  }

  const Terms terms = store.TermsFor(item, count);
  const Due due = store.GetDue(item, currency, count).value_or(Due());
  // The old price is the one without VIP, offers, cards and coupons.
  const auto* cheaper = dynamic_cast<const PackDiscountItem*>(&item);
  // `BaseStoreInfo` of the original pack leaves out the coupon and the player's offers.
  const BuyableInfo listed = (cheaper ? *cheaper->OriginalPackItem() : item).BaseStoreInfo();
  // The count is kept, so that both prices are for the same number of items, but card and VIP
  // factor are left out. If the listed item has no price in this currency, `due` is used, and no
  // old price appears.
  const Due old = DueFor(listed, currency, {terms.count, terms.multi}, {}).value_or(due);
  // With 500 before and 400 now, the old amount is 500; without a saving it is 0. `vip` is true if
  // leaving out the VIP factor would change the price. Soft currency counts as affordable in any
  // case, so a lack of it shows only after the tap.
  ui::PriceLook look{
      .currency = currency,
      .amount = due.amount,
      .oldAmount = old.amount > due.amount ? old.amount : 0,
      .vip = DueFor(info, currency, terms, {}).value_or(due) != due,
      .affordable = currency == Currency::Soft || store.CanPay(item, currency, due, true)};
  // The look has one currency per amount, so the combined currency is split into shreds and hard
  // currency.
  if (currency == Currency::HardTankShred) {
    look.currency = Currency::TankShred;
    look.secondCurrency = Currency::Hard;
    look.secondAmount = due.hard;
  } else if (currency == Currency::Token) {
    if (const auto token = TankTokenDatas().Get(info.TokenCost()->id))
      look.icon = token->Thumbnail();
  }
  return look;
}

// Goes to the store directly, so the coupons, the check for double taps and the failure messages
// of `App::Purchase` don't apply.
void App::BuyPack(Def<PackItemData> pack, std::function<void(Framework::Task<>&)> finished,
                  PurchaseRequest::Handler result) {
  if (!pack) return;
  const std::shared_ptr<PackItem> item = pack->CreatePackItem();
  const Currency currency = Store().CurrencyPayTypeCanHasHard(*item);
  Log::Debug("<color=#ff0000>PointModeBuyPackId:{}</color>", pack->UniqueId());
  const Due due = Store().GetDue(*item, currency).value_or(Due());
  // Only points are checked beforehand. In this case no order is placed, so `finished` is not
  // called, while `result` gets null.
  if (currency == Currency::PointCurrency && !Store().CanPay(*item, currency, due)) {
    ShowShortage(currency, due.amount, {});
    if (result) result(nullptr);
    return;
  }
  const OrderPtr order = Store().Buy(item, currency);
  if (finished) order->WaitBought()->OnFinished(std::move(finished));
  // `result` runs when the whole order has finished, `finished` already after the payment. The
  // weak pointer keeps the order from owning itself through its callback.
  if (result)
    order->OnFinished([result, held = std::weak_ptr(order)](auto&) { result(held.lock()); });
}
