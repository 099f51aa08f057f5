/*
 * Keeps the server's timed offers in five kinds, each with its own feed, and answers which offer
 * or discount applies now. A good answer reaches Keep, which copies the offers of its kind, has
 * Gather rebuild the joint lists and then raises the kind's event. Promotions take another path:
 * KeepPromotions writes them into the shared activity data, and they add only to the announced
 * offers. Queries search the joint list and test validity at the time of the call, so an offer
 * lapses without a new answer.
 */
#include "commerce/offers/remote/special_remote_offer_manager.h"

#include <limits>

#include "app/catalogue.h"
#include "app/session.h"
#include "app/sync/refresh.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/remote/next_offers.h"
#include "core/server_clock.h"
#include "data/activity/activity.h"
#include "data/rewards/annexes.h"
#include "data/store/discount.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tokens/token_data.h"
#include "metagame/records/store/special_offer.h"
#include "metagame/records/user/user_state.h"
#include "metagame/session/metagame_handler_client.h"

LIVES_WITH_APPLICATION(SpecialRemoteOfferManager);
REFRESH_AFTER_SYNC(DiscountsRemoteOffers, App::RefreshDiscountsRemoteOffers);

namespace {

using Answer = std::shared_ptr<HandlerResponses::SpecialRemoteOffers>;
using OfferType = SpecialRemoteOfferManager::OfferType;

// The client's method as a plain function, which a feed can keep.
template <auto Method>
TaskPtr<Answer> SpecialOffersFrom() {
  return (App::GetMetagameHandlerClient().*Method)();
}

// When the next offer starts or ends, and the answer no longer tells the truth.
DateTime NextChange(const Answer& answer) {
  // The earliest moment wins. If the next offers are due at midnight, a running offer ends at
  // 18:00 and an announced one starts at 15:00, the answer expires at 15:00. With both lists
  // empty, the time from NextOffersAt stands.
  DateTime next = NextOffersAt();
  for (const auto& offer : answer->offers) next = std::min(next, offer.finishDate);
  for (const auto& offer : answer->futureOffers) next = std::min(next, offer.startDate);
  return next;
}

}  // namespace

SpecialRemoteOfferManager::Kind::Kind(TaskPtr<Answer> (*ask)())
    : feed({.request = ask, .expires = NextChange}) {}

SpecialRemoteOfferManager::SpecialRemoteOfferManager()
    : _discounts(SpecialOffersFrom<&MetagameHandlerClient::GetActiveAllUpgradeDiscountOffers>),
      _vip(SpecialOffersFrom<&MetagameHandlerClient::GetActiveVIPPackOffers>),
      _returnGifts(SpecialOffersFrom<&MetagameHandlerClient::GetRegressionActivities>),
      _recharge(SpecialOffersFrom<&MetagameHandlerClient::GetActiveCumulativeRechargeOffers>),
      _promotions(SpecialOffersFrom<&MetagameHandlerClient::GetActiveStorePackOffers>) {}

void SpecialRemoteOfferManager::OnCreated() {
  // The inner function holds references to the kind and the event beyond this call. That works
  // because both are members of this manager, so only members may be passed here.
  const auto follow = [this](Kind& kind, bool discounted, Event<>& refreshed) {
    kind.feed.Changed.Bind(
        this, [this, &kind, discounted, &refreshed] { Keep(kind, discounted, refreshed); });
  };
  follow(_discounts, true, DiscountsOfferRefreshed);
  follow(_vip, false, VipOfferRefreshed);
  follow(_returnGifts, false, RegressionActivitiesRefreshed);
  follow(_recharge, true, RechargeRefreshed);
  _promotions.feed.Changed.Bind(this, &SpecialRemoteOfferManager::KeepPromotions);
}

void SpecialRemoteOfferManager::Keep(Kind& kind, bool discounted, Event<>& refreshed) {
  // The whole kind is replaced by fresh copies, so an offer absent from the answer disappears. A
  // pointer handed out earlier still holds its old copy and does not follow the change.
  kind.offers.clear();
  for (const Offer& offer : kind.feed.Data()->offers) {
    const OfferPtr& kept = kind.offers.emplace_back(std::make_shared<Offer>(offer));
    if (discounted) kept->Discount = std::make_shared<SimpleDiscount>(offer.discountsValue);
  }
  // The joint lists must be rebuilt before the event is raised, because listeners query them at
  // once, as the controller does through ActiveDiscountOffers.
  Gather();
  refreshed.Raise();
}

