/*
 * Finds out which running events and offers give away drones or trails, and which event a given
 * custom comes from. RunningSources() passes one SourceCollector through the Collect functions;
 * each opens a source when its event is on and fills it with ids. The order of those calls
 * matters, because an earlier source wins when two hold the same id. Sources past their end are
 * dropped last. SourceOf() does not repeat this search: it reads the activity records for patterns
 * and decals, and asks the gear controllers for drones and trails.
 */
#include "garage/customs/customs_sources.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menu_flags.h"
#include "app/session.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/store/store.h"
#include "data/activity/activity.h"
#include "data/clans/palace_reward_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/remote_offer_data.h"
#include "events/gashapon/gashapon_manager.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "events/missions/missions_manager.h"
#include "garage/customs/timed_gear_controllers.h"
#include "metagame/records/events/gashapon.h"
#include "metagame/records/events/integral_shop.h"
#include "metagame/records/events/military_merit.h"
#include "platform/ab_tests/ab_tests.h"
#include "profile/local_profile.h"

namespace {

using HandlerResponses::ConjoinedType;

// Builds the list of sources step by step. Begin() opens a source and the Add() overloads append
// to the latest one, so Begin() must come first: back() on an empty vector is undefined.
class SourceCollector {
 public:
  // Any kind other than Drones is collected as trails.
  explicit SourceCollector(CustomsKind kind) : _drones(kind == CustomsKind::Drones) {}

  // Without an end, the source passes the expiry check in RunningSources() whatever the time is.
  void Begin(ActityCustomsType type, DateTime end = {}) { found.push_back({type, {}, end}); }
  // This overload takes the ids as they are and does not look at the kind, so the caller has to
  // pass ids of the right sort.
  void Add(std::span<const UniqueId> ids) {
    found.back().ids.insert(found.back().ids.end(), ids.begin(), ids.end());
  }
  void Add(const HandlerResponses::Email::Annex& rewards) {
    Add(_drones ? rewards.drones : rewards.trails);
  }
  void Add(const LocalAnnex& rewards) {
    // A generic lambda, because the drone and trail definitions are of different types. Null
    // definitions are skipped.
    const auto add = [this](const auto& definitions) {
      for (const auto& each : definitions) {
        if (each) found.back().ids.push_back(each->UniqueId());
      }
    };
    _drones ? add(rewards.drones) : add(rewards.trails);
  }
  void Add(const Def<PackItemData>& pack) {
    for (const auto& factory : pack->ClaimablesFactories()) {
      // A factory of another type casts to null. A pack that holds both a drone and a trail
      // therefore adds just the one of the collected kind.
      const auto* drone = dynamic_cast<const DronePowerUpFactoryData*>(factory.get());
      const auto* trail = dynamic_cast<const TrailFactoryData*>(factory.get());
      if (_drones && drone && drone->DronePowerUpData())
        found.back().ids.push_back(drone->DronePowerUpData()->UniqueId());
      if (!_drones && trail && trail->TrailData())
        found.back().ids.push_back(trail->TrailData()->UniqueId());
    }
  }

  std::vector<CustomsSource> found;

