// What battles alone pay for.
#include "data/modes/play_data.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_data.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/players/new_player.h"
#include "support/metagame/server_test.h"

namespace LocalServer {
namespace {

// Plays battles straight on a player's ledger and measures what they bring: how soon his coins
// reach the next tank, and whether one tank in several slots changes the pay. Both tests make a
// new player within a transaction, take his ledger and hand results to `EndBattle`, so no client
// sends anything. `PriceOf` both picks the cheapest tank and sets the charge, so the two cannot
// disagree.
int PriceOf(const Def<TankData>& tank) {
  return tank->BaseStoreInfo().SoftCurrency().OriginalValue();
}

// Of those that his rank unlocks and that cost coins; empty if he owns them all.
Def<TankData> NextTankFor(const Ledger& player) {
  std::vector<Def<TankData>> tanks = Catalogue::Current().tanks.Items();
  // A rank whose needed score he has just reached counts as unlocked: 300 needed with a total of
  // 300 stays in.
  std::erase_if(tanks, [&](const Def<TankData>& tank) {
    return player.Tank(tank->UniqueId()) || tank->RequiresPremium() ||
           tank->UnlockedRank()->ScoreNeeded() > player.user.totalScore;
  });
  // `min` must not be given an empty range, hence the check. Of equally cheap tanks it takes the
  // first.
  return tanks.empty() ? nullptr : std::ranges::min(tanks, {}, PriceOf);
}

// He loses every second battle, and has nothing from chests, missions or calendars.
TEST_F(LocalServerTest, APlayerWhoNeverPaysGetsTankAfterTank) {
  constexpr UniqueId kPlayer = "5ec2e7aa-3333-4333-8333-333333333333"_id;
  constexpr int kScoreOfATier = 60;
  std::vector<int> purchases;
  server->Transact([&](Transaction& transaction) {
    CreatePlayer(transaction, kPlayer, ReadyPlayer{.playsTutorials = true});
    Ledger& player = transaction.LedgerOf(kPlayer);
    const auto play = Catalogue::Current().Find<PlayData>("FreeForAllSaltpan");
    // Odd battles are lost and even ones won. The score follows the best tier he has bought: 60 in
    // tier 1, 120 in tier 2.
    for (int battle = 1, tier = 1; battle <= 40; ++battle) {
      EndBattle(player,
                {.mode = *play->Mode(),
                 .results = Json::Object{{"win", battle % 2 == 0}, {"score", kScoreOfATier * tier}},
                 .play = play});
      const Def<TankData> tank = NextTankFor(player);
      // Coins are kept when they fall short, so they add up over the battles. At most one tank is
      // bought after a battle.
      if (!tank || PriceOf(tank) > player.user.softCurrency) continue;
      Ledger::Take(player.user.softCurrency, PriceOf(tank));
      player.user.tanks.push_back({.tankId = tank->UniqueId()});
      // A cheaper tank of a lower tier, bought later, must not lower his score again.
      tier = std::max(tier, tank->Tier());
      purchases.push_back(battle);
    }
  });
  // The next line reads the first purchase, so the test has to stop here if there are too few.
  ASSERT_GE(purchases.size(), 4);
  EXPECT_LE(purchases[0], 10);
  for (size_t i = 1; i < purchases.size(); ++i)
    EXPECT_LE(purchases[i] - purchases[i - 1], 15) << "before tank " << i + 2;
}

// A client names its troop itself, and a larger one earns more.
TEST_F(LocalServerTest, ATankInThreeSlotsEarnsAsMuchAsInOne) {
  constexpr UniqueId kPlayer = "5ec2e7aa-3333-4333-8333-333333333333"_id;
  server->Transact([&](Transaction& transaction) {
    CreatePlayer(transaction, kPlayer, ReadyPlayer{.playsTutorials = true});
    Ledger& player = transaction.LedgerOf(kPlayer);
    const auto play = Catalogue::Current().Find<PlayData>("FreeForAllSaltpan");
    HandlerResponses::UserTank& tank = player.user.tanks.front();
    const auto gains = [&](size_t slots) {
      player.user.equippedTanks.assign(slots, tank.tankId);
      // The points grow from call to call, so only the differences can be compared.
      const int all = player.user.techTreePoints, own = tank.techTreePoints;
      EndBattle(player,
                {.mode = *play->Mode(), .results = Json::Object{{"win", true}}, .play = play});
      return std::pair(player.user.techTreePoints - all, tank.techTreePoints - own);
    };
    const auto once = gains(1);
    // Without this, two battles that bring nothing would pass the comparison below.
    EXPECT_GT(once.second, 0);
    EXPECT_EQ(gains(3), once);
  });
}

}  // namespace
}  // namespace LocalServer