void SpecialRemoteOfferManager::Gather() {
  // The order of the kinds matters: lookups by type return the first match, so an earlier kind
  // wins over a later one.
  _remoteOffers.clear();
  for (const Kind* kind : {&_discounts, &_vip, &_returnGifts, &_recharge})
    std::ranges::copy(kind->offers, std::back_inserter(_remoteOffers));
  _futureOffers.clear();
  for (const Kind* kind : {&_discounts, &_promotions}) {
    // This runs after the answer of whichever kind comes first, when the other feeds may still
    // have no data to read.
    if (!kind->feed.HasData()) continue;
    for (const Offer& offer : kind->feed.Data()->futureOffers) {
      if (offer.Type() != OfferType::STORETANKSHRED)
        _futureOffers.push_back(std::make_shared<Offer>(offer));
    }
  }
}

// The promotions are not offers of their own: they change what the store's packs bring.
void SpecialRemoteOfferManager::KeepPromotions() {
  // Both records start out blank, so a promotion that the new answer no longer contains is cleared
  // instead of keeping its old dates.
  HandlerResponses::Metagame::DoubleActivity event;
  User::TankShredHasActiveTime shreds{DateTime().ToString(), DateTime().ToString()};
  const auto keep = [&](const Offer& offer) {
    const DateTime start = offer.startDate, end = offer.finishDate;
    switch (offer.Type()) {
      case OfferType::STOREHARD:
        event.hardStartDate = start, event.hardEndDate = end, event.hardDiscount = offer.discount;
        break;
      case OfferType::STORESOFT:
        event.softStartDate = start, event.softEndDate = end, event.softDiscount = offer.discount;
        break;
      case OfferType::STOREAMMO:
        event.ammoStartDate = start, event.ammoEndDate = end, event.discount = offer.discount;
        break;
      case OfferType::STORECHEST:
        event.chestStartDate = start, event.chestEndDate = end, event.discount = offer.discount;
        break;
      case OfferType::STORETANKSHRED:
        shreds = {start.ToString(), end.ToString()};
        break;
      default:
        break;
    }
  };
  // An announced one counts from its first second on, unless another of its kind still runs.
  std::ranges::for_each(_promotions.feed.Data()->futureOffers, keep);
  // The running offers go second and overwrite the announced ones. If one STORECHEST offer runs
  // until the 5th and another is announced for the 10th, the 5th is kept as the end. Among several
  // of one type in the same list, the last one counts.
  std::ranges::for_each(_promotions.feed.Data()->offers, keep);
  App::Activity()._doubleActivity = event;
  App::Activity().TankShredHasActiveTime = shreds;
  Gather();
  // The controller need not exist at this moment. When it does, the activity data and the joint
  // lists are already up to date before it is called.
  if (auto* promotions = App::Find<DoubleActivityController>()) {
    promotions->UpdateTimes();
    promotions->ShowPopup();
  }
}

bool SpecialRemoteOfferManager::IsValid(const Offer* offer) {
  return offer && offer->enabled && ServerClock::IsWithin(offer->startDate, offer->finishDate);
}

SpecialRemoteOfferManager::OfferPtr SpecialRemoteOfferManager::Find(UniqueId id) const {
  // Validity is not tested here, so an offer that has ended or is disabled can be found as well.
  const auto found = std::ranges::find(_remoteOffers, id, &Offer::id);
  return found == _remoteOffers.end() ? nullptr : *found;
}

std::vector<SpecialRemoteOfferManager::OfferPtr> SpecialRemoteOfferManager::ReturnGifts() const {
  return _returnGifts.offers;
}

std::vector<SpecialRemoteOfferManager::OfferPtr> SpecialRemoteOfferManager::ActiveDiscountOffers()
    const {
  std::vector<OfferPtr> active;
  std::ranges::copy_if(_remoteOffers, std::back_inserter(active), [](const OfferPtr& offer) {
    const OfferType type = offer->Type();
    return IsValid(offer.get()) && (type == OfferType::UPGRADE || type == OfferType::UPGRADECLAIM ||
                                    type == OfferType::TANK);
  });
  return active;
}

SpecialRemoteOfferManager::OfferPtr SpecialRemoteOfferManager::GetOfferBuyType(
    OfferType type) const {
  const auto found = std::ranges::find_if(_remoteOffers, [type](const OfferPtr& offer) {
    return offer->Type() == type && IsValid(offer.get());
  });
  return found == _remoteOffers.end() ? nullptr : *found;
}

SpecialRemoteOfferManager::OfferPtr SpecialRemoteOfferManager::ActiveVIPOffer() const {
  return GetOfferBuyType(OfferType::VIPPACK);
}

