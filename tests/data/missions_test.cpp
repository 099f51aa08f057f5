/*
 * Checks clan, daily, new-player and main missions: how progress turns into levels, when the clan
 * week opens for collecting, how a mission is matched with its earlier state, and where its button
 * leads. Items are created from definitions that the fixture installs, and the host records the
 * screens visited, so navigation is checked by reading that list at the end of a test.
 */
#include "core/server_clock.h"
#include "data/missions/clan_mission_data.h"
#include "data/missions/main_mission_data.h"
#include "data/missions/new_mission_data.h"
#include "data/tanks/tank_item.h"
#include "metagame/records/clans/clan_missions.h"
#include "support/data/definitions_test.h"

namespace {

class Missions : public DefinitionsTest {
 public:
  std::shared_ptr<ClanMissionItem> ClanMission(int progress, DateTime lastUpdate = {}) {
    return Get<ClanMissionData>("Weekly")->CreateItem(
        {.mission = {{.progress = progress}}, .lastUpdate = lastUpdate});
  }

  Catalogue& catalogue = InstallDefinitions({
      {"ClanMissionData", R"([{"name": "Weekly", "_maxMissionLevel": 5, "_beginClaimIsoWeekday": 6,
        "_aProgressEquationCoefficient": 10, "_bProgressEquationCoefficient": 20,
        "_cProgressEquationCoefficient": 100, "_aRewardEquationCoefficient": 1,
        "_bRewardEquationCoefficient": 2, "_cRewardEquationCoefficient": 50}])"},
      {"MissionData", R"([{"name": "Daily"}])"},
      {"NewMissionData", R"([{"name": "Equip", "_type": "NEWEQUIPTANKBATTLE", "_trigger": 2},
        {"name": "Kill", "_type": "NEWKILL"}, {"name": "Upgrade", "_type": "NEWUPGRADETANK"}])"},
      {"MainMissionData", R"([
        {"name": "Tank", "_description": "own", "_type": "UNLOCKTANK", "_tankTier": "tier4"},
        {"name": "Rank", "_description": "reach", "_type": "RANK", "_condition": "no id"}])"},
      {"TankData", R"([{"name": "Scout"}])"},
  });
};

TEST_F(Missions, ClanProgressClimbsThroughTheLevels) {
  struct Case {
    int progress, level, current, goal;
  };
  // Targets are cumulative: 10 times the level squared plus 20 times the level plus 100, so levels
  // 0, 1, 3 and 4 end at 100, 130, 250 and 340. At 339 the mission is 89 into the 90 points
  // between 250 and 340. At 340 it reaches the top level, 5, where nothing is left to gain and
  // both values are 0.
  for (const auto [progress, level, current, goal] :
       {Case{0, 0, 0, 100}, {50, 0, 50, 100}, {100, 1, 0, 30}, {339, 4, 89, 90}, {340, 5, 0, 0}}) {
    const auto mission = ClanMission(progress);
    EXPECT_EQ(std::tuple(mission->Level(), mission->CurrentAttribute, mission->GoalAttribute),
              std::tuple(level, current, goal))
        << progress;
    EXPECT_EQ(mission->IsComplete(), level == 5);
  }
  const auto mission = ClanMission(50);
  EXPECT_EQ(mission->Progress(), 0.5f);
  // The level is held between 0 and 5: -3 gives the constant 50, and 9 counts as 5, giving 25 + 10
  // + 50 = 85.
  EXPECT_EQ(mission->GetReward(-3), 50);
  EXPECT_EQ(mission->GetReward(9), 85);

  mission->Data()->SetAProgressEquationCoefficient(INT_MAX);
  // A target too large for an int stops at INT_MAX instead of wrapping to a negative number.
  EXPECT_EQ(mission->GetLevelTarget(4), INT_MAX);
}

TEST_F(Missions, TheClanWeekRunsFromMondayToMonday) {
  const auto mission =
      ClanMission(0, DateTime(2026, 1, 11, 23));  // The Sunday of the world's week.
  // Shifts the mission's clock by an offset, so that it reads the given time whatever the server
  // clock says.
  const auto at = [&](DateTime time) { mission->ServerTimeOffset = time - ServerClock::Now(); };
  const DateTime saturday(2026, 1, 10);

  at(saturday);
  EXPECT_TRUE(mission->CanContribute());
  EXPECT_FALSE(mission->EnteredCollectionTime());
  // Collecting begins on weekday 6, Saturday. At midnight itself contributions are still open; two
  // seconds later they are closed.
  at(saturday.AddSeconds(2));
  EXPECT_FALSE(mission->CanContribute());
  EXPECT_TRUE(mission->EnteredCollectionTime());
  at(saturday.AddDays(1));
  EXPECT_FALSE(mission->EnteredCollectionTime());
  // From Sunday midnight one day is left, as the week ends when Monday begins.
  EXPECT_EQ(mission->TimeRemaining(), TimeSpan::FromDays(1));
}

TEST_F(Missions, ADailyMissionMatchesItsEarlierSelf) {
  const auto earlier = Get<MissionData>("Daily")->CreateItem(),
             later = Get<MissionData>("Daily")->CreateItem();
  later->CurrentAttribute = 3;
  later->SetProgress(1);
  EXPECT_TRUE(later->CanCollect());
  EXPECT_TRUE(earlier->ShowProgressBar());
  // The comparison has a direction: the later state goes first, and swapping the two gives false.
  EXPECT_TRUE(MissionItem::Comparer::Equals(*later, *earlier));
  EXPECT_FALSE(MissionItem::Comparer::Equals(*earlier, *later));

  later->SetLastProgress(0.5f);
  MissionItem::UpdateLastProgress(*later, *earlier);
  EXPECT_EQ(later->LastProgress(), 0.5f);
}

TEST_F(Missions, NavigationAndTextsGoByTheAuthoredValues) {
  SetTexts({"own({0})", "reach({0})"});
  const auto equip = Get<NewMissionData>("Equip");
  equip->SetMissionType(NewMissionType::NEWRECHARGE);
  equip->SetTrigger(9);
  equip->GoToScreen();
  Get<NewMissionData>("Kill")->GoToScreen();
  // The visit shows the authored trigger 2, not the 9 set above. Kill adds no visit.
  EXPECT_THAT(host.visits, testing::ElementsAre("EquipTankOrBattle 2"));

  // The tier in tier4 takes the place of the caller's x, while the rank mission's text uses x as
  // given.
  EXPECT_EQ(Get<MainMissionData>("Tank")->DescriptionWithParams({"x"}), "own(4)");
  EXPECT_EQ(Get<MainMissionData>("Rank")->DescriptionWithParams({"x"}), "reach(x)");
}

TEST_F(Missions, UpgradingPicksATankThatCanBeUpgraded) {
  const auto upgrade = Get<NewMissionData>("Upgrade");
  upgrade->GoToScreen();
  // The first call, made without tanks, leaves no visit. Now the empty slot 0 is passed over for
  // slot 1, until the host names the tank in slot 2 as upgradable.
  host.troop = {nullptr, Get<TankData>("Scout")->CreateItem(),
                Get<TankData>("Scout")->CreateItem()};
  upgrade->GoToScreen();
  host.upgradable = host.troop[2].get();
  upgrade->GoToScreen();
  EXPECT_THAT(host.visits, testing::ElementsAre("UpgradeParts 1", "UpgradeParts 2"));
}

}  // namespace
