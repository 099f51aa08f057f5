// Claiming an order, finishing one early, and the times of its delivery.
#include "app/catalogue.h"
#include "app/session.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/orders/pack_extras.h"
#include "commerce/purchase_analytics.h"
#include "commerce/store/purchase_state.h"
#include "commerce/store/store.h"
#include "core/analytics/events/commerce/payments.h"
#include "data/progress/vip_level_data.h"
#include "data/store/discount.h"
#include "data/store/finish_early.h"
#include "data/tanks/tank_upgrades.h"
#include "engine/base/enum_names.h"
#include "garage/upgrades/part_upgrade_item_manager.h"
#include "metagame/records/store/special_offer.h"
#include "profile/local_profile.h"

namespace {

using Analytics::Accelerate;

// A missing time or an end before the start gives zero: from 12:00 to 11:50 is no wait, not minus
// ten minutes. The callers rely on this for overdue orders.
TimeSpan SpanBetween(std::optional<DateTime> start, std::optional<DateTime> end) {
  return start && end ? std::max(*end - *start, TimeSpan::Zero()) : TimeSpan::Zero();
}

float VipUpgradeSpeed() {
  const Def<VipLevelData> level = App::UserProfile().VipLevel();
  return level ? level->UpgradeSpeedMultiplier() : 1;
}

// Null for other kinds of items. The pointer belongs to the order and must not outlive it.
const BuyablePartUpgrade* PartUpgradeOf(const StoreOrder& order) {
  return dynamic_cast<const BuyablePartUpgrade*>(order.Buyable().get());
}

bool IsUpgradeKind(Accelerate kind) {
  return kind == Accelerate::CommanderUpgrade || kind == Accelerate::TankUpgrade;
}

// Only part upgrades and tech tree upgrades can be free. For other items the answer is false.
bool IsAlwaysFree(const StoreOrder& order) {
  if (const auto* part = PartUpgradeOf(order))
    return IsPartUpgradeFreeToFinish(part->PartUpgrade().UniqueId());
  const auto* tech = dynamic_cast<const BuyableTechTreeUpgrade*>(order.Buyable().get());
  return tech && IsResearchFreeToFinish(tech->Tank()->UniqueId());
}

// Whether the player has chosen, and holds, a card that ends the rest of the wait.
bool ChosenCardCovers(TimeSpan remaining) {
  const UniqueId card = App::PartUpgradeItemManager().TypeGetId();
  return App::UserProfile().GetTokenDataAmount(card) > 0 &&
         CardEndsWait(App::TankTokenDatas().Get(card), remaining);
}

// Also runs when finishing is free, and then reports a cost of 0. `balanceBefore` must be the
// balance from before the deduction, because the new one is worked out from it.
void ReportSpeedUp(const StoreOrder& order, Accelerate kind, int cost, int balanceBefore) {
  Analytics::RecordChangeCurrencyInfo(Analytics::GoodsOf(order), Currency::Hard, "consume", cost,
                                      balanceBefore, balanceBefore - cost, "UseHardSpeedUp");
  const auto offer = App::SpecialRemoteOfferManager().GetOfferBuyType(
      HandlerResponses::SpecialOfferType::UPGRADECLAIM);
  Analytics::SendXspeedThinkingLogEvent(
      (offer ? "xspeedFor" : "xspeedNoActiveFor") + EnumName(kind), Analytics::GoodsOf(order).id,
      offer ? offer->id : UniqueId(), "hard", cost);
  const auto* part = PartUpgradeOf(order);
  // What follows concerns auxiliary weapons alone.
  if (!part || part->PartName() != TankPartName::AccessoryWeapon) return;
  const AccessoryWeapon weapon = part->Tank()->Data()->AccessoryWeaponType();
  if (weapon != AccessoryWeapon::Null)
    Analytics::SpeedAuxiliaryWeapon(cost, EnumName(weapon), part->UniqueId());
}

}  // namespace

bool Store::CanClaimOrder(const StoreOrder& order, Accelerate accelerate) const {
  if (order.IsFinished() || !Buyer()) return false;
  // A delivered order can be claimed at no cost. In the states before `PendingDelivery` there is
  // nothing to claim yet.
  if (order.State() != OrderState::PendingDelivery) return order.State() == OrderState::Delivered;
  const std::optional<int> cost = GetOrderClaimCost(order, accelerate);
  // No cost means that the order cannot be finished early. An exact balance is enough: 30 held
  // pays for 30.
  return cost && (*cost == 0 || Buyer()->HardCurrency() >= *cost);
}

// Takes one of four ways: refuse, claim what is delivered, finish early at once, or ask first. The
// question leads back here with `skipConfirmation` set, so it is not asked twice.
void Store::ClaimOrder(const OrderPtr& order, bool skipConfirmation, ClaimCallback callback,
                       Accelerate accelerate) {
  if (!CanClaimOrder(*order, accelerate)) {
    if (callback) callback(false);
  } else if (order->State() == OrderState::Delivered) {
    CompleteOrder(order, callback);
  } else if (skipConfirmation || GetOrderClaimCost(*order, accelerate) == 0) {
    FinishEarly(order, callback, accelerate);
  } else {
    // Much may change while the question is open, so everything is tested again.
    ConfirmClaim(order, [=] { App::Store().ClaimOrder(order, true, callback, accelerate); });
  }
}

