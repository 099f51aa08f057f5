#include "data/gear/ammo_data.h"
#include "local_server/economy/ledger.h"
#include "support/game/claims_test.h"

namespace {

using ShellLimitTest = ClaimsTest;

TEST_F(ShellLimitTest, ARewardFillsTheStockToItsLimitOnBothSides) {
  const auto reward = [] {
    const Def<AmmoData> shell = Catalogue::Current().Find<AmmoData>("Shock");
    HandlerResponses::Email::LocalAnnex annex;
    annex.ammos.push_back({shell, shell->Limit() - 1});
    return annex;
  };
  Enter();
  Profile().ApplyEmailAnnex(reward(), {}, false, false, {});
  server->Transact([&](LocalServer::Transaction& t) { t.LedgerOf(kPlayer).Grant(reward()); });
  EXPECT_EQ(Holdings(Profile()), Holdings(server->Player(kPlayer)));
}

}  // namespace
