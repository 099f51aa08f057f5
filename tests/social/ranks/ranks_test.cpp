/*
 * Checks the rank list with its cards and ladder, and the windows that celebrate a new rank or
 * level. HaveScore puts a score into the server's record and reconnects, after which list and
 * ladder show the matching rank. The reward popup works from App::LastScore instead: it pays out
 * in one go for the ranks between that score and the one it is set up with. The tests read the
 * built cells and texts rather than the data behind them.
 */
#include "app/catalogue.h"
#include "app/menu_flags.h"
#include "app/services.h"
#include "core/text/format.h"
#include "data/gear/ammo_data.h"
#include "data/progress/player_level_data.h"
#include "data/progress/rank_data.h"
#include "garage/rewards/cells/common_reward_item.h"
#include "social/ranks/player_rank_up_window.h"
#include "social/ranks/promotion/major_rank_progressbar.h"
#include "social/ranks/promotion/rank_up_popup_rewards_controller.h"
#include "social/ranks/promotion/rank_up_window.h"
#include "social/ranks/rank_card.h"
#include "social/ranks/rank_ladder.h"
#include "social/ranks/rank_list_window.h"
#include "social/ranks/rank_rows.h"
#include "social/ranks/ranks_progress_bar.h"
#include "support/engine/hand.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

namespace {

struct RanksTest : GarageTest {
  static Def<RankData> Rank(std::string_view name) {
    return Catalogue::Current().Find<RankData>(name);
  }
  // By a new connect, so that no rank is celebrated.
  void HaveScore(int64_t score) {
    EditPlayer([&](Json& record) { record.Set("totalScore", score); });
    Resync();
  }
  RankListWindow& OpenList() {
    App::ScreenManager()->ShowScreen(Screens::RankWindow);
    RunFor(1);
    return *ui::Get<RankListWindow>();
  }
  RankCard& Card(int index) {
    return *static_cast<RankCard*>(
        ui.Get<ListView>(ui::Get<RankListWindow>(), "_scroller").CellAt(index));
  }