void Store::FinishEarly(const OrderPtr& order, const ClaimCallback& callback,
                        Accelerate accelerate) {
  if (IsUpgradeKind(accelerate)) {
    // Upgrades need both flags to be true. The first is lowered here, so a second click does
    // nothing until it has been raised again.
    if (!App::TankPartsClaimClickCooling() || !App::TankPartsUpdateClickCooling()) return;
    App::TankPartsClaimClickCooling() = false;
  }
  // The cost has to be read before `Deliver`, because a delivered order costs 0. `ClaimOrder` has
  // already made sure that there is a cost and that the balance covers it.
  const int cost = GetOrderClaimCost(*order, accelerate).value(), before = Buyer()->HardCurrency();
  Buyer()->SetHardCurrency(before - cost);
  ReportSpeedUp(*order, accelerate, cost, before);
  // `CompleteOrder` only claims orders in the delivered state, so this has to come first.
  order->Deliver();
  CompleteOrder(order, callback);
}

void Store::CompleteOrder(const OrderPtr& order, const ClaimCallback& callback) {
  // A copy of the shared pointer, so the buyer lives until the claim is finished, even if `_buyer`
  // changes meanwhile.
  const std::shared_ptr<IBuyer> buyer = _buyer;
  const bool claims = Buyer() && !order->IsFinished() && order->State() == OrderState::Delivered;
  if (claims) {
    // `order` is only a reference to someone else's pointer. This copy keeps the order, and `item`
    // with it, alive if that pointer goes away during the claim.
    const OrderPtr keepAlive = order;
    IBuyable& item = *order->Buyable();
    if (const auto* limit = dynamic_cast<const IBuyableLimit*>(&item))
      ++buyer->PurchaseCounts()[limit->PurchaseId()];
    order->WillClaim(_now);
    for (int left = order->Terms().count; left > 0; --left) buyer->Claim(item);
    BookPackExtras(*buyer, *order);
    order->Claim();
  }
  if (callback) callback(claims);
}

std::optional<int> Store::GetOrderClaimCost(const StoreOrder& order, Accelerate accelerate) const {
  const std::optional<int> cost = GetOrderClaimOriginalCost(order);
  // Returns both "no cost" and "free" as they are, so neither cards nor discounts are looked up
  // for them.
  if (cost.value_or(0) == 0) return cost;
  const bool takesCards = PartUpgradeOf(order) || IsUpgradeKind(accelerate);
  // A card that covers the wait makes the finish free, so it goes before any discount.
  if (takesCards && ChosenCardCovers(GetOrderRemainingTime(order))) return 0;
  const auto discount = App::SpecialRemoteOfferManager().Matches(*order.Buyable(), true);
  return discount ? discount->Apply(*cost) : *cost;
}

// Null means that there is no delivery time yet, which is not the same as 0, a finish that costs
// nothing.
std::optional<int> Store::GetOrderClaimOriginalCost(const StoreOrder& order) const {
  if (order.State() == OrderState::Delivered) return 0;
  if (!order.DeliverTime()) return std::nullopt;
  return IsAlwaysFree(order) ? 0 : GetSkipDeliveryCost(GetOrderRemainingTime(order));
}

int Store::GetSkipDeliveryCost(TimeSpan remainingTime) const {
  return Buyer() ? CostToFinishEarly(remainingTime, Buyer()->MinTimeToClaim()) : 0;
}

TimeSpan Store::GetOrderDeliveryTime(const StoreOrder& order) const {
  return SpanBetween(order.BoughtTime(), order.DeliverTime());
}

TimeSpan Store::GetOrderNoVipDeliveryTime(const StoreOrder& order) const {
  return SpanBetween(order.BoughtTime(), order.DeliverTimeNoVip());
}

// Zero for an overdue order and also for one without a delivery time, so zero alone does not prove
// that the order has been delivered.
TimeSpan Store::GetOrderRemainingTime(const StoreOrder& order) const {
  return SpanBetween(_now, order.DeliverTime());
}

TimeSpan Store::GetOrderRemainingTimeNoVip(const StoreOrder& order) const {
  return SpanBetween(_now, order.DeliverTimeNoVip());
}

// For an order placed without VIP, this tells how long the wait would be at the player's VIP
// speed.
TimeSpan Store::GetOrderRemainingTimeVip(const StoreOrder& order) const {
  TimeSpan left = GetOrderRemainingTime(order);
  if (!order.Vip() && order.BoughtTime()) {
    const TimeSpan wait = HastenedWait(GetOrderNoVipDeliveryTime(order), VipUpgradeSpeed());
    // The hastened wait counts from the purchase, not from now. If it is 3 hours for an order
    // bought at 10:00, then 1 hour is left at 12:00.
    left = SpanBetween(_now, *order.BoughtTime() + wait);
  }
  // A rest no longer than the player's minimum counts as over: with a minimum of 5 minutes, 4
  // minutes become zero.
  return left <= App::UserProfile().MinTimeToClaim() ? TimeSpan::Zero() : left;
}

TimeSpan Store::GetActualOrderRemainingTime(const StoreOrder& order) const {
  return order.Vip() ? GetOrderRemainingTimeVip(order) : GetOrderRemainingTimeNoVip(order);
}

// Commander upgrades and players without VIP keep the original time. Otherwise the whole wait is
// hastened from the purchase on: if 4 hours from 10:00 shrink to 3, delivery is at 13:00.
DateTime Store::CalculateDeliverTimeVip(DateTime deliverOriginal, DateTime deliverTimeNoVip,
                                        DateTime boughtTime, bool isCommander) {
  if (isCommander || !App::UserProfile().HasVip()) return deliverOriginal;
  return boughtTime + HastenedWait(deliverTimeNoVip - boughtTime, VipUpgradeSpeed());
}
