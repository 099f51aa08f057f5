/*
 * Tests how the gifts that follow a first purchase are claimed and shown. The server's answer
 * lists days, which the client uses as positions in the activity's reward list, so each test
 * prepares that list and the answer before it claims. The last test covers gift packs, which open
 * the chest view only for cards and report when it closes.
 */
#include "commerce/offers/personal/first_purchase_claim.h"

#include "app/clock.h"
#include "app/services.h"
#include "commerce/offers/personal/first_purchase.h"
#include "data/activity/activity.h"
#include "data/gear/power_up_card_data.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/unlocks/get_new_tank_window.h"
#include "support/game/buyer_test.h"
#include "support/game/reveal.h"
#include "ui/screen_manager.h"

namespace {

TEST_F(BuyerTest, EachDayAfterTheFirstPurchaseIsPaidOnce) {
  constexpr char kRoute[] = "metagame.userHandler.claimFirstPackRechaarge";
  SignIn();
  auto& rewards = App::Activity().newFirstRechargeBonus.rewards;
  rewards.clear();
  // Each day pays into its own decimal place, so the sum tells which days were paid: 11 would be
  // the first two, and 2 the first day twice.
  for (const int amount : {1, 10, 100}) rewards.emplace_back().hardCurrency = amount;
  const int gems = Profile().HardCurrency();
  const auto claim = [&](std::vector<int> days) {
    server->Answer(kRoute, Json::Object{{"claimDays", days}});
    App::TryGetFirstPayRewards();
    App::TryGetFirstPayRewards();
    PlayOut();
    RunFor(3);
    // This is the gain since the start, not since the last claim, so a repeated claim that pays
    // nothing still gives 1.
    return Profile().HardCurrency() - gems;
  };
  EXPECT_EQ(claim({0}), 0);  // Nothing has been bought yet.

  Profile().SetFirstPackRechargeTime(App::ServerTime());
  EXPECT_EQ(claim({0}), 1);
  EXPECT_EQ(claim({0}), 1);
  // Of three claims, each tried twice, just one reached the server: neither the one before the
  // purchase nor the repeat on the same day sent a request.
  EXPECT_EQ(server->Received(kRoute).size(), 1);
  PassTime(TimeSpan::FromDays(5));
  // Day 0 is already paid and day 5 lies beyond the three rewards, so 10 and 100 join the 1.
  EXPECT_EQ(claim({0, 1, 2, 5}), 111);
}

TEST_F(BuyerTest, OnlyANewTankOfTheFirstPurchaseIsPresentedAfterItsClaim) {
  SignIn();
  Profile().SetFirstPackRechargeTime(App::ServerTime());
  int day = 0;
  const auto presents = [&](const Def<TankData>& tank) {
    // Cuts the list to the days already claimed, so that the new reward lands at the position the
    // answer names.
    App::Activity().newFirstRechargeBonus.rewards.resize(day);
    App::Activity().newFirstRechargeBonus.rewards.push_back({.tanks = {tank}});
    server->Answer("metagame.userHandler.claimFirstPackRechaarge",
                   Json::Object{{"claimDays", std::vector{day++}}});
    App::TryGetFirstPayRewardsInternal();
    return PlayUntil([] { return App::ScreenManager()->IsOnTop(ui::Get<GetNewTankWindow>()); }, 5);
  };
  const auto& tanks = Catalogue::Current().tanks;
  const auto isOwned = [&](const auto& tank) { return Profile().HasTank(tank); };
  EXPECT_FALSE(presents(*std::ranges::find_if(tanks, isOwned)));
  // A tank that is already owned is paid out as coins, with no presentation.
  EXPECT_THAT(CollectRewards(*this), testing::ElementsAre(testing::StartsWith("Coins")));
  EXPECT_TRUE(App::NewFirstRewards()[0].tanks.empty());  // The claimed day still shows the coins.
  const Def<TankData> tank = *std::ranges::find_if_not(tanks, isOwned);
  EXPECT_TRUE(presents(tank));
  EXPECT_TRUE(Profile().HasTank(tank));
  EXPECT_EQ(App::NewFirstRewards()[1].tanks, std::vector{tank});
}

TEST_F(BuyerTest, GiftPacksShowOnlyTheirCardsAndTellWhenTheyHaveClosed) {
  SignIn();
  int closed = 0;
  App::ApplyEmailAnnexRewardsAction().Bind(&Profile(), [&] { ++closed; });
  const Ref view = ui::Get<ChestOpeningView>();
  HandlerResponses::ChestRewards rewards;
  rewards.softCurrency = 5;
  App::ClaimGiftPacksRewards(App::GetInstance(), rewards);
  RunFor(1);
  EXPECT_FALSE(view->Active());

  rewards.cards[IdOf(*Catalogue::Current().powerUpCards.begin())] = 2;
  App::ClaimGiftPacksRewards(App::GetInstance(), rewards);
  RunFor(2);
  EXPECT_TRUE(view->Active());
  // The earlier claim without cards has not raised the count either; it waits for the view to
  // close.
  EXPECT_EQ(closed, 0);
  App::ScreenManager()->Close(view);
  EXPECT_TRUE(PlayUntil([&] { return closed == 1; }));
}

}  // namespace
