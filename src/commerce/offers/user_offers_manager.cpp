/*
 * Holds two lists of offers fetched from the server, one for tank tiers and one for military
 * ranks, and answers questions about them. Each list sits in a feed, whose change is passed on as
 * an event of the manager. Queries read the answer that the feed holds at that moment and treat a
 * missing answer as an empty list. A purchase goes through `App::BuyOfferedPack`. Once it is paid,
 * the held offer is marked as claimed before the purchase event is raised, so that listeners no
 * longer find it among the active ones.
 */
#include "commerce/offers/user_offers_manager.h"

#include <algorithm>

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/session.h"
#include "app/sync/refresh.h"
#include "commerce/offers/date_time_recorder.h"
#include "commerce/offers/personal/tier_offer_rewards_deliver_controller.h"
#include "commerce/offers/remote/next_offers.h"
#include "commerce/purchase_analytics.h"
#include "core/text/amount_texts.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_item.h"
#include "engine/base/log.h"
#include "garage/rewards/claims/garage_home_claim_reward_controller.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"

LIVES_WITH_APPLICATION(UserOffersManager);
REFRESH_AFTER_SYNC(UserOffers, App::RefreshUserOffers);

namespace {

using UserOffer = UserOffersManager::Offer;

// The client's clock may differ slightly from the server's.
constexpr TimeSpan kUserOfferMargin = TimeSpan::FromSeconds(5);

// The margin widens both ends: an offer that starts at 12:00:00 counts from 11:59:55. `EndDate` is
// dereferenced only after `startsAt` has been found set, so the order of the tests matters.
bool IsRunningTierOffer(const UserOffer& offer) {
  const DateTime now = App::ServerTime();
  return !offer.claimedAt && offer.startsAt && *offer.startsAt - kUserOfferMargin <= now &&
         now <= *offer.EndDate() + kUserOfferMargin;
}

// The length comes from the pack and not from the offer's `EndDate`, so an offer whose pack is not
// in the catalogue does not run.
bool IsRunningRankOffer(const UserOffer& offer) {
  const Def<PackItemData> pack = App::Packs().Get(offer.packId);
  return !offer.claimedAt && offer.startsAt && pack &&
         *offer.startsAt + pack->ExpirationTime() >= App::ServerTime();
}

const std::vector<UserOffer>& ListIn(const std::shared_ptr<HandlerResponses::UserOffers>& answer) {
  // Callers get a reference, so the empty list has to outlive the call.
  static const std::vector<UserOffer> kNone;
  return answer ? answer->offers : kNone;
}

// The result points into the answer's own list and is valid only as long as that answer is held
// and its list unchanged.
UserOffer* FindByPack(const std::shared_ptr<HandlerResponses::UserOffers>& answer, UniqueId pack) {
  if (!answer) return nullptr;
  const auto found = std::ranges::find(answer->offers, pack, &UserOffer::packId);
  return found == answer->offers.end() ? nullptr : &*found;
}

// When the offers must be fetched again, because an offer ends or the server may start a new one.
DateTime NextTurn(const std::shared_ptr<HandlerResponses::UserOffers>& answer) {
  // Starts from the server's next turn and moves it forward to the earliest end. With a turn at
  // 18:00:00 and an offer that ends at 15:00:00, the result is 15:00:05.
  DateTime next = NextOffersAt();
  for (const UserOffer& offer : ListIn(answer)) {
    // The default date only stands in for an offer without an end. Such an offer is not running,
    // so the next line ignores the value.
    const DateTime gone = offer.EndDate().value_or(DateTime()) + kUserOfferMargin;
    if (IsRunningTierOffer(offer)) next = std::min(next, gone);
  }
  return next;
}

// The server says the same in its next answer.
void MarkClaimed(UserOffer* offer) {
  // Both running tests refuse a claimed offer, so it leaves the active lists at once.
  if (offer) offer->claimedAt = App::ServerTime();
}

}  // namespace

UserOffersManager::UserOffersManager()
    : _offers({.request =
                   [this] {
                     // The exchange gives the tier to one request and resets it to 0, so later
                     // routine fetches do not ask for that tier again.
                     return App::GetMetagameHandlerClient().GetUserOffers(
                         std::exchange(_tankTier, 0));
                   },
               .expires = NextTurn}),
      _militaryRankOffers(
          {.request = [] { return App::GetMetagameHandlerClient().GetUserMilitaryRankOffers(); }}) {
}

