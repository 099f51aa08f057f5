/*
 * Plays chest openings through the view and the controllers that feed it, with rewards that come
 * early, late, empty or not at all, with chests that queue and with chests pushed by the server.
 * CollectRewards closes each reveal and returns the texts of its cards, which show what was opened
 * and in which order. The fixture opens the supply boxes first, so that a test can tell whether
 * the view closes more than its own windows.
 */
#include "app/push_events.h"
#include "data/chests/chest_data.h"
#include "data/chests/crate_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/packs/pack_item_data.h"
#include "data/tokens/token_data.h"
#include "engine/graphics/camera.h"
#include "garage/chests/chest_contents.h"
#include "garage/chests/opening/chest_delivered_by_push_controller.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/chests/opening/show_multiple_chests_view_controller.h"
#include "garage/chests/slots/supply_boxes_screen.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "support/game/claims_test.h"
#include "support/game/reveal.h"

namespace {

using HandlerResponses::ChestRewards;
using testing::ElementsAre;

struct ChestOpeningTest : ClaimsTest {
  ChestOpeningTest() {
    Enter({.battles = 3});
    ui::Get<SupplyBoxesScreen>()->Overview();  // A screen that must stay.
    ui.Settle();
  }
  static Ref<ChestOpeningView> View() { return ui::Get<ChestOpeningView>(); }
  static Def<ChestData> Chest(int index) { return Catalogue::Current().chests[index]; }
  // Tests give each chest a different amount, which then serves as its label: "Coins x3" can only
  // be the chest made with 3.
  static ChestRewards Coins(int amount, int chest = 2) {
    return {.softCurrency = amount, .chestId = IdOf(Chest(chest))};
  }
};

TEST_F(ChestOpeningTest, EachChestIsShownOnceAndOnlyItsWindowsClose) {
  // The order counts: the check below expects cards for every answer up to Late.
  enum class Answer { Early, Late, Empty, Refused };
  for (const int count : {1, 3}) {
    for (const bool skipAll : {false, true}) {
      for (const Answer answer : {Answer::Early, Answer::Late, Answer::Empty, Answer::Refused}) {
        SCOPED_TRACE(fmt::format("{} chests, skip {}, answer {}", count, skipAll, int(answer)));
        std::vector<ChestRewards> list;
        // Chest k holds k coins, so the cards must come as x1, x2, x3. An empty answer gives 0
        // coins everywhere, and no reveal is expected.
        for (int k = 1; k <= count; ++k) list.push_back(Coins(answer == Answer::Empty ? 0 : k));
        int further = 0;
        View()->EventOpenNextChest = [&] { ++further; };
        const auto give = [&] {
          View()->ShowRewards(list[0], 0);
          View()->SetMultipleChests(list);
        };
        // Here the rewards are in the view before it opens; in the other rounds it has to wait for
        // them.
        if (answer == Answer::Early) give();
        View()->ShowChestView(Chest(0), true, skipAll);
        if (answer != Answer::Early) {
          Wait(skipAll ? 0.3 : 2.2);
          // While it waits, the view shows its loading block and a crate. When everything is
          // skipped it shows neither.
          EXPECT_NE(ui.Visible(View(), "_loadingBlock"), skipAll);
          EXPECT_EQ(View()->Crate() == nullptr, skipAll);
          answer == Answer::Refused ? View()->Failed(false) : give();
        }
        for (int k = 1; k <= count && answer <= Answer::Late; ++k)
          EXPECT_THAT(CollectRewards(*this), ElementsAre(fmt::format("Coins x{}", k)));
        ASSERT_TRUE(BackAt(2));
        // The callback is for the chests after the first, so three chests call it twice. A refusal
        // ends the whole row.
        EXPECT_EQ(further, answer == Answer::Refused ? 0 : count - 1);
        // All 16 rounds use the same view, so anything left over here would turn up in the next
        // round.
        EXPECT_FALSE(View()->Active() || View()->Crate() || View()->RewardsReceived());
      }
    }
  }
  // The last callback still refers to a counter that went away with its loop, so it must not stay
  // in the view.
  View()->EventOpenNextChest = {};
}

TEST_F(ChestOpeningTest, ChestsThatComeDuringAnOpeningWaitForTheirTurn) {
  View()->ShowChestOpeningWithChestData(Coins(1), Chest(0));
  View()->ShowMultipleChestsView({Coins(2)});
  EXPECT_THAT(CollectRewards(*this), ElementsAre("Coins x1"));
  Wait(0.8);
  // One call brings a list and the other a single chest, yet both must join the same queue: 3 and
  // 4 come before 5.
  View()->ShowMultipleChestsView({Coins(3), Coins(4)});
  View()->ShowChestOpeningWithChestData(Coins(5), Chest(0));
  for (const char* card : {"Coins x2", "Coins x3", "Coins x4", "Coins x5"})
    EXPECT_THAT(CollectRewards(*this), ElementsAre(card));
  EXPECT_TRUE(BackAt(2));
}

TEST_F(ChestOpeningTest, AChestWaitsUntilRewardsOnShowAreClosed) {
  const auto popup = ui::Get<ObtainItemPopupView>();
  // The popup is filled by hand, with no chest opening behind it. The queue must therefore wait
  // for a reveal on show as well as for an opening.
  ObtainItemPopupView::SetRewardDisplay(Coins(1), popup->ObtainData);
  popup->FinishAdd();
  Wait(1);
  View()->ShowMultipleChestsView({Coins(2)});
  View()->ShowMultipleChestsView({Coins(3)});
  for (const char* card : {"Coins x1", "Coins x2", "Coins x3"})
    EXPECT_THAT(CollectRewards(*this), ElementsAre(card));
  EXPECT_TRUE(BackAt(2));
}

TEST_F(ChestOpeningTest, TheCrateDropsRattlesAndBursts) {
  App::Get<ShowMultipleChestsViewController>().ShowRewardsChestsOpening(
      {Coins(900), Coins(4000, 4)}, true);
  // No crate is there yet after 0.45 seconds. The pictures follow at 0.85, 1.25 and 1.65 seconds.
  Wait(0.45);
  EXPECT_FALSE(View()->Crate());
  for (int frame = 0; frame < 3; ++frame) {
    Wait(0.4);
    ui.Picture(fmt::format("chest_opening_{}", frame));
  }
  CollectRewards(*this);
  Wait(0.6);
  ui.Tap(View(), "_background/_skipButton");
  Wait(0.1);
  EXPECT_TRUE(ObtainItemPopupView::IsOnScreen());
  // Only the beginning is compared, so it does not matter here how 4000 is grouped.
  EXPECT_THAT(CollectRewards(*this), ElementsAre(testing::StartsWith("Coins x4")));
  EXPECT_TRUE(BackAt(1)) << "The caller's screen closes too";
  EXPECT_TRUE(Camera::Main()) << "The hall is drawn again";
}

TEST_F(ChestOpeningTest, WithoutItsCrateTheViewLaysTheCardsOutItself) {
  const Catalogue& catalogue = Catalogue::Current();
  ChestRewards rewards = Coins(1200);
  rewards.hardCurrency = 8;
  rewards.unlimitedEnergyTime = 24;
  rewards.championshipMedal = {IdOf(catalogue.championshipMedals[1]), 2};
  rewards.specialPrizes.patternDecal = {{IdOf(catalogue.tankPatterns[1]), 0}};
  // The second id has just been made and belongs to no ammo in the catalogue, yet the rewards must
  // still be shown.
  rewards.specialPrizes.ammo = {{IdOf(catalogue.ammo[2]), 12}, {UniqueId::Generate(), 3}};
  // The twelve power-up cards come in counts of 1 to 12 and make up most of the 16 cards expected
  // in the grid.
  for (int card = 0; card < 12; ++card)
    rewards.cards[IdOf(catalogue.powerUpCards[card])] = card + 1;
  View()->ShowChestView(MakeDefinition<ChestData>());
  View()->ShowRewards(rewards, 40);
  Wait(1.5);
  // The special prize is shown by itself first; the grid and its confirm button come later.
  EXPECT_EQ(ui.TextOf(View(), "_specialCard/_amount"), "Tier II");
  ui.Picture("chest_special_prize");
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(View(), "_confirmButton"); }));
  Wait(1.5);
  EXPECT_EQ(ui.Part(View(), "_cardGrid").ChildCount(), 1 + 16) << "The template and the cards";
  ui.Picture("chest_cards_in_view");
  ui.Tap(View(), "_confirmButton");
  EXPECT_TRUE(BackAt(2));
}

