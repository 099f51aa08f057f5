// The championship without its windows: from the sign-up to the prize, on a bad line too.
#include "app/clock.h"
#include "data/competitions/championship_rules.h"
#include "events/championship/championship_data.h"
#include "metagame/session/metagame_handler_client.h"
#include "support/game/claims_test.h"

namespace {

using LocalServer::Mishap;

constexpr char kRoutes[] = "metagame.championshipHandler.";

class ChampionshipManagerTest : public ClaimsTest {
 protected:
  ChampionshipManagerTest() { Enter(); }
  ChampionshipManager& Championships() { return App::ChampionshipManager(); }
  std::string Route(std::string_view name) { return kRoutes + std::string(name); }

  void Refresh() {
    bool refreshed = false;
    Championships().ChampionshipsRefreshed.Bind(&Championships(), [&] { refreshed = true; });
    Championships().RefreshChampionships();
    ASSERT_TRUE(PlayUntil([&] { return refreshed; }));
    Championships().ChampionshipsRefreshed.RemoveAll(&Championships());
  }
  void SignUp() {
    bool ended = false;
    Championships().SignUpPlayerInChampionship(Championships().BaseChampionship(),
                                               [&] { ended = true; });
    Championships().SignUpPlayerInChampionship(Championships().BaseChampionship());
    ASSERT_TRUE(PlayUntil([&] { return ended; }));
  }
};

TEST_F(ChampionshipManagerTest, OneChampionshipOfEachTierIsAlwaysOpen) {
  std::set<UniqueId> ids;
  for (int day = 0; day < 3; ++day) {
    Refresh();
    const auto all = Championships().NormalChampionships();
    ASSERT_EQ(all.size(), 3);
    for (int tier = 1; tier <= 3; ++tier) {
      const ChampionshipData& each = *all[tier - 1];
      EXPECT_EQ(each.tier, tier);
      EXPECT_TRUE(each.Signable())
          << each.round1.startDate.ToString() << each.round1.endDate.ToString();
      EXPECT_TRUE(each.Displayable());
      EXPECT_TRUE(each.mode);
      EXPECT_TRUE(ids.insert(each.id).second);
      for (int rank = 1; rank <= each.round2.numberOfPlayers; ++rank)
        EXPECT_FALSE(each.GetPrizes(rank).IsEmpty()) << rank;
      EXPECT_TRUE(each.GetPrizes(each.round2.numberOfPlayers + 1).IsEmpty());
    }
    EXPECT_TRUE(Championships().ChampionshipRunningByEventId("championship"));
    PassTime(TimeSpan::FromDays(1));
    Resync();
  }
}

TEST_F(ChampionshipManagerTest, ASignUpIsPaidOnceAndARefusedOneCostsNothing) {
  Refresh();
  const int before = Profile().SoftCurrency();
  server->Next(Route("signUp"), Mishap::Refuse);
  SignUp();
  Settle();
  EXPECT_FALSE(Championships().IsPlayerSigned());
  EXPECT_EQ(Profile().SoftCurrency(), before);
  ExpectBothSidesAgree();

  SignUp();
  ASSERT_TRUE(Championships().IsPlayerSigned());
  EXPECT_EQ(Profile().SoftCurrency(), before - Championships().PlayerChampionship()->EntryCost());
  const auto entry = Championships().ChampionshipEntry();
  EXPECT_EQ(std::ssize(entry->ranking), entry->round.numberOfPlayers);
  ASSERT_TRUE(PlayUntil([&] { return Championships().IsRankingDataCached(); }));
  ExpectBothSidesAgree();

  // A refresh without an answer changes nothing.
  server->Next(Route("getActiveChampionshipEntry"), Mishap::Refuse);
  Championships().RefreshChampionshipEntry();
  Settle();
  EXPECT_TRUE(Championships().IsPlayerSigned());
}

}  // namespace