  ui::Driver ui{world};
};

TEST_F(RanksTest, TheListOpensAtThePlayersGroupAndOneCardIsOpenAtMost) {
  using enum RankCard::CardType;
  // Somewhat into the second stage of the Corporal group, whose card has index 2. The list has one
  // card for a group, not for each rank.
  HaveScore(Rank("Corporal2")->ScoreNeeded() + 400);
  RankListWindow& window = OpenList();
  ui.Picture("ranks");
  ASSERT_TRUE(window.InitCompleted());
  ASSERT_EQ(window.GetCurrentRank(), &Card(2));
  EXPECT_EQ(ui.TextOf(Card(2), "centeredTitle"), "Stage 2/3");
  EXPECT_TRUE(Card(2).ActiveRewardPanel());
  EXPECT_EQ(Card(3).RankCardType(), NextRank);

  Hand(world).Tap(ui.Part(Card(3), "Open"));
  RunFor(0.5);
  EXPECT_TRUE(Card(3).ActiveRewardPanel());
  EXPECT_FALSE(Card(2).ActiveRewardPanel());
  ui.Picture("ranks_next");
  // The same button closes the card again.
  Hand(world).Tap(ui.Part(Card(3), "Open"));
  Hand(world).Tap(ui.Get<RanksProgressBar>(window, "_ladder").Icons()[1]->Object());
  RunFor(0.5);
  ui.Picture("ranks_closed");
  EXPECT_EQ(Card(1).RankCardType(), UnlocksTier);
  EXPECT_EQ(Card(4).RankCardType(), DoesntUnlockTier);

  ui.PressBack();
  RunFor(1);
  // Set while the list is closed and used at its next opening. General2 has no card of its own, so
  // the list goes to its group's card, General at index 9, and opens that one in place of the
  // player's.
  window.JumpData(Rank("General2"));
  OpenList();
  EXPECT_EQ(window.GetCurrentRank(), nullptr);
  EXPECT_EQ(Card(9).Rank(), Rank("General"));
  EXPECT_TRUE(Card(9).ActiveRewardPanel());
}

TEST_F(RanksTest, TheLadderFollowsTheScore) {
  // Private2 needs 300, and Private3 550. Private is the second major rank.
  const int64_t top = App::Ranks().Items().back()->ScoreNeeded();
  // From 300 to 550 is 250 points. A score of 525 has covered 225 of them, exactly 90 percent,
  // which is not yet soon, while 526 is. At the top no rank follows, so nothing is soon, and the
  // label stays on the last icon instead of moving to the next one.
  const struct {
    int64_t score;
    bool soonUp;
    int reached, labelled;
  } cases[] = {{0, false, 0, 1}, {525, false, 1, 2}, {526, true, 1, 2}, {top, false, 10, 10}};
  auto& bar = ui.Get<RanksProgressBar>(OpenList(), "_ladder");
  for (const auto& [score, soonUp, reached, labelled] : cases) {
    SCOPED_TRACE(score);
    HaveScore(score);
    EXPECT_EQ(RankLadder::IsSoonUp(), soonUp);
    // The whole part of the progress is the index of the last icon reached.
    EXPECT_EQ(FloorToInt(bar.CurrentRankProgress()), reached);
    for (int i = 0; const Ref<RankIcon>& icon : bar.Icons()) {
      EXPECT_EQ(icon->WasReached(), i <= reached);
      // The index moves on inside this check, so it has to remain the last use of i in the loop.
      EXPECT_EQ(ui.Visible(icon, "progressText"), i++ == labelled);
    }
    RunFor(0.5);
    ui.Picture(fmt::format("ranks_{}", score));
  }
  EXPECT_THAT(ui.TextOf(bar.Icons().back(), "progressText"), testing::EndsWith("/MAX"));
}

TEST_F(RanksTest, ANewRankIsCelebratedAndPaysNothingMore) {
  HaveScore(Rank("Corporal")->ScoreNeeded());
  const int coins = Profile().SoftCurrency();
  const Ref<PlayerRankUpWindow> window = ui::Get<PlayerRankUpWindow>();
  // Shown twice to prove that the window can be used again: three rewards each time, with none
  // left over from the first showing. The first tap on OK leaves the window open, and the second
  // closes it.
  for (int showing = 0; showing < 2; ++showing) {
    App::ScreenManager()->AppendWindow(window);
    RunFor(3);
    Hand(world).Tap(ui.Part(window, "_oKButton"));
    RunFor(1);
    ASSERT_TRUE(window->Active());
    ui.Picture("rank_up");
    EXPECT_EQ(ui.Part(window, "_rewardsContainer").Children().size(), 3u);
    Hand(world).Tap(ui.Part(window, "_oKButton"));
    RunFor(1);
    EXPECT_FALSE(window->Active());
  }
  EXPECT_EQ(Profile().SoftCurrency(), coins);

  ui.Present<RankUpWindow>("rank_up_compact", [](auto& panel) { panel.Init(Rank("Corporal")); });
  ui.Present<RankListItem>("rank_row", [](auto& row) { row.SetUp(Rank("Corporal")); });
  auto& bar = ui.Build<MajorRankProgressbar>();
  bar.Play();
  // The bar starts from the rank before, although the score has already reached Corporal. The
  // reward popup is up three seconds later.
  EXPECT_EQ(ui.TextOf(bar, "_rankText"), Rank("Private3")->Title());
  RunFor(3);
  EXPECT_TRUE(ui.Visible(bar, "_rewardPopup"));
}

TEST_F(RanksTest, RanksThatComeAtOnceAreCelebratedWithAllTheirRewards) {
  const Def<RankData> skipped = Rank("Private3"), rank = Rank("Corporal");
  auto& popup = ui.Build<RankUpPopupRewardsController>();
  // Sets the popup up anew on each call, so it follows the current LastScore. Coins are expected
  // in the first cell.
  const auto coins = [&] {
    popup.Setup(rank);
    const SceneObject& first = *ui.Part(popup, "_rewardsContainer").Children().front();
    return ui.TextOf(first.GetComponent<CommonRewardItem>(), "_amountText");
  };
  const auto shown = [](int amount) { return Format("x{0:N0}", amount); };
  // One point short of Private3, so both ranks are new and their coins are added up. One point
  // short of Corporal, further down, leaves only its own.
  App::LastScore() = static_cast<int>(skipped->ScoreNeeded()) - 1;
  EXPECT_EQ(coins(), shown(skipped->SoftCurrencyReward() + rank->SoftCurrencyReward()));
  App::LastScore() = static_cast<int>(rank->ScoreNeeded()) - 1;
  EXPECT_EQ(coins(), shown(rank->SoftCurrencyReward()));

  // From here even the ranks at the very start count as unpaid, so the sum runs over each rank up
  // to Corporal.
  RankUpPopupRewardsController::OweFirstRanks();
  int all = 0;
  for (const Def<RankData>& reached : Catalogue::Current().ranks)
    if (reached->ScoreNeeded() <= rank->ScoreNeeded()) all += reached->SoftCurrencyReward();
  EXPECT_EQ(coins(), shown(all));
}

TEST_F(RanksTest, EqualShellsOfALevelAreGroupedOnlyAmongFiveRewards) {
  const auto& ammo = Catalogue::Current().ammo;
  const Def<PlayerLevelData> level = Catalogue::Current().playerLevels[3];
  auto& popup = ui.Build<RankUpPopupRewardsController>();
  // Coins, gems and three kinds of shells make five rewards. With 10 of each kind the shells share
  // one cell, which leaves three. With 11 of the last kind they stay apart, and all five show.
  // Without gems there are only four rewards, so equal shells are not grouped.
  const struct {
    int gems, lastShells;
    size_t cells;
  } cases[] = {{5, 10, 3}, {5, 11, 5}, {0, 10, 4}};
  for (const auto& [gems, lastShells, cells] : cases) {
    PlayerLevelData::LocalAnnex reward;
    reward.softCurrency = 100;
    reward.hardCurrency = gems;
    reward.ammos = {{ammo[1], 10}, {ammo[2], 10}, {ammo[3], lastShells}};
    level->SetReward(reward);
    popup.Setup(level);
    EXPECT_EQ(ui.Part(popup, "_rewardsContainer").Children().size(), cells);
  }
  // The level belongs to the catalogue and not to this test, so the made-up reward is taken off
  // again.
  level->SetReward(std::nullopt);
}

}  // namespace