TEST_F(ChestOpeningTest, PushedChestsArePaidOnceAndWaitToBeShown) {
  auto& deliveries = App::Get<ChestDeliveredByPushController>();
  // The catalogue needs at least one pack with a chest, since the result is dereferenced at once.
  const auto pack = *std::ranges::find_if(Catalogue::Current().packs, [](const auto& one) {
    return static_cast<bool>(ChestOfPack(one));
  });
  const int coins = Profile().SoftCurrency();
  for (const int amount : {7, 20}) App::HandleChestDeliveredByPush().Raise({Coins(amount)});
  EXPECT_EQ(Profile().SoftCurrency(), coins + 27) << "A chest that no window expects is paid too";
  for (const int amount : {7, 20}) {
    deliveries.HandleChestReward(pack, 0);
    // Repeated on purpose. If the second call took a chest of its own, the first round would use
    // up both and leave none for the second.
    deliveries.HandleChestReward(pack, 0);
    deliveries.StartChestOpeningAnimation(pack, 0, true);
    EXPECT_THAT(CollectRewards(*this), ElementsAre(fmt::format("Coins x{}", amount)));
    ASSERT_TRUE(BackAt(2));
  }
  // The 7 and 20 coins were paid when the chests arrived, so showing them must add nothing.
  EXPECT_EQ(Profile().SoftCurrency(), coins + 27);
  EXPECT_FALSE(deliveries.CurrentChest());

  const auto& tokens = Catalogue::Current().tankTokenDatas;
  ChestRewards withToken;
  withToken.tokens = {{tokens[0], 1}};
  App::HandleChestDeliveredByPush().Raise({withToken});
  // The pushed chest holds 1 of the first token and the call adds 3, which makes 4; the second
  // token adds 2 and the unknown id is left out. If the second call counted too, the amounts would
  // be 7 and 4.
  for (int call = 0; call < 2; ++call) {
    deliveries.BuyThreeFreeOneOpenChest(
        pack, {{IdOf(tokens[0]), 3}, {UniqueId::Generate(), 9}, {IdOf(tokens[1]), 2}});
  }
  const auto amount = [](int count) { return testing::Field(&TokenItemReward::amount, count); };
  EXPECT_THAT(deliveries.CurrentChest()->chestRewards.tokens, ElementsAre(amount(4), amount(2)));
}

}  // namespace
