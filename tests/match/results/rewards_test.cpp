/*
 * Builds the chest track and the reward window of the battle results by themselves, without a
 * battle, and checks what they show while their animations run. The track follows the local
 * player's count of received chests, which is set before SetUpBattleChest; the window gets its
 * numbers before Init and Show. StepFor then moves time to moments before and after a part has to
 * appear or go.
 */
#include "data/chests/chest_data.h"
#include "data/chests/user_chest_slots.h"
#include "data/progress/player_level_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/graphics/image.h"
#include "match/results/battle_chest_track.h"
#include "match/results/battle_reward_window.h"
#include "metagame/records/user/owned.h"
#include "profile/local_profile.h"
#include "support/game/hud_test.h"

namespace {

struct ResultRewardsTest : HudTest {
  std::vector<std::string> ChestsOf(BattleChestTrack& track, std::string_view list) {
    std::vector<std::string> pictures;
    for (auto* chest : ui.Part(track, list).GetComponentsInChildren<BattleChestData>())
      pictures.push_back(ui.Get<Image>(chest, "_chestIcon").GetSprite().Path());
    return pictures;
  }
  // Gives the pictures expected for one whole cycle from a chest number on: with a length of 4,
  // CycleFrom(4) covers the numbers 4 to 7. Number 0 is the tutorial chest, which comes from the
  // catalogue and not from the player.
  std::vector<std::string> CycleFrom(int first) {
    std::vector<std::string> pictures;
    for (int number = first; number < first + length; ++number) {
      const auto chest = number ? player.GetChestData(number) : catalogue.TutorialChestData();
      pictures.push_back(chest->Thumbnail().Path());
    }
    return pictures;
  }

  User::LocalProfile& player = *User::LocalProfile::Current();
  const int length = static_cast<int>(User::Profile::Data().ChestsOrder().size());
};

TEST_F(ResultRewardsTest, TheLastChestOfACycleBringsTheNextCycle) {
  player.ChestSlots().InitializeChestSlots({std::nullopt, std::nullopt, std::nullopt});
  player.SetChestsReceived(length - 1);
  auto& track = ui.Build<BattleChestTrack>();
  track.SetUpBattleChest();
  EXPECT_EQ(track.CurrentOtherIndex(), length);
  EXPECT_EQ(ChestsOf(track, "_chestListContent"), CycleFrom(0));
  track.ShowChestAnim(true);
  StepFor(0.8f);
  EXPECT_EQ(ui.Get<Slider>(track, "_battleChestSlider").Value(), length);
  EXPECT_FALSE(ui.Visible(track, "_newChestListContent"));
  StepFor(1.2f);
  EXPECT_TRUE(ui.Visible(track, "_newChestListContent"));
  EXPECT_EQ(ChestsOf(track, "_newChestListContent"), CycleFrom(length));

  player.SetChestsReceived(length + 2);
  track.SetUpBattleChest();
  // The index counts from 1 within a cycle: after length + 2 chests the third place of the second
  // cycle is next.
  EXPECT_EQ(track.CurrentOtherIndex(), 3);
  EXPECT_EQ(ChestsOf(track, "_chestListContent"), CycleFrom(length));
}

TEST_F(ResultRewardsTest, TheRewardWindowCountsAndThenShowsANewLevelEvenWhenSkipped) {
  auto& window = ui.Build<BattleRewardWindow>();
  TankNetwork::BattleStats stats;
  stats.score = 300;
  stats.distanceDriven = 1260;
  window.SetReward(200, 1, 40, 2, 0, 15);
  window.LeveledUp();
  window.Init(stats);
  window.Show();
  StepFor(0.5f);
  Picture("rewards");
  EXPECT_EQ(ui.TextOf(window, "_nextLevel"), "MAX");
  EXPECT_EQ(ui.TextOf(window, "_km"), "1.3");
  EXPECT_FALSE(ui.Visible(window, "_rewardLevelUp"));

  ui.Tap(window, "Skip");
  // No step is played after the tap, so skipping has to bring the sums at once: 200 + 40 coins and
  // 300 + 15 score.
  EXPECT_EQ(ui.TextOf(window, "_coinTotal"), "240");
  EXPECT_EQ(ui.TextOf(window, "_score"), "315");
  StepFor(2);
  EXPECT_TRUE(ui.Visible(window, "_rewardLevelUp"));
  StepFor(1);
  EXPECT_FALSE(ui.Visible(window, "_rewardLevelUp"));
}

}  // namespace
