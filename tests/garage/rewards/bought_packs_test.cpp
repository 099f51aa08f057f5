/*
 * Buys packs through the real purchase flow and compares the reward cards that appear with what
 * the player has gained. A pack can carry a chest whose contents arrive separately, and both have
 * to be shown together. The last test skips the purchase and hands a pack straight to the display.
 */
#include <gmock/gmock.h>

#include "commerce/billing/billing_sheet.h"
#include "commerce/orders/purchase.h"
#include "garage/rewards/claims/garage_home_claim_reward_controller.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/sample_rewards.h"
#include "metagame/records/game_data/pack.h"
#include "support/game/buyer_test.h"
#include "support/game/claims_test.h"
#include "support/game/pay_sheet.h"
#include "support/game/reveal.h"

namespace {

struct BoughtPacksTest : ClaimsTest {
  // Buys the pack, and calls `show` when it has been paid.
  void Buy(std::string_view name, std::function<void(const PackItem&)> show) {
    const auto pack = BuyerTest::NewPack(name);
    bool paid = false;
    // The reward is shown from within the payment callback, at the moment when the chest's
    // contents may still be on their way.
    const auto onPaid = [&](const OrderPtr&) {
      show(*pack);
      paid = true;
    };
    App::Purchase(&App::GetInstance(), {.item = pack, .ask = Ask::Never, .paid = onPaid});
    // Only a pack with a store id is paid with money and brings up the pay sheet. Others go
    // through without one.
    if (pack->Data()->BaseStoreInfo().IapId()) {
      ASSERT_TRUE(PlayUntil([] { return static_cast<bool>(TestBilling().Sheet()); }));
      TestBilling().Sheet()->Choose(LocalBilling::Choice::Pay);
    }
    // This holds the clock until the chest's push has come.
    ASSERT_TRUE(AwaitPeer([&] { return paid; }));
  }
  void GoHome() {
    EXPECT_TRUE(PlayUntil([&] {
      // Goes back one window at a time, and only while none is moving. The end also needs the
      // windows to be still, or the next purchase would begin during a transition.
      if (Stack().Count() > 1 && !ui.WindowsMove()) Stack().Back();
      return Stack().Count() == 1 && !ui.WindowsMove();
    }));
  }
};

TEST_F(BoughtPacksTest, APackIsShownWithTheContentsOfItsChest) {
  Enter();
  auto& claims = App::Get<GarageHomeClaimRewardController>();
  const std::function<void(const PackItem&)> ways[] = {
      App::DeliverRewardsDisplay,
      [&](const PackItem& pack) { claims.DeliverPackItemDataRewards(pack, false); }};
  // The first pack's chest is pushed, and the second's comes with the receipt.
  for (const std::string name : {"ClanFeast", "SilverChest"}) {
    for (const auto& show : ways) {
      SCOPED_TRACE(name);
      // The balances are taken before the purchase, so the difference afterwards includes what the
      // chest has brought. A card must name exactly that sum.
      const int coins = Profile().SoftCurrency(), gems = Profile().HardCurrency();
      Buy(name, show);
      const std::vector<std::string> cards = CollectRewards(*this);
      EXPECT_THAT(cards,
                  testing::Contains(Format("Coins x{0:N0}", Profile().SoftCurrency() - coins)));
      // The pack's gems and those of its chest are one card.
      if (name == "ClanFeast") {
        EXPECT_THAT(cards,
                    testing::Contains(Format("Gems x{0:N0}", Profile().HardCurrency() - gems)));
      }
      // The controller must be ready again within five seconds, or it would still be busy when the
      // next purchase comes.
      EXPECT_TRUE(PlayUntil([&] { return !claims.ReceivingNoviceReward(); }, 5));
      GoHome();
    }
  }
  ExpectBothSidesAgree();
}

TEST_F(BoughtPacksTest, AnOffersPackIsShownTogetherWithItsChestAndUnknownIdsAreSkipped) {
  SignIn();
  const LocalAnnex goods = EveryReward();
  // An id that belongs to nothing in the catalogue. It is put among the patterns and the tokens,
  // and must give no card.
  const UniqueId unknown = UniqueId::GenerateName({}, "unknown");
  HandlerResponses::Metagame::Pack pack;
  pack.hard = 500;
  pack.soft = 100;
  pack.patterns = {IdOf(goods.patterns[0]), unknown};
  pack.decals = {IdOf(goods.decals[0])};
  pack.tokens = {{unknown, 1}};
  // The 100 coins of the pack and the 20 of its chest become one card of 120. Decals come before
  // patterns, although the pack was filled the other way round. ElementsAre also fails on any
  // additional card.
  App::SetPackRewardDisplay(pack, {.softCurrency = 20});
  EXPECT_THAT(CollectRewards(*this),
              testing::ElementsAre(testing::StartsWith(goods.decals[0]->Title()),
                                   testing::StartsWith(goods.patterns[0]->Title()), "Gems x500",
                                   "Coins x120"));
}

}  // namespace
