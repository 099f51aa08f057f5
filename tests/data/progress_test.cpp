/*
 * Checks the ordered lists of ranks and player levels, and the rewards, unlock levels and energy
 * costs that build on them. The fixture installs its definitions out of order and with equal
 * thresholds, so the look-ups depend on the catalogue's sorting and on how it settles ties.
 * Several tests then set an override on a definition and look again, which separates what is shown
 * or looked up from what was authored.
 */
#include "data/modes/play_data.h"
#include "support/data/definitions_test.h"

namespace {

struct ProgressTest : DefinitionsTest {
  // Sorted by score the ranks are Private7, Private2, Twin, Major, Major2, and by battles the
  // levels are L1, L2, L2b, L3. Entries with equal thresholds keep the order they have here, so
  // moving Twin or L2b changes results below.
  Catalogue& catalogue = InstallDefinitions({
      {"RankData", R"([
        {"name": "Major", "_scoreNeeded": 250, "_majorRank": true},
        {"name": "Private7", "_scoreNeeded": 10, "_majorRank": true, "_title": "private",
         "_rankUpRewards": {"softCurrency": 300}},
        {"name": "Private2", "_scoreNeeded": 100, "_title": "private"},
        {"name": "Twin", "_scoreNeeded": 100},
        {"name": "Major2", "_scoreNeeded": 900}])"},
      {"PlayerLevelData",
       R"([{"name": "L3", "_battlesNeeded": 20}, {"name": "L1"}, {"name": "L2", "_battlesNeeded": 5},
        {"name": "L2b", "_battlesNeeded": 5}])"},
      {"LeagueStepRewardData",
       R"([{"name": "Bronze", "_datas": [{"fromPosition": 1, "toPosition": 1},
        {"fromPosition": 2, "toPosition": 10, "softCurrency": 50}]}])"},
      {"ModeData", R"([{"name": "Duel", "_energyCost": 5, "_unlockedLevel": "L3"}])"},
      {"MapSceneData", R"([{"name": "Dunes", "_unlockedLevel": "L2"}])"},
      {"PlayData", R"([{"name": "DuneDuel", "_mode": "Duel", "_mapSceneData": "Dunes"}])"},
  });

  Def<RankData> Rank(std::string_view name) { return Get<RankData>(name); }
  Def<PlayerLevelData> Level(std::string_view name) { return Get<PlayerLevelData>(name); }
};

// A score of 100 covers both Private2 and Twin, and the later one wins. Below the first threshold
// there is no rank at all.
TEST_F(ProgressTest, AScoreReachesTheLastRankThatItCovers) {
  EXPECT_EQ(catalogue.ranks.GetByScore(9), nullptr);
  for (auto [score, name] :
       {std::pair{10, "Private7"}, {99, "Private7"}, {100, "Twin"}, {1000000, "Major2"}}) {
    EXPECT_EQ(catalogue.ranks.GetByScore(score), Rank(name)) << score;
  }
}

TEST_F(ProgressTest, RanksKnowTheirNeighboursAndGrades) {
  SetTexts({"private"});
  const RankDataCollection& ranks = catalogue.ranks;
  EXPECT_EQ(ranks.GetNext(Rank("Private7")), Rank("Private2"));
  EXPECT_EQ(ranks.GetPrev(Rank("Private7")), nullptr);
  EXPECT_EQ(ranks.GetNext(nullptr), nullptr);
  // Private2 and Twin are skipped because they lack "_majorRank". Major2 lacks it as well, in
  // spite of its name, so Major has no next major rank.
  EXPECT_EQ(ranks.GetNextMajor(Rank("Private7")), Rank("Major"));
  EXPECT_EQ(ranks.GetNextMajor(Rank("Major")), nullptr);
  EXPECT_EQ(ranks.GetPrevMajor(Rank("Major")), Rank("Private7"));

  // The grade is the place among the ranks and not the digit in the name: Private7 comes first and
  // gets 1. Twin has no title and so no grade.
  EXPECT_EQ(Rank("Private7")->Grade(), "1");
  EXPECT_EQ(Rank("Private2")->Title(), "private <color=grey>(2)</color>");
  EXPECT_EQ(Rank("Twin")->Grade(), "");
  host.rank = Rank("Major2");
  // The 3 matches the ranks from one major rank up to the next: Private7, Private2 and Twin.
  EXPECT_EQ(Rank("Private2")->BigLevelRankNumber(), 3);
}

