// The remote offers and their streaks, the player's own offers, and the rewards of offers.
#include "app/session.h"
#include "core/device/build_info.h"
#include "core/device/region.h"
#include "engine/device/device.h"
#include "engine/world/world.h"
#include "metagame/records/clans/clan_gifts.h"
#include "metagame/records/store/offer_streak.h"
#include "metagame/records/store/user_offers.h"
#include "metagame/records/user/user_profile.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"

namespace Clans = HandlerResponses::Clans;
using HandlerResponses::ChestRewardsContent;
using HandlerResponses::DailyDealOffers;
using HandlerResponses::OfferStreakFinalPrize;
using HandlerResponses::RemoteOffers;
using HandlerResponses::UserOffer;
using HandlerResponses::UserOffers;
using HandlerResponses::UserProfile;

// Each call sends region, locale, platform and version afresh, and protocolVersion carries the app
// version, not a number of its own. The willNotifySawOffer flag goes with SawRemoteOffer below,
// which reports an offer as seen.
Reply<RemoteOffers> MetagameHandlerClient::GetActiveRemoteOffers() {
  return Call<RemoteOffers>({.route = "metagame.storeHandler.getActiveRemoteOffers",
                             .keys = {{"countryCode", ZRV::Region::Id()},
                                      {"locale", ZRV::Region::Locale()},
                                      {"platform", Service<Device>().platform},
                                      {"protocolVersion", ZRV::Core::BuildInfo::AppVersion()},
                                      {"buildNumber", ZRV::Core::BuildInfo::BuildNumber()},
                                      {"willNotifySawOffer", true}},
                             .turn = Turn::Queued});
}

TaskPtr<bool> MetagameHandlerClient::SawRemoteOffer(UniqueId offerId) {
  return CallOk({.route = "metagame.storeHandler.sawRemoteOffer",
                 .keys = {{"offerId", offerId}},
                 .turn = Turn::Queued,
                 .raises = true});
}

// The answer is a record around the list, and the caller gets only its activeEvents, moved into a
// shared vector. A list with no events gives an empty vector, not null.
Reply<std::vector<OfferStreakData>> MetagameHandlerClient::GetActiveOfferStreakEvents() {
  return CallAndRead<std::vector<OfferStreakData>>(
      {.route = "metagame.storeHandler.getActiveOfferStreakEvents", .turn = Turn::QueuedFirst},
      [](const Response& response) {
        return std::make_shared<std::vector<OfferStreakData>>(
            response.Read<OfferStreakEventsList>().activeEvents);
      });
}

// Two ids of the streak are sent, and they are easy to swap: eventId goes out as streakEventId,
// while the streak's own id goes out as streakOfferId.
Reply<OfferStreakFinalPrize> MetagameHandlerClient::CollectOfferStreakFinalPrize(
    const OfferStreakData& streak) {
  return Call<OfferStreakFinalPrize>(
      {.route = "metagame.storeHandler.collectOfferStreakFinalPrize",
       .keys = {{"streakEventId", streak.eventId}, {"streakOfferId", streak.id}}});
}

// Shares its route with ClaimAccumulativeActivityReward. This one sends no target, takes the
// QueuedFirst turn and reads the "response" member as ChestRewardsContent.
Reply<ChestRewardsContent> MetagameHandlerClient::ClaimOfferReward(UniqueId stateId) {
  return Call<ChestRewardsContent>({.route = "metagame.eventHandler.claimOfferReward",
                                    .keys = {{"stateId", stateId}},
                                    .turn = Turn::QueuedFirst,
                                    .member = "response"});
}

// The target is what sets this request apart from ClaimOfferReward on the same route. The
// "response" member is read as another record type here, so the two methods can't stand in for
// each other.
Reply<Clans::OfferRewards> MetagameHandlerClient::ClaimAccumulativeActivityReward(UniqueId stateId,
                                                                                  float target) {
  return Call<Clans::OfferRewards>({.route = "metagame.eventHandler.claimOfferReward",
                                    .keys = {{"stateId", stateId}, {"target", target}},
                                    .turn = Turn::Queued,
                                    .member = "response"});
}

Reply<UserProfile> MetagameHandlerClient::GetAccumulativeActivity() {
  return Call<UserProfile>(
      {.route = "metagame.storeHandler.getCumulativeActivity",
       .turn = Turn::Queued,
       .member = "user"},
      [](UserProfile& record) { App::UserProfile().AccRecharge() = record.cumulativeRecharge; });
}

// The callback only writes to the log and leaves the offers as they were read. It holds the tier
// by value, since it runs after this method has returned.
Reply<UserOffers> MetagameHandlerClient::GetUserOffers(int tankTier) {
  return Call<UserOffers>(
      {.route = "metagame.offersHandler.getUserTierOffers",
       .keys = {{"tankTier", tankTier}},
       .turn = Turn::Queued},
      [tankTier](UserOffers&) {
        Log::Info("Request for metagame.offersHandler.getUserTierOffers successful. | tankTier:{}",
                  tankTier);
      });
}

Reply<UserOffers> MetagameHandlerClient::GetUserMilitaryRankOffers() {
  // Used as the late step, so the line is logged when the request's turn comes and not when the
  // method is called. It changes nothing in the body, but it must return true, or the request
  // would not be sent.
  const auto trace = [](Json&) {
    Log::Info("<color=#ff0000>GetUserRankOffersTask</color>");
    return true;
  };
  return Call<UserOffers>({.route = "metagame.offersHandler.getUserTankOffers",
                           .turn = Turn::QueuedFirst,
                           .late = trace});
}

// The daily deals come from the getUserNotPayOffers route, so that is the name to look for in the
// logs. The callback only logs; the offers go to the caller unchanged.
Reply<DailyDealOffers> MetagameHandlerClient::GetDailyDealOffers() {
  return Call<DailyDealOffers>(
      {.route = "metagame.offersHandler.getUserNotPayOffers", .turn = Turn::Queued},
      [](DailyDealOffers&) {
        Log::Info("Request for offersHandler.getUserNotPayOffers successful.");
      });
}

// The flag getInfo travels under the key "type", as a true or false and not as the name of a kind.
Reply<UserOffer> MetagameHandlerClient::GetUserWaraidOffers(bool getInfo) {
  return Call<UserOffer>({.route = "metagame.offersHandler.getUserWaraidOffers",
                          .keys = {{"type", getInfo}},
                          .turn = Turn::Queued});
}

// Reports the player's own offers, by packId. Remote offers are reported through SawRemoteOffer,
// which has another handler and another key, so an id must go to the method of its own kind.
TaskPtr<bool> MetagameHandlerClient::SawUserOfferPopup(UniqueId packId) {
  return CallOk({.route = "metagame.offersHandler.sawUserOffer",
                 .keys = {{"packId", packId}},
                 .turn = Turn::Queued,
                 .raises = true});
}