void UserOffersManager::OnCreated() {
  _offers.Changed.Bind(this, [this] { OffersRefreshed.Raise(); });
  _militaryRankOffers.Changed.Bind(this, [this] {
    // Those that have not started come last.
    std::ranges::stable_sort(_militaryRankOffers.Data()->offers, std::greater(), &Offer::startsAt);
    // Raised after the sort, because `MilitaryRankActiveOffers` keeps the order that it finds.
    MilitaryRankOffersRefreshed.Raise();
  });
}

void UserOffersManager::RefreshOffers(std::function<void()> refreshed, bool, int tankTier) {
  // Stored before the refresh, because the request reads `_tankTier` when it is made. A tier of 0
  // leaves an earlier one waiting for its request.
  if (tankTier > 0) _tankTier = tankTier;
  const TaskPtr<bool> answered = tankTier > 0 ? _offers.RefreshAnew() : _offers.Refresh();
  if (refreshed) {
    answered->OnFinished(this, [refreshed](Framework::Task<bool>& answer) {
      if (answer.ResultOr(false)) refreshed();
    });
  }
}

void UserOffersManager::BuyRefreshMilitaryRankOffers() { _militaryRankOffers.Refresh(); }

const std::vector<UserOffer>& UserOffersManager::Offers() const { return ListIn(_offers.Data()); }

// Returns copies, which stay valid when the feed gets a new answer. Offers of the same tier keep
// the server's order: tiers 5, 8, 5 come out as 8, 5, 5.
std::vector<UserOffer> UserOffersManager::ActiveOffers() const {
  std::vector<Offer> active;
  std::ranges::copy_if(Offers(), std::back_inserter(active), IsRunningTierOffer);
  std::ranges::stable_sort(active, std::greater(),
                           [](const Offer& offer) { return GetOfferTier(&offer); });
  return active;
}

// Goes by the server's order and not by tier: with tiers 5 and 8 running in that order, this gives
// 5, while `ActiveOffers` begins with 8.
const UserOffer* UserOffersManager::ActiveOffer() const {
  const auto found = std::ranges::find_if(Offers(), IsRunningTierOffer);
  return found == Offers().end() ? nullptr : &*found;
}

std::optional<UniqueId> UserOffersManager::ActiveOfferUniqueId() const {
  const Offer* offer = ActiveOffer();
  return offer ? std::optional(offer->packId) : std::nullopt;
}

// Finds claimed and ended offers too, so a result does not mean that the offer is running.
const UserOffer* UserOffersManager::GetOfferByPackId(UniqueId packId) const {
  return FindByPack(_offers.Data(), packId);
}

std::vector<UserOffer> UserOffersManager::MilitaryRankActiveOffers() const {
  std::vector<Offer> active;
  std::ranges::copy_if(ListIn(_militaryRankOffers.Data()), std::back_inserter(active),
                       IsRunningRankOffer);
  return active;
}

const UserOffer* UserOffersManager::GetMilitaryRankOfferByPackId(UniqueId packId) const {
  return FindByPack(_militaryRankOffers.Data(), packId);
}

// The tier is the single digit in the fifth place of the asset name: "ABCD7x" gives 7. A null
// pack, a shorter name or another character there gives -1.
int UserOffersManager::TierOfPack(const Def<PackItemData>& pack) {
  constexpr size_t kTierPlace = 4;
  const std::string_view name = pack ? pack->AssetName() : std::string_view();
  const char digit = name.size() > kTierPlace ? name[kTierPlace] : ' ';
  return digit >= '0' && digit <= '9' ? digit - '0' : -1;
}

int UserOffersManager::GetOfferTier(const Offer* offer) {
  return offer ? TierOfPack(App::Packs().Get(offer->packId)) : 0;
}

// A pack without a tier is named after the rank that opens it.
std::string UserOffersManager::OfferTitle(const PackItem& pack) {
  // Both -1 and a digit of 0 fall through to the title with a rank.
  if (const int tier = TierOfPack(pack.Data()); tier > 0)
    return pack.OriginalTitleWithParams({Utils::IntToRoman(tier)});
  // A pack that no rank opens takes the rank at score 0.
  const Def<RankData> rank = pack.UnlockedRank() ? pack.UnlockedRank() : App::Ranks().GetByScore(0);
  return pack.OriginalTitleWithParams({rank->TitleWithoutGrade()});
}