SpecialRemoteOfferManager::OfferPtr SpecialRemoteOfferManager::ActiveRegressionActivities() const {
  return GetOfferBuyType(OfferType::RegressionActivities);
}

SpecialRemoteOfferManager::OfferPtr SpecialRemoteOfferManager::ActiveRecharge() const {
  return GetOfferBuyType(OfferType::RECHARGE);
}

SpecialRemoteOfferManager::OfferPtr SpecialRemoteOfferManager::ActiveTank() const {
  return GetOfferBuyType(OfferType::TANK);
}

bool SpecialRemoteOfferManager::Any(const std::vector<OfferType>& types) const {
  return std::ranges::any_of(types,
                             [this](OfferType type) { return GetOfferBuyType(type) != nullptr; });
}

bool SpecialRemoteOfferManager::HasTierSpecialRemoteOffer(OfferType type, int tier) const {
  return Condition(GetOfferBuyType(type).get(), tier);
}

// An empty tier list means every tier. With tiers 5 and 6 listed, tier 7 is refused; with none
// listed, it is accepted.
bool SpecialRemoteOfferManager::Condition(const Offer* offer, int tier) {
  return offer &&
         (offer->activeTankTier.empty() || std::ranges::count(offer->activeTankTier, tier) > 0);
}

std::shared_ptr<const IDiscount> SpecialRemoteOfferManager::DiscountOn(OfferType type,
                                                                       int tier) const {
  // The search goes on past a valid offer that does not cover the tier. With one offer for tier 3
  // and a later one for tier 5, a tier 5 item gets the second one's discount.
  for (const OfferPtr& offer : _remoteOffers) {
    if (offer->Type() == type && IsValid(offer.get()) && Condition(offer.get(), tier))
      return offer->Discount;
  }
  return nullptr;
}

std::shared_ptr<const IDiscount> SpecialRemoteOfferManager::For(const IBuyable& buyable) const {
  if (const auto* part = dynamic_cast<const BuyablePartUpgrade*>(&buyable))
    return DiscountOn(OfferType::UPGRADE, part->Tank()->Tier());
  if (const auto* tank = dynamic_cast<const TankItem*>(&buyable))
    return DiscountOn(OfferType::TANK, tank->Tier());
  return nullptr;
}

std::shared_ptr<const IDiscount> SpecialRemoteOfferManager::Matches(const IBuyable& buyable,
                                                                    bool claim) const {
  const auto* part = dynamic_cast<const BuyablePartUpgrade*>(&buyable);
  // Only a part upgrade has a separate discount for claiming. A tank gets its usual discount even
  // when claim is set.
  return claim && part ? DiscountOn(OfferType::UPGRADECLAIM, part->Tank()->Tier()) : For(buyable);
}

bool SpecialRemoteOfferManager::AwaitsDiscountOn(const IBuyable& buyable) const {
  // Only the two sorts of item that For can discount ever have to wait; for others the answer is
  // already known to be null.
  return _discounts.feed.IsRefreshing() && (dynamic_cast<const BuyablePartUpgrade*>(&buyable) ||
                                            dynamic_cast<const TankItem*>(&buyable));
}

const User::AccRechargeActivity* SpecialRemoteOfferManager::GetRechargeActivity() {
  const OfferPtr offer = ActiveRecharge();
  // After an event has ended, the one built last is still returned; it is null only if none was
  // ever built.
  if (!offer) return _rechargeActivity.get();
  // Each call during a running event builds a new object and releases the former one, so callers
  // must not hold on to the returned pointer across calls.
  _rechargeActivity = std::make_shared<User::AccRechargeActivity>();
  _rechargeActivity->startDate = offer->startDate.ToString();
  _rechargeActivity->endDate = offer->finishDate.ToString();
  for (const auto& gear : offer->gears)
    _rechargeActivity->content1.push_back(
        {offer->id, offer->stateId, gear.target, Utils::ConvertLocalAnnex(gear.rewards)});
  return _rechargeActivity.get();
}

std::optional<HandlerResponses::UserAccRechargeData> SpecialRemoteOfferManager::RechargeData()
    const {
  const OfferPtr offer = ActiveRecharge();
  if (!offer) return std::nullopt;
  HandlerResponses::UserAccRechargeData data;
  // The player's own progress may be absent from the offer, and then the sum keeps its initial
  // value.
  if (offer->dyData && offer->dyData->recharge)
    data.totalRecharge = offer->dyData->recharge->totalPoints;
  for (const auto& gear : offer->gears) data.receivedRewards.push_back(gear.target);
  return data;
}