TEST_F(ProgressTest, ARankCreditsItsAuthoredRewardsWhateverItShows) {
  const auto rank = Rank("Private7");
  // Changes only the displayed reward. Rewards() still credits 2, which the JSON above doesn't
  // mention and so is a default.
  rank->SetHardCurrencyReward(0);
  EXPECT_EQ(rank->HardCurrencyReward(), 0);

  const ProfileChanges rewards = rank->Rewards();
  ASSERT_EQ(rewards.size(), 2u);
  EXPECT_EQ(dynamic_cast<ICurrencyChange&>(*rewards[0]).HardCurrency(), 2);
  EXPECT_EQ(dynamic_cast<ICurrencyChange&>(*rewards[0]).SoftCurrency(), 300);
  EXPECT_TRUE(dynamic_cast<IEnergyChange&>(*rewards[1]).MaxOut());
}

TEST_F(ProgressTest, AnOverrideChangesTheLookUpButNotTheOrder) {
  EXPECT_EQ(catalogue.playerLevels.GetByBattles(4), Level("L1"));
  // L3 now needs fewer battles than L2 but keeps its place at the end, so GetNext still leads from
  // L1 to L2.
  Level("L3")->SetBattlesNeeded(3);
  EXPECT_EQ(catalogue.playerLevels.GetByBattles(4), Level("L3"));
  EXPECT_EQ(catalogue.playerLevels.GetNext(Level("L1")), Level("L2"));
  EXPECT_EQ(catalogue.GetUnlockedLevelData(TestId("L1")), nullptr);
  EXPECT_EQ(catalogue.GetUnlockedLevelData(TestId("L2")), Level("L2"));
}

TEST_F(ProgressTest, AnEmptyListIsAnOverrideAndNoListIsNone) {
  const auto rewards = Get<LeagueStepRewardData>("Bronze");
  EXPECT_EQ(rewards->GetLeagueStepReward(10)->softCurrency, 50);
  EXPECT_EQ(rewards->GetLeagueStepReward(11), nullptr);
  // An empty list replaces the authored steps, so no position has a reward; nullopt removes the
  // override and brings the steps back. Both ends of a step belong to it, as position 10 shows.
  rewards->SetDatas(std::vector<LeagueStepRewardData::Step>());
  EXPECT_EQ(rewards->GetLeagueStepReward(10), nullptr);
  rewards->SetDatas(std::nullopt);
  EXPECT_NE(rewards->GetLeagueStepReward(10), nullptr);
}

TEST_F(ProgressTest, APlayNeedsTheStricterLevel) {
  const auto play = Get<PlayData>("DuneDuel");
  EXPECT_EQ(play->UnlockedLevel(), Level("L3"));
  play->Mode()->SetUnlockedLevel(Level("L2b"));
  // L2b and L2 both need 5 battles, and on such a tie the map's level is returned, not the mode's.
  EXPECT_EQ(play->UnlockedLevel(), Level("L2"));
  play->MapSceneData()->SetUnlockedLevel(nullptr);
  EXPECT_EQ(play->UnlockedLevel(), Level("L2b"));
  play->Mode()->SetUnlockedLevel(nullptr);
  EXPECT_EQ(play->UnlockedLevel(), nullptr);
}

TEST_F(ProgressTest, OnlyAVipPaysLessEnergy) {
  // The cost is 5: a VIP pays 5 - 2 = 3, and a discount of 9 stops at 0 instead of going negative.
  for (auto [vip, discount, cost] : {std::tuple{false, 2, 5}, {true, 2, 3}, {true, 9, 0}}) {
    host.vip = vip;
    host.energyDiscount = discount;
    EXPECT_EQ(Get<ModeData>("Duel")->EnergyCost(), cost);
  }
}

}  // namespace
