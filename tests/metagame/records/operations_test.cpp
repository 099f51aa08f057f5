/*
 * Checks the small decisions that records take from their own fields: war scores, windows of time,
 * help requests, kinds parsed from text, and printed assets. Each test sets the few fields that
 * matter and leaves the others at their defaults. Time limits are laid exactly on
 * ServerClock::Now(), so the tests need a clock that stands still between two readings.
 */
#include "core/server_clock.h"
#include "engine/fields/mapping.h"
#include "metagame/records/clans/clan_help.h"
#include "metagame/records/clans/clan_store.h"
#include "metagame/records/clans/clan_war.h"
#include "metagame/records/competition/tournament.h"
#include "metagame/records/events/check_in.h"
#include "metagame/records/events/integral_shop.h"
#include "metagame/records/game_data/military_merit.h"
#include "metagame/records/store/special_offer.h"
#include "metagame/records/store/user_offers.h"
#include "support/engine/world_test.h"

namespace HandlerResponses {
namespace {

using Records = WorldTest;

TEST_F(Records, SynchronisedWinsRaiseTheWarScore) {
  struct Case {
    int bonus, wins, score;
    int64_t expected;
  };
  // Each win adds bonus percent of the score: 1000 with two wins at 25 gives 1000 + 500. Halves go
  // to the even neighbour, so 10.5 becomes 10 and 7.5 becomes 8. No wins are set for the opponent,
  // whose score therefore stays as it is.
  for (const auto [bonus, wins, score, expected] :
       {Case{25, 2, 1000, 1500}, {50, 1, 7, 10}, {50, 1, 5, 8}, {50, 0, 7, 7}}) {
    Clans::ClanWarResult war;
    war.clanSyncBattleWins = wins;
    war.clanScore = war.opponentScore = score;
    EXPECT_EQ(war.ClanModifiedScore(bonus), expected);
    EXPECT_EQ(war.OpponentModifiedScore(bonus), score);
  }
}

TEST_F(Records, WindowsOfTimeAtTheirVeryEnds) {
  const DateTime now = ServerClock::Now(), later = now.AddHours(1);
  // The start belongs to the window and the end does not: an event that starts now is active, one
  // that ends now is over, and a card that expires now has run out.
  EXPECT_TRUE((CheckInEvent{.startDate = now, .endDate = later}.Active()));
  EXPECT_FALSE((CheckInEvent{.endDate = now}.Active()));
  EXPECT_FALSE(Clans::ClanUserCard{.expire = now}.Active());
  // Without an end of its own an offer lasts 48 hours from its start; without a start it has no
  // end either.
  EXPECT_EQ(UserOfferMetadata{.startsAt = now}.EndDate(), now.AddHours(48));
  EXPECT_FALSE(UserOfferMetadata().EndDate());

  const TimeSpan day = TimeSpan::FromDays(1);
  EXPECT_TRUE(UserTournament().IsFree(day));
  // Played 23 hours ago with a period of 24, so one hour is left. A full day after the last game
  // it is free again, as it is for somebody who has not played.
  EXPECT_EQ(
      UserTournament{.lastFreeTournamentPlayedDate = now.AddHours(-23)}.TimeUntilNextFree(day),
      TimeSpan::FromHours(1));
  EXPECT_TRUE(UserTournament{.lastFreeTournamentPlayedDate = now - day}.IsFree(day));
}

TEST_F(Records, HelpGoesToOpenRequestsOfOthers) {
  const UniqueId self = UniqueId::Generate();
  // Unlike the windows above, a request that expires at this very moment is still open, and 4 of 5
  // helps leave room for one more.
  ClanHelpRequest request{.expiresAt = ServerClock::Now(), .helpsMax = 5, .helpsReceived = 4};
  EXPECT_TRUE(request.CanGiveHelp(self));
  EXPECT_FALSE(request.CanGiveHelp(request.requester.publicId));
  request.helpsReceived = 5;
  EXPECT_FALSE(request.CanGiveHelp(self));
  // Helps are set back to 0 so that the expiry, now one second past, is the sole reason to refuse.
  request.helpsReceived = 0;
  request.expiresAt = request.expiresAt.AddSeconds(-1);
  EXPECT_FALSE(request.CanGiveHelp(self));
}

TEST_F(Records, KindsAreParsedWithTheirOwnFallbacks) {
  EXPECT_EQ(SpecialRemoteOffer{.type = "xspeed"}.Type(), SpecialOfferType::UPGRADECLAIM);
  EXPECT_EQ(SpecialRemoteOffer{.type = "Tank"}.Type(), SpecialOfferType::NONE);
  EXPECT_FALSE(SpecialRemoteOffer{.type = "vipPack"}.GetDyData());
  EXPECT_TRUE(SpecialRemoteOffer{.type = "tank"}.GetDyData());
  // The same text gives different kinds: an IntegralMission falls back to login for kills, while
  // the daily mission knows it.
  EXPECT_EQ(IntegralMission{.type = "kills"}.TypeData(), IntegralMissionType::login);
  EXPECT_EQ(IntegralMission{.type = "prop"}.TypeData(), IntegralMissionType::prop);
  EXPECT_EQ(Metagame::DailyMilitaryMeritMission{.type = "kills"}.Type(),
            IntegralMissionType::kills);
  EXPECT_FALSE(Clans::ClanUserCard{.cardType = "Decorate"}.CardType());
  // Two in the morning at an offset of two hours is midnight UTC.
  EXPECT_EQ(IntegralStore{.startDate = "2026-03-01T02:00:00+02:00"}.StartDate(),
            DateTime(2026, 3, 1));
  EXPECT_FALSE(IntegralStore().StartDate());
}

TEST_F(Records, AssetsKeepAnUnsignedChecksumAndTheirOrder) {
  // The checksum 4000000000 doesn't fit a signed 32-bit int. The prefabs keep b before a, and the
  // absent fileId is printed as 0.
  const auto assets =
      FromJson<AssetsData>(Json::Parse(R"({"bundleData": {"hash": "h", "crc": 4000000000},
      "prefabsData": {"b": {"guid": "x", "fileId": -1}, "a": {"guid": "y"}}})")
                               .value());
  EXPECT_EQ(assets.value().ToString(),
            "[AssetsData: bundleData.hash=h, bundleData.crc=4000000000, "
            "prefabsData={b=[AssetId] guid: x, fileId: -1;a=[AssetId] guid: y, fileId: 0}]");
}

}  // namespace
}  // namespace HandlerResponses
