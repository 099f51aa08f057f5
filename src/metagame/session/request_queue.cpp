/*
 * Sorts requests by route and body into the fetches of a connect and everything else, and tells
 * whether queued requests are still waiting. The routes needed soon count as fetches of a connect
 * too, so a route has to stand in only one of the two tables.
 */
#include "metagame/session/request_queue.h"

#include <algorithm>

#include "engine/world/world.h"

bool RequestQueue::IsNeededSoon(std::string_view route) {
  // Must stay in ascending order, as must the table below, or the binary search can miss a route
  // that is listed.
  static constexpr std::string_view kRoutes[] = {
      "metagame.championshipHandler.getActiveChampionships",
      "metagame.eventHandler.getSpecialOffers2",
      "metagame.gashaponHandler.getMetadata",
      "metagame.metagameHandler.getCheckinInfo",
      "metagame.metagameHandler.getDailyCheckinResponse",
      "metagame.metagameHandler.getMissions",
      "metagame.metagameHandler.getUserEmails",
      "metagame.teamHandler.getTeamTime",
      "metagame.towerOfFortuneHandler.getMetadata"};
  return std::ranges::binary_search(kRoutes, route);
}

bool RequestQueue::IsFetchOfConnect(std::string_view route, const Json& body) {
  static constexpr std::string_view kLaterRoutes[] = {
      "metagame.championshipHandler.getActiveChampionshipEntry",
      "metagame.clanHandler.getClanMission",
      "metagame.clanHandler.getUserClanClaimHistory",
      "metagame.commanderHandler.getUserCommander",
      "metagame.eventHandler.getEvents",
      "metagame.eventHandler.getSpecialOffers",
      "metagame.integralStoreHandler.getMetadata",
      "metagame.metagameHandler.getEventNoticeEmails",
      "metagame.metagameHandler.getMilitaryMerit",
      "metagame.metagameHandler.getPiggyBank",
      "metagame.metagameHandler.getUsersBetweenPositionsInGlobalRanking",
      "metagame.offersHandler.getUserNotPayOffers",
      "metagame.offersHandler.getUserTankOffers",
      "metagame.offersHandler.getUserTierOffers",
      "metagame.offersHandler.getUserWaraidOffers",
      "metagame.storeHandler.getActiveFreeItem",
      "metagame.storeHandler.getActiveOfferStreakEvents",
      "metagame.storeHandler.getActiveRemoteOffers"};
  // The body outweighs the route: "getCheckinInfo" is in a table, yet with a true
  // "claimTodayReward" the result is false.
  return !body["claimTodayReward"].AsBool() &&
         (IsNeededSoon(route) || std::ranges::binary_search(kLaterRoutes, route));
}

Turn RequestQueue::AfterChanges() {
  // The queue itself holds one reference, so a count of 1 means that nothing waits. With two
  // requests waiting it is 3, which gives `Queued`.
  return Service<RequestQueue>().waiting.use_count() > 1 ? Turn::Queued : Turn::Free;
}
