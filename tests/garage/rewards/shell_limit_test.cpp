#include "data/gear/ammo_data.h"
#include "local_server/economy/ledger.h"
#include "support/game/claims_test.h"

namespace {

using ShellLimitTest = ClaimsTest;

TEST_F(ShellLimitTest, AFullStockLosesNoShellsOfAReward) {
  const auto shell = [] { return Catalogue::Current().Find<AmmoData>("Shock"); };
  const auto reward = [&] {
    HandlerResponses::Email::LocalAnnex annex;
    annex.ammos.push_back({shell(), shell()->Limit()});
    return annex;
  };
  Enter();
  const int held = Profile().Inventory().GetAmount(*shell()->CreateItem());
  for (int i = 0; i < 2; ++i) {
    Profile().ApplyEmailAnnex(reward(), {}, false, false, {});
    server->Transact([&](LocalServer::Transaction& t) { t.LedgerOf(kPlayer).Grant(reward()); });
  }
  EXPECT_EQ(Profile().Inventory().GetAmount(*shell()->CreateItem()), held + 2 * shell()->Limit());
  EXPECT_EQ(Holdings(Profile()), Holdings(server->Player(kPlayer)));
}

}  // namespace