TimeSpan SpecialRemoteOfferManager::GetRechargeRemainingTime() const {
  const OfferPtr offer = ActiveRecharge();
  // The smallest possible span stands for no event, so a test for time left fails without a
  // separate check.
  return offer ? offer->finishDate - ServerClock::Now()
               : TimeSpan::FromTicks(std::numeric_limits<int64_t>::min());
}

bool SpecialRemoteOfferManager::HasRewardUpgrageToken(const TokenItem& token) {
  // As the last event outlives its end here, its tokens are still found after it is over.
  const User::AccRechargeActivity* activity = GetRechargeActivity();
  return activity && std::ranges::any_of(activity->content1, [&](const auto& step) {
           return std::ranges::any_of(step.rewards.tokens, [&](const TokenItemReward& reward) {
             return IdOf(reward.tankTokenData) == token.UniqueId();
           });
         });
}

void SpecialRemoteOfferManager::Refresh(Kind& kind, Event<>* failed) {
  kind.feed.Refresh()->OnFinished(this, [failed](const Framework::Task<bool>& refreshed) {
    // Without this, a listener waiting for the event would hear nothing after a failure. A task
    // that ends without a result counts as failed too. The offers are unchanged in that case.
    if (failed && !refreshed.ResultOr(false)) failed->Raise();
  });
}

void SpecialRemoteOfferManager::RefreshUpgradeDiscountOffers() {
  // Cleared before the request, so that a battle which sets it while the answer is on its way is
  // not forgotten.
  NeedRefreshUpgradeDisountOffer = false;
  Refresh(_discounts);
}

void SpecialRemoteOfferManager::RefreshVIPPackOffers() { Refresh(_vip, &VipOfferRefreshed); }

void SpecialRemoteOfferManager::RefreshRegressionActivities() {
  Refresh(_returnGifts, &RegressionActivitiesRefreshed);
}

void SpecialRemoteOfferManager::RefreshRechargeOffers() { Refresh(_recharge); }
void SpecialRemoteOfferManager::RefreshRechargeRebateOffers() { Refresh(_promotions); }

void SpecialRemoteOfferManager::RefreshOffers() {
  RefreshUpgradeDiscountOffers();
  RefreshVIPPackOffers();
  RefreshRegressionActivities();
  RefreshRechargeOffers();
  RefreshRechargeRebateOffers();
}

void SpecialRemoteOfferManager::TryRefreshOffers() {
  // While a valid upgrade discount is known nothing is requested, and the flag stays set for a
  // later call.
  if (NeedRefreshUpgradeDisountOffer) TryRefreshUpgradeDiscountOffers();
  TryRefreshVIPPackOffers();
  TryRegressionActivities();
}

void SpecialRemoteOfferManager::TryRefreshUpgradeDiscountOffers() {
  // A valid TANK offer does not count here, although the same request brings it.
  if (!Any({OfferType::UPGRADE, OfferType::UPGRADECLAIM})) RefreshUpgradeDiscountOffers();
}

void SpecialRemoteOfferManager::TryRefreshVIPPackOffers() {
  if (!ActiveVIPOffer()) RefreshVIPPackOffers();
}

void SpecialRemoteOfferManager::TryRegressionActivities() {
  if (!ActiveRegressionActivities()) RefreshRegressionActivities();
}

void SpecialRemoteOfferManager::TryRefreshRechargeOffers() {
  if (!ActiveRecharge()) RefreshRechargeOffers();
}

void SpecialRemoteOfferManager::Remove(const std::vector<UniqueId>& ids) {
  // The offers must leave their kinds, since Gather would otherwise copy them back. The feeds'
  // answers stay untouched, so a removed offer returns if a later answer still contains it. No
  // event is raised, so callers have to tell the views themselves.
  for (Kind* kind : {&_discounts, &_vip, &_returnGifts, &_recharge})
    std::erase_if(kind->offers,
                  [&](const OfferPtr& offer) { return std::ranges::count(ids, offer->id) > 0; });
  Gather();
}

void App::RefreshRechargeRebateOffers() {
  Log::Info("Refreshing RefreshRechargeRebateActivity metadata");
  // Inside App this name finds the accessor function, not the class, so the call reaches the one
  // shared manager.
  SpecialRemoteOfferManager().RefreshRechargeRebateOffers();
}

void App::RefreshDiscountsRemoteOffers() {
  Log::Info("Refreshing discounts remote offers");
  // This is the function registered to run after a sync, and it sends all five requests,
  // promotions included.
  SpecialRemoteOfferManager().RefreshOffers();
}
