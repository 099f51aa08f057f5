// An order's way from its placing to its delivery.
#include "app/session.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/orders/real_money.h"
#include "commerce/purchase_analytics.h"
#include "commerce/store/purchase_state.h"
#include "commerce/store/store.h"
#include "core/analytics/events/commerce/payments.h"
#include "data/packs/coupon_data.h"
#include "data/store/order_collection.h"
#include "data/tokens/commander_item.h"
#include "engine/base/enum_names.h"
#include "profile/amounts.h"
#include "profile/local_profile.h"

namespace {

using User::LocalProfile;

// The getter and setter of one balance, so that reading it in `GetBalance` and lowering it in
// `Deduct` rest on the same choice of balance.
struct Purse {
  int (LocalProfile::*get)() const;
  void (LocalProfile::*set)(int);
};

// None for a currency that is not a plain balance of the profile.
std::optional<Purse> PurseOf(Currency currency) {
  using P = LocalProfile;
  // Every currency is listed and there is no default, so a compiler can warn when a new one is
  // added without a decision here.
  switch (currency) {
    case Currency::Soft:
      return Purse{&P::SoftCurrency, &P::SetSoftCurrency};
    case Currency::Hard:
      return Purse{&P::HardCurrency, &P::SetHardCurrency};
    case Currency::TankShred:
    // Shares the shred balance. The hard currency that it also costs is taken separately in
    // `TakePayment`.
    case Currency::HardTankShred:
      return Purse{&P::TankShredCurrency, &P::SetTankShredCurrency};
    case Currency::PointCurrency:
      return Purse{&P::PointCurrency, &P::SetPointCurrency};
    case Currency::Unknown:
    case Currency::Iap:
    case Currency::FreeIap:
    case Currency::TechPoints:
    case Currency::GlobalTechPoints:
    case Currency::Token:
      break;
  }
  return {};
}

// Returns false if the inventory refuses to give up the tokens.
bool Deduct(LocalProfile& buyer, const StoreOrder& order, Currency currency, int amount) {
  const IBuyable& item = *order.Buyable();
  // Read before anything changes, for both the new balance and the record: with 500 held and 120
  // due, 380 is stored, and 500 and 380 are recorded.
  const int before = App::Store().GetBalance(item, currency);
  if (const auto purse = PurseOf(currency)) {
    (buyer.*purse->set)(before - amount);
  } else if (currency == Currency::TechPoints) {
    // Tech points are looked up by item, so they are not one balance of the profile and have no
    // `Purse`.
    buyer.GetTechPoints(item).SetTechPoints(before - amount);
  } else if (amount > 0) {
    const auto cost = item.BaseStoreInfo().TokenCost().value();
    // Tokens take a change, hence the minus sign, while the branches above store a new total. A
    // refusal returns before the record is written.
    if (!buyer.SetTokenDataAmount(cost.id, cost.comId, -amount, order)) return false;
  }
  Analytics::RecordChangeCurrencyInfo(Analytics::GoodsOf(order), order.Currency(), "consume",
                                      amount, before, before - amount,
                                      "Use" + EnumName(order.Currency()) + "BuyItem");
  return true;
}

}  // namespace

OrderPtr Store::Buy(BuyablePtr item, Currency currency, std::string placement, int count) {
  if (BuyablePtr cheaper = Couponfy(item)) {
    item = std::move(cheaper);
    // The item with the coupon may have no price in the chosen currency. Unknown then makes the
    // next step pick the best one for it.
    if (!GetDue(*item, currency)) currency = Currency::Unknown;
  }
  if (currency == Currency::Unknown) currency = GetBestCurrencyForBuyable(*item);
  // Has to follow the coupon, since the terms belong to the item that is really ordered.
  Terms terms = TermsFor(*item, count);
  if (currency != Currency::Soft) terms.card = 0;
  const OrderPtr order =
      Framework::MakeTask<StoreOrder>(item, currency, std::move(placement), terms);
  if (IBuyer* buyer = Buyer())
    buyer->Orders().Add(order);
  else
    order->Fault(OrderError::BuyerCantBuy);
  return order;
}

