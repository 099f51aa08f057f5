/*
 * Checks on client and server that rewards may lift a shell above its stock limit, and that a
 * chest gives a shell only to a level that may load it.
 */
#include "data/chests/chest_data.h"
#include "data/gear/ammo_data.h"
#include "data/progress/player_level_data.h"
#include "local_server/economy/ledger.h"
#include "support/game/claims_test.h"

namespace {

using ShellLimitTest = ClaimsTest;

TEST_F(ShellLimitTest, AFullStockLosesNoShellsOfAReward) {
  const auto shell = [] { return Catalogue::Current().Find<AmmoData>("Shock"); };
  const auto reward = [&] {
    HandlerResponses::Email::LocalAnnex annex;
    // One reward is a whole stock, so the second is sure to pass the limit.
    annex.ammos.push_back({shell(), shell()->Limit()});
    return annex;
  };
  Enter();
  const int held = Profile().Inventory().GetAmount(*shell()->CreateItem());
  for (int i = 0; i < 2; ++i) {
    // Client and server book the same reward separately, so the comparison at the end shows
    // whether both treat the limit alike.
    Profile().ApplyEmailAnnex(reward(), {}, false, false, {});
    server->Transact([&](LocalServer::Transaction& t) { t.LedgerOf(kPlayer).Grant(reward()); });
  }
  EXPECT_EQ(Profile().Inventory().GetAmount(*shell()->CreateItem()), held + 2 * shell()->Limit());
  EXPECT_EQ(Holdings(Profile()), Holdings(server->Player(kPlayer)));
}

TEST_F(ShellLimitTest, AChestBringsShellsThatThePlayerMayLoad) {
  Enter();
  server->Transact([](LocalServer::Transaction& t) {
    const Catalogue& all = Catalogue::Current();
    const UniqueId dart = IdOf(all.Find<AmmoData>("Dart"));
    LocalServer::Ledger& ledger = t.LedgerOf(kPlayer);
    for (const char* level : {"Level2", "Level4"}) {
      ledger.user.levelId = IdOf(all.Find<PlayerLevelData>(level));
      ledger.user.ammoCollection[dart] = 0;
      // With 200 chests, a Dart that is allowed has ample chance to turn up.
      for (int i = 0; i < 200; ++i) ledger.Open(*all.Find<ChestData>("Silver"));
      // The std::string makes this compare the text, not two pointers.
      EXPECT_EQ(ledger.user.ammoCollection[dart] > 0, level == std::string("Level4"));
    }
  });
}

}  // namespace
