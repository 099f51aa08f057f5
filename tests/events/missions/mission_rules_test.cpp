/*
 * Checks the rules by which events and battles move missions, without a server or a window. Plain
 * player missions are tested with hand-built states, where an empty result means that the event
 * does not count and 0 is still a valid result. Clan missions are tested by turning a battle into
 * steps and cutting those to what the round still needs. The weekly clan mission feeds one helper
 * a series of states, so the order of its steps matters. The last tests cover when a daily set
 * ends and when its record is usable.
 */
#include "events/missions/mission_rules.h"

#include <gtest/gtest.h>

#include "data/clans/clan_data.h"
#include "data/clans/palace_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/mode_data.h"
#include "events/missions/clan_mission_helper.h"
#include "events/missions/clan_rounds.h"
#include "events/missions/missions_set.h"
#include "metagame/records/events/missions.h"
#include "support/data/shipped_content_test.h"

namespace {

using HandlerResponses::NewMissionState;
using enum NewMissionType;

TEST(MissionRules, AnEventCountsForTheMissionsOfItsTypeWhoseTriggerAllowsIt) {
  struct Row {
    NewMissionType type;
    int value, trigger;
    std::optional<int> progress;
  };
  // The trigger is read differently by type. NEWUSEPROP wants the same value or a trigger of 0,
  // NEWHASTANK accepts a value at or above its trigger (5 passes 3 and 5 but not 6), and
  // NEWCRITICALHIT with trigger 0 hands back the value itself, here 4.
  const Row rows[] = {
      {NEWKILLTANK, 0, 0, 0},     {NEWKILLTANK, 3, 3, {}},         {NEWUSEPROP, 3, 3, 0},
      {NEWUSEPROP, 3, 0, 0},      {NEWUSEPROP, 3, 2, {}},          {NEWHASTANK, 5, 3, 0},
      {NEWHASTANK, 5, 5, 0},      {NEWHASTANK, 5, 6, {}},          {NEWCRITICALHIT, 4, 0, 4},
      {NEWCRITICALHIT, 4, 4, {}}, {NEWACCUMULATESOFT, 250, 0, 250}};
  for (const Row& row : rows) {
    SCOPED_TRACE(fmt::format("{} {} {}", EnumName(row.type), row.value, row.trigger));
    const NewMissionState mission{.type = std::string(EnumName(row.type)),
                                  .target = 10,
                                  .trigger = row.trigger,
                                  .category = "normal"};
    EXPECT_EQ(MissionRules::ProgressFor(mission, row.type, row.value), row.progress);
    // The same value sent as another type must not count, whatever the trigger says.
    EXPECT_EQ(MissionRules::ProgressFor(mission, NEWBATTLE, row.value), std::nullopt);
  }
}

// The value names the category here: 1 fits "senior", while 0 and 2 do not. The trigger of 7
// matches none of them and must not matter.
TEST(MissionRules, TheCompletionMissionGoesByItsCategoryAlone) {
  const NewMissionState mission{
      .type = "newComplete", .target = 1, .trigger = 7, .category = "senior"};
  EXPECT_EQ(MissionRules::ProgressFor(mission, NEWCOMPLETE, 1), 0);
  EXPECT_EQ(MissionRules::ProgressFor(mission, NEWCOMPLETE, 0), std::nullopt);
  EXPECT_EQ(MissionRules::ProgressFor(mission, NEWCOMPLETE, 2), std::nullopt);
}

// At 2 of 2 the mission is finished and gives nothing; at 1 of 2 the same event counts again.
// Clearing the category then silences it although it is still unfinished.
TEST(MissionRules, AFinishedMissionAndOneWithoutACategoryAreNeverReported) {
  NewMissionState mission{.type = "newBattle", .target = 2, .progress = 2, .category = "normal"};
  EXPECT_EQ(MissionRules::ProgressFor(mission, NEWBATTLE, 0), std::nullopt);
  mission.progress = 1;
  EXPECT_EQ(MissionRules::ProgressFor(mission, NEWBATTLE, 0), 0);
  mission.category.clear();
  EXPECT_EQ(MissionRules::ProgressFor(mission, NEWBATTLE, 0), std::nullopt);
}

class MissionsOfAClan : public DefinitionsTest {};

TEST_F(MissionsOfAClan, ABattleCountsOnceForEachMissionThatItFits) {
  InstallDefinitions({{"Clan9PalaceMissionData", R"([
    {"name": "Cards", "_type": "UseCard", "_listParams": [1, 2]}, {"name": "Wins", "_type": "Win"},
    {"name": "Score", "_type": "GetScore"}, {"name": "Third", "_type": "Rank", "_nParam": 3},
    {"name": "First", "_type": "Rank", "_nParam": 1}])"}});
  ClanRounds::Missions missions;
  for (const char* name : {"Cards", "Wins", "Score", "First", "Third"})
    missions.push_back(Get<Clan9PalaceMissionData>(name));
  // Cards asks for tiers 1 and 2, so the two cards of tier 1 count and the one of tier 3 does not.
  // Third place satisfies the rank mission with 3 but not the one with 1.
  ClanRounds::Battle battle{.score = 40, .won = true, .place = 3};
  battle.cardsByTier[1] = 2;
  battle.cardsByTier[3] = 1;

  HandlerResponses::ClanMissions9Palace round;
  // Score needs only 100 - 90 = 10 of the 40 points, and Wins is full at 5 of 5, so it drops out.
  // Missions that the round does not list keep their whole step.
  round.mission = {{.id = TestId("Score"), .target = 100, .currVal = 90},
                   {.id = TestId("Wins"), .target = 5, .currVal = 5}};
  std::map<UniqueId, int> counted;
  // Steps are summed by id. Even a step of 0 would leave an entry in the map and fail the
  // comparison, so finished missions must yield no step at all.
  for (const auto& step : ClanRounds::CapToNeed(ClanRounds::CountBattle(missions, battle), round))
    counted[step.id] += step.num;
  EXPECT_EQ(counted, (std::map<UniqueId, int>{
                         {TestId("Cards"), 2}, {TestId("Score"), 10}, {TestId("Third"), 1}}));
}

TEST_F(ShippedContentTest, TheBestOfBattlesMovesEachMissionOfAClanThatBattlesCanMove) {
  using enum Clan9PalaceMissionData::MissionType;
  for (const char* mode : {"FreeForAll", "Conquest", "Drill"}) {
    ClanRounds::Battle battle{.score = 90, .kills = 2, .won = true, .place = 1};
    battle.modeId = IdOf(Get<ModeData>(mode));
    // One card of every tier and one shot of every ammo in the catalogue, so that no mission can
    // miss for want of the right card or shell.
    for (const auto& card : catalogue.powerUpCards) battle.cardsByTier[card->Tier()] = 1;
    for (const auto& ammo : catalogue.ammo) battle.shells[IdOf(ammo)] = 1;
    const auto& missions = catalogue.clan->ClanMissionData().front()->Clan9PalaceMissions();
    const auto steps = ClanRounds::CountBattle(missions, battle);
    for (const auto& mission : missions) {
      // Upgrades happen outside battles, so no battle can move these two types.
      if (mission->Type() == PartUpgrade || mission->Type() == CommanderUpgrade) continue;
      EXPECT_EQ(
          std::ranges::count(steps, mission->UniqueId(), [](const auto& step) { return step.id; }),
          1)
          << mission->AssetName();
    }
  }
}

class WeeklyMission : public MissionsOfAClan {
 public:
  WeeklyMission() {
    InstallDefinitions(
        {{"ClanMissionData", R"([{"name": "Kills", "_cProgressEquationCoefficient": 100,
      "_bProgressEquationCoefficient": 100, "_maxMissionLevel": 5, "_beginClaimIsoWeekday": 6}])"}});
  }
  // The type of the step to this state.
  ClanMissionTransition StepTo(int progress, DateTime week = {}, UniqueId clan = {}) {
    // A new item for each step keeps the helper's previous state apart from the new one; changing
    // a shared item would alter both.
    const auto item = std::make_shared<ClanMissionItem>(Get<ClanMissionData>("Kills"));
    item->AccumulatedProgress = progress;
    // The fill within the level: 105 gives 0.05. The cast comes before the division, which would
    // otherwise be done in whole numbers and give 0.
    item->SetProgress(static_cast<float>(progress % 100) / 100);
    item->LastAssignmentDate = week;
    item->ClanId = clan;
    helper.SetCurrentMission(item, hasNews, raises, false);
    return helper.NextUITransitionData()->type;
  }

  ClanMissionHelper helper;
  bool hasNews = false, raises = false;
};

// Each state is judged against the one before. From 38 to 41 is only 3 points but crosses 40,
// hence the ten-percent step; from 41 to 105 passes 100 and levels up. A change of clan alone
// shows nothing, though progress rises. A new week is announced first and leaves GrindOrClaimEnd
// set; the next call with the same state begins the claim phase and clears it.
TEST_F(WeeklyMission, EachStepMovesItsDisplay) {
  using enum ClanMissionTransition;
  EXPECT_EQ(StepTo(34), None);
  EXPECT_EQ(StepTo(38), Progressed);
  EXPECT_EQ(StepTo(41), Progressed10Percent);
  EXPECT_EQ(StepTo(41), None);
  EXPECT_EQ(StepTo(105), LeveledUp);
  EXPECT_EQ(StepTo(110, {}, TestId("another clan")), None);
  helper.GrindOrClaimEnd = true;
  EXPECT_EQ(StepTo(110, DateTime(2031, 3, 3), TestId("another clan")), NewMission);
  EXPECT_TRUE(helper.GrindOrClaimEnd);
  EXPECT_EQ(StepTo(110, DateTime(2031, 3, 3), TestId("another clan")), ClaimPhaseBegin);
  EXPECT_FALSE(helper.GrindOrClaimEnd);
}

// Given at 23:30 UTC to a player whose clock shows the next day, it ends at that day's midnight.
TEST_F(MissionsOfAClan, ADailySetEndsAtThePlayersMidnight) {
  // 23:30 UTC plus 60 minutes is 00:30 on 2 March for the player. His day ends at 00:00 on 3
  // March, which is 23:00 UTC on 2 March.
  const MissionsSet set(DateTime(2031, 3, 1).AddHours(23.5), 60);
  EXPECT_EQ(set.AssignDateAtZeroHour, DateTime(2031, 3, 2));
  EXPECT_EQ(set.Expiry(), DateTime(2031, 3, 2).AddHours(23));
}

// A date is not enough, but a list that is present and empty is.
TEST(MissionRules, ADailyRecordWithoutMissionsTellsNothing) {
  HandlerResponses::DailyMissions record{.lastUpdate = DateTime(2031, 3, 1)};
  EXPECT_FALSE(MissionsSet::IsValid(record));
  record.missions.emplace();
  EXPECT_TRUE(MissionsSet::IsValid(record));
}

}  // namespace
