/*
 * Claims the gifts of the days after a first purchase with prepared server answers, and checks by
 * the gems gained in all that each is paid once.
 */
#include "commerce/offers/first_purchase_claim.h"

#include "app/clock.h"
#include "data/activity/activity.h"
#include "support/game/buyer_test.h"

namespace {

TEST_F(BuyerTest, EachDayAfterTheFirstPurchaseIsPaidOnce) {
  constexpr char kRoute[] = "metagame.userHandler.claimFirstPackRechaarge";
  SignIn();
  auto& rewards = App::Activity().newFirstRechargeBonus.rewards;
  rewards.clear();
  // Distinct powers of ten let the sum tell which days were paid: 111 is each day once, while day
  // 0 paid twice would give 2.
  for (const int amount : {1, 10, 100}) rewards.emplace_back().hardCurrency = amount;
  const int gems = Profile().HardCurrency();
  const auto claim = [&](std::vector<int> days) {
    server->Answer(kRoute, Json::Object{{"claimDays", days}});
    App::TryGetFirstPayRewards();
    App::TryGetFirstPayRewards();
    PlayOut();
    RunFor(3);
    return Profile().HardCurrency() - gems;
  };
  EXPECT_EQ(claim({0}), 0);  // Nothing has been bought yet.

  Profile().SetFirstPackRechargeTime(App::ServerTime());
  EXPECT_EQ(claim({0}), 1);
  EXPECT_EQ(claim({0}), 1);
  EXPECT_EQ(server->Received(kRoute).size(), 1);
  PassTime(TimeSpan::FromDays(5));
  // Day 5 has no entry among the three rewards and must add nothing.
  EXPECT_EQ(claim({0, 1, 2, 5}), 111);
}

}  // namespace