std::string UserOffersManager::MilitaryRankOfferTitle(const PackItem& pack) {
  const auto tank = pack.FirstTankReward();
  return tank ? pack.OriginalTitleWithParams({tank->Title()}) : "";
}

void UserOffersManager::SawOffer(const Offer* offer) {
  if (!offer) return;
  const UniqueId pack = offer->packId;
  // The caller may pass a copy, so the count goes to the held offer with the same pack. The server
  // is told even if none is held.
  if (Offer* held = FindByPack(_offers.Data(), pack)) ++held->popupShowCount;
  App::GetMetagameHandlerClient().SawUserOfferPopup(pack);
}

bool UserOffersManager::GetTierOfferIsCanShow(UniqueId pack) const {
  // The key includes the player, so a popup shown to one account can still be shown to another in
  // the same run.
  return !_tankOfferDisplayed.contains({App::UserProfile().PublicId(), pack});
}

void UserOffersManager::SetTierOfferDiaplayed(UniqueId pack) {
  _tankOfferDisplayed.insert({App::UserProfile().PublicId(), pack});
}

void UserOffersManager::BuyTierOffer(std::shared_ptr<PackItem> pack, Currency currency,
                                     OfferResult finished) {
  // The callback holds its own copy of `pack`, which keeps the pack alive until the order is
  // finished. `finished` gets the order whether or not it was paid.
  App::BuyOfferedPack(pack, currency, [=, this](const OrderPtr& order) {
    if (App::WasPaid(order)) {
      const UniqueId id = pack->UniqueId();
      // Looked up only now, since the list may have been replaced while the payment ran.
      if (const Offer* offer = GetOfferByPackId(id)) {
        DateTimeRecorder::SaveUserOffer(*offer, {});
        Analytics::TierOfferBuy(Analytics::TierOfferOf(*offer));
      }
      // The mark comes before the new fetch, so the offer is gone from the active ones while the
      // answer is still on its way.
      MarkClaimed(FindByPack(_offers.Data(), id));
      RefreshOffers({}, true, 0);
      TierOfferBought.Raise(id);
      const App::PackAmounts amounts = App::AmountsOf(*pack->Data());
      if (auto* rewards = App::Find<TierOfferRewardsDeliverController>())
        rewards->DeliverRewards(pack->Data(), amounts.hard, amounts.soft, amounts.tech);
    }
    if (finished) finished(order);
  });
}

void UserOffersManager::BuyMilitaryRankOffer(std::shared_ptr<PackItem> pack, Currency currency,
                                             OfferResult finished) {
  const auto tank = pack->FirstTankReward();
  // Has to be tested before the purchase, because afterwards the player may already own the tank.
  const bool isNew = tank && !App::UserProfile().HasTank(tank->Data());
  App::BuyOfferedPack(pack, currency, [=, this](const OrderPtr& order) {
    if (App::WasPaid(order)) {
      const UniqueId id = pack->UniqueId();
      if (const Offer* offer = GetMilitaryRankOfferByPackId(id))
        Analytics::TierOfferBuy(Analytics::TierOfferOf(*offer));
      // No fetch follows here, unlike for a tier offer, so this mark alone takes the offer out of
      // `MilitaryRankActiveOffers` until the next answer.
      MarkClaimed(FindByPack(_militaryRankOffers.Data(), id));
      MilitaryRankOfferBought.Raise(id);
      MilitaryRankOfferRefreshed.Raise();
      if (auto* rewards = App::Find<GarageHomeClaimRewardController>())
        rewards->DeliverPackItemDataRewards(*pack, isNew);
    }
    if (finished) finished(order);
  });
}

void App::RefreshUserOffers() {
  Log::Info("Refreshing user offers");
  UserOffersManager().RefreshOffers(nullptr, true, 0);
}

void App::RefreshUserMilitaryRankOffers() {
  Log::Info("Refreshing user Military Rank offers");
  UserOffersManager().RefreshMilitaryRankOffers();
}