int Store::GetBalance(const IBuyable& item, Currency currency) const {
  LocalProfile& buyer = App::UserProfile();
  switch (currency) {
    case Currency::Soft:
    case Currency::Hard:
    case Currency::TankShred:
    case Currency::HardTankShred:
    case Currency::PointCurrency:
      // `value()` holds here because `PurseOf` has an entry for each of these five currencies.
      return (buyer.*PurseOf(currency).value().get)();
    case Currency::TechPoints:
      return buyer.GetTechPoints(item).TechPoints();
    case Currency::Token: {
      const auto cost = item.BaseStoreInfo().TokenCost();
      if (!cost) return 0;
      // A token may be its own common token and must not be counted twice. With 30 of its own and
      // 20 common ones the balance is 50; if both ids are the same, it is just 30.
      const int common = cost->comId == cost->id ? 0 : buyer.GetTokenDataAmount(cost->comId);
      return User::SaturatingAdd(buyer.GetTokenDataAmount(cost->id), common);
    }
    case Currency::Unknown:
    case Currency::Iap:
    case Currency::FreeIap:
    case Currency::GlobalTechPoints:
      break;
  }
  return 0;
}

// A price can have two parts, and both must be covered. For 40 shreds and 10 hard, a player with
// 40 and 5 fails, unless `skipHard` is set, which takes any hard part as covered.
bool Store::CanPay(const IBuyable& item, Currency currency, Due due, bool skipHard) const {
  const auto covers = [&](Currency purse, int amount) {
    return amount <= 0 || (skipHard && purse == Currency::Hard) ||
           GetBalance(item, purse) >= amount;
  };
  return covers(currency, due.amount) && covers(Currency::Hard, due.hard);
}

Store::Verdict Store::CanBuy(IBuyable& item, Currency currency, bool skipHard, int count) const {
  return Check(item, currency, TermsFor(item, count), skipHard);
}

// The first test that fails decides the error, so a player who also lacks the money hears of an
// ended sale first. Price and balance come last.
Store::Verdict Store::Check(IBuyable& item, Currency currency, const Terms& terms,
                            bool skipHard) const {
  using enum OrderError;
  if (currency == Currency::Unknown) currency = GetBestCurrencyForBuyable(item);
  // Still unknown means that the store found no currency for the item.
  if (currency == Currency::Unknown) return {CurrencyNotAvailable};

  const auto* dates = dynamic_cast<const IBuyableDateRange*>(&item);
  // A missing date is replaced by `_now`, which makes its comparison false, so that side is open.
  // Both dates themselves still belong to the range.
  if (dates && (dates->Start().value_or(_now) > _now || dates->End().value_or(_now) < _now))
    return {NotAvailable};
  const auto* limit = dynamic_cast<const IBuyableLimit*>(&item);
  if (limit && GetBuyableRemainingPurchases(*limit) < 1) return {NotAvailable};

  if (!Buyer()) return {BuyerCantBuy};
  if (const auto reason = Buyer()->WhyCantBuy(item)) return {BuyerCantBuy, reason};
  // Only an unfinished order for a different item counts here, for example a pack with the same
  // content. `StartPayment` deals with orders for the same item.
  const auto isRival = [&](const OrderPtr& order) {
    return order->Buyable().get() != &item && !order->IsFinished();
  };
  if (std::ranges::any_of(GetOrdersForBuyable(item), isRival)) return {ClaimablePending};

  const std::optional<Due> due = DueOn(item, currency, terms);
  if (!due || (currency == Currency::Iap && !_realMoney->CanSell(GetBuyableInfo(item))))
    return {CurrencyNotAvailable};
  return {CanPay(item, currency, *due, skipHard) ? None : NotEnoughCurrency};
}

std::vector<OrderPtr> Store::GetOrdersForBuyable(IBuyable& item) const {
  return App::UserProfile().Orders().WhichContainsAnyClaimables(item.Claimables());
}

bool Store::NeedAck(const IBuyable& item) {
  const auto* ackable = dynamic_cast<const IAckable*>(&item);
  return ackable && !ackable->Acked();
}

// Repeats steps until one returns false, so a single call can take an order from its request to
// its delivery if nothing has to be waited for. False means waiting, faulted or done.
void Store::UpdateOrder(const OrderPtr& order) {
  while (Buyer() && !order->IsFinished() && StepOrder(order)) {
  }
}