 private:
  bool _drones;
};

void CollectRecharge(SourceCollector& to) {
  const auto offer = App::SpecialRemoteOfferManager().ActiveRecharge();
  if (!offer) return;
  to.Begin(ActityCustomsType::Recharge, offer->finishDate);
  // The rewards of all the gears go into one source with one end date.
  for (const auto& gear : offer->gears) to.Add(gear.rewards);
}

// The player's profile tells which pass is running and when it ends, while the activity data holds
// the levels and their rewards. The two are joined by round and event id.
void CollectPass(SourceCollector& to) {
  const auto* merit =
      App::UserProfile().GetMilitaryMeritData(User::Activity::MilitaryMeritCategory_0);
  if (!merit) return;
  for (const User::MilitaryMeritData& pass : App::Activity()._militaryMerit) {
    if (pass.round != merit->round || pass.config.eventId != merit->eventId) continue;
    to.Begin(ActityCustomsType::Passport, merit->endDate);
    for (const User::MilitaryMeritContent& level : pass.contents) {
      to.Add(level.rewards);
      // The extra rewards count too, whether or not the player has access to them.
      to.Add(level.extraRewards);
    }
    // The first matching pass is enough; a second match would open another source of the same
    // type.
    return;
  }
}

void CollectSpecialOffers(SourceCollector& to) {
  const auto test =
      ABTestManager::GetConfig<ABTestManager::OffersConfig>(ABTestManager::Test::Offers);
  std::vector<Def<RemoteOfferData>> offers;
  for (const auto& [id, offer] : App::RemoteOffersManager().Offers()) {
    // The checks run from left to right, so an item is created for the store's check just for
    // offers that have passed all the others.
    if (offer->OfferType() == HandlerResponses::SpecialOfferType::SPECIALOFFER &&
        !offer->IsStreakEventOffer() && !offer->Pack().trails.empty() &&
        test.CanShowRemoteOffer(offer->UniqueId()) &&
        App::Store().CanBuy(*offer->CreateRemoteOfferItem()))
      offers.push_back(offer);
  }
  // Lower numbers come first and so win a shared trail: priorities 3, 1, 2 become 1, 2, 3. Equal
  // priorities keep the order of the manager's list.
  std::ranges::stable_sort(offers, {}, &RemoteOfferData::Priority);
  for (const Def<RemoteOfferData>& offer : offers) {
    to.Begin(ActityCustomsType::SpringOffer, offer->End());
    // Adds trails regardless of the collector's kind, which is why RunningSources() skips this
    // function for drones.
    to.Add(offer->Pack().trails);
  }
}

// Runs once for each conjoined type, and the type decides which event the cards name. The packs to
// buy and the packs to claim both count as giving their trails away.
void CollectConjoined(SourceCollector& to, ConjoinedType type) {
  const auto* offer = App::RemoteOffersManager().TryGetValueDate(type);
  if (!offer) return;
  to.Begin(type == ConjoinedType::Activity ? ActityCustomsType::BuyThreeFreeOne
                                           : ActityCustomsType::BuyThreeFreeOneTank,
           offer->finishDate);
  for (const auto* packs : {&offer->buyPacks, &offer->claimPacks}) {
    for (const auto& pack : *packs) to.Add(pack.trails);
  }
}

void CollectPrizeDraw(SourceCollector& to) {
  const auto* draw = App::GashaponManager().Metadata();
  if (!draw) return;
  // No end is given, so the source lasts for as long as the manager has metadata.
  to.Begin(ActityCustomsType::Gashapon);
  for (const auto& prize : draw->gashaponConfig.rewardPool) to.Add(prize.rewards);
}

void CollectPointsWar(SourceCollector& to, CustomsKind kind) {
  const IntegralShopManager& shop = App::IntegralShopManager();
  if (!shop.CanShow()) return;  // Below the event's level, the player can't open it.
  to.Begin(ActityCustomsType::IntegralWarStore);
  for (const auto& prize : shop.Metadata()->lottery.rewardPool) to.Add(prize.rewards);
  for (const Def<PackItemData>& pack : shop.GetAllStorePack()) to.Add(pack);
  // The store sells drones for gems, so a drone that can also be exchanged for points keeps its
  // price.
  if (kind == CustomsKind::Drones) return;
  for (const Def<PackItemData>& pack : shop.GetAllTokenStorePack()) to.Add(pack);
}

void CollectClanMissions(SourceCollector& to) {
  const auto* tiers = App::MissionsManager().ClanMissionReward();
  const std::optional<DateTime> start = App::MissionsManager().GetClan9PalaceMissionStarTime();
  // A missing start counts as already begun. With a start at 12:00, the missions are left out at
  // 11:59 and included from 12:00 on.
  if (!tiers || (start && *start > App::ServerTime())) return;
  to.Begin(ActityCustomsType::ClanMission);
  for (const Def<Clan9PalaceRewardData>& tier : *tiers) to.Add(tier->Reward());
}

// Looks up a pattern or decal. The id must be in one of the two activity lists before the records
// are searched, so a record alone is not enough. The first record that holds the id gives the
// type.
ActityCustomsType InRecords(UniqueId id) {
  if (!std::ranges::count(App::ActivityPatternsList(), id) &&
      !std::ranges::count(App::ActivityDecalsList(), id))
    return ActityCustomsType::Null;
  for (const ActivityCustoms& record : App::ActityCustomsSaveDate()) {
    if (std::ranges::count(record.ids, id)) return record.type;
  }
  return ActityCustomsType::Null;
}

}  // namespace

std::vector<CustomsSource> RunningSources(CustomsKind kind) {
  SourceCollector to(kind);
  CollectRecharge(to);
  if (kind == CustomsKind::Drones) {
    CollectPrizeDraw(to);
  } else {
    CollectPass(to);
    CollectSpecialOffers(to);
    CollectConjoined(to, ConjoinedType::Activity);
    CollectConjoined(to, ConjoinedType::Common);
  }
  CollectPointsWar(to, kind);
  CollectClanMissions(to);
  // An event that has ended may still be listed until its data is refreshed.
  const DateTime now = App::ServerTime();
  // The end itself is already too late: a source that ends at 12:00 is dropped when the server's
  // time is 12:00.
  std::erase_if(to.found, [now](const CustomsSource& source) {
    return source.end.IsSet() && source.end <= now;
  });
  // `found` is a member of a local object, so without the move it would be copied.
  return std::move(to.found);
}

ActityCustomsType SourceOf(CustomsKind kind, UniqueId id) {
  switch (kind) {
    case CustomsKind::Parrern:
    case CustomsKind::Decals:
      return InRecords(id);
    case CustomsKind::Drones:
      return App::Get<DroneDataController>().GetActityType(id);
    case CustomsKind::Trail:
      return App::Get<TrailDataController>().GetActityType(id);
    // Clan cards and flags end up here, as no event is looked up for them.
    default:
      return ActityCustomsType::Null;
  }
}