bool Store::StepOrder(const OrderPtr& order) {
  IBuyable& item = *order->Buyable();
  switch (order->State()) {
    case OrderState::RequestAck:
      if (!NeedAck(item)) return order->RequestPayment(), true;
      order->WaitAck();
      if (_acknowledger) return _acknowledger->Ack(order, dynamic_cast<IAckable&>(item)), true;
      // With nobody to acknowledge the item, the order would wait forever, so it faults.
      return order->Fault(OrderError::AckMismatch), false;
    case OrderState::WaitingAck:
      // The step ends here even when payment has been requested, and the next `UpdateOrder` goes
      // on from there.
      if (!NeedAck(item)) order->RequestPayment();
      return false;
    case OrderState::RequestPayment:
      // When a sale has just begun, the client may not know the reduced price yet, and the server
      // refuses the full one.
      return !App::SpecialRemoteOfferManager().AwaitsDiscountOn(item) && StartPayment(order);
    case OrderState::WaitingPayment:
      if (!TakePayment(*order)) return false;
      return StartDelivery(*order), true;
    case OrderState::PendingDelivery:
      if (order->DeliverTime() > _now) return false;
      return order->Deliver(), true;
    case OrderState::Delivered:
      // A delivered order costs nothing to claim, so this call asks no question.
      if (item.BaseStoreInfo().AutoClaim()) ClaimOrder(order);
      return false;
    default:
      return false;
  }
}

bool Store::StartPayment(const OrderPtr& order) {
  IBuyable& item = *order->Buyable();
  // Tested again because balances, dates and other orders may have changed since the order was
  // placed. `skipHard` is false, so hard currency must really be there.
  Verdict verdict = Check(item, order->Currency(), order->Terms(), false);
  // Two orders may contain the same item. The second one is refused, because a tank or an upgrade
  // can only be bought once.
  for (const OrderPtr& other : Buyer()->Orders()) {
    // Stops at this order, so only earlier ones can refuse it. Of two orders for one item the
    // first passes, and a faulted earlier one does not stand in the way.
    if (other == order) break;
    if (verdict && other->Buyable() == order->Buyable() && !other->IsFaulted())
      verdict = {OrderError::ClaimablePending};
  }
  if (!verdict) {
    Log::Warning("Store RequestPayment error {} {}", EnumName(verdict.error),
                 verdict.reason ? EnumName(*verdict.reason) : "");
    // `FinishEarly` does nothing for upgrades while this flag is false, so a failed order has to
    // set it again.
    App::TankPartsUpdateClickCooling() = true;
    order->Fault(verdict.error, verdict.reason);
    return false;
  }
  if (order->Currency() == Currency::Iap) _realMoney->StartPayment(*order);
  order->WaitPayment();
  return true;
}

bool Store::TakePayment(StoreOrder& order) {
  const Currency currency = order.Currency();
  // False here may just mean that the transaction has not arrived yet. The order then keeps
  // waiting and is asked again.
  if (currency == Currency::Iap) return _realMoney->TakeTransaction(order);
  if (currency == Currency::FreeIap) return true;

  const Due due = GetDue(order).value();
  if (!Deduct(*Buyer(), order, currency, due.amount)) {
    App::TankPartsUpdateClickCooling() = true;
    order.Fault(OrderError::NotEnoughCurrency);
    return false;
  }
  // The second part of a mixed price. The result can be ignored, because `Deduct` fails only for
  // tokens.
  if (currency == Currency::HardTankShred) Deduct(*Buyer(), order, Currency::Hard, due.hard);
  return true;
}

void Store::StartDelivery(StoreOrder& order) {
  const IBuyable& item = *order.Buyable();
  // A coupon can only be used once.
  if (const auto& coupon = Buyer()->DiscountCoupon(); coupon && order.Couponified())
    coupon->SetExpireTime(_now);
  // The time without VIP. The order keeps it beside the hastened one, so that both waits can be
  // worked out later.
  const DateTime plain = _now + item.BaseStoreInfo().DeliveryTime();
  const bool isCommander = dynamic_cast<const BuyableCommanderUpgrade*>(&item) != nullptr;
  order.Buy(_now, CalculateDeliverTimeVip(plain, plain, _now, isCommander), plain);
}
