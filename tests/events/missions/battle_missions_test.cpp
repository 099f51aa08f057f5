// From the missions into a real battle in a room, and back to the page.
#include "battle/bots/ai_controller.h"
#include "battle/modes/game_status.h"
#include "battle/records/battle_profile.h"
#include "data/missions/new_mission_data.h"
#include "data/modes/mode_data.h"
#include "events/missions/missions_manager.h"
#include "events/missions/window/missions_window.h"
#include "events/missions/window/new_mission_item.h"
#include "events/passport/passport_manager.h"
#include "match/leave_battle.h"
#include "match/start_battle_controller.h"
#include "metagame/records/events/military_merit.h"
#include "support/game/app_with_rooms_test.h"
#include "support/game/battle_test.h"

namespace {

TEST_F(AppWithRoomsTest, ABattleMovesTheMissions) {
  SignInAs({.battles = 8});
  const auto progressOf = [](NewMissionType type) {
    for (const auto& mission : App::MissionsManager().AllNewMission()) {
      const auto definition = Catalogue::Current().newMissions.Get(mission.missionId);
      if (definition && definition->MissionType() == type) return mission.progress;
    }
    return -1;
  };
  const auto passScore = [] {
    const auto* pass = PassportManager::RunningPass(0);
    return pass ? pass->totalScores : -1;
  };
  ASSERT_TRUE(
      PlayUntil([&] { return progressOf(NewMissionType::NEWBATTLE) == 0 && passScore() == 0; }));

  App::Get<StartBattleController>().FindMatch(Catalogue::Current().Find<ModeData>("FreeForAll"));
  ASSERT_TRUE(PlayWithRooms([] {
    return Session().SpawnedOnClient().size() == 8 && !Session().StopRegisteringInputs();
  }));
  InRoom([] {
    TankController& player = *Session().ValidPlayerControllers().front();
    for (const Ref<TankController>& bot : Session().ValidBotControllers())
      bot->InflictDamage(bot->MaxEnergy(), player, {}, false, false, true);
    Session().Status()->SetGameTime(1);
  });
  ASSERT_TRUE(PlayWithRooms([&] { return Session().IsMatchOver() && hosted->IsEmpty(); }));
  LeaveBattle();
  Settle();
  EXPECT_TRUE(PlayUntil([&] { return progressOf(NewMissionType::NEWBATTLE) == 1; }));
  EXPECT_EQ(progressOf(NewMissionType::NEWKILLTANK), 7);
  EXPECT_EQ(progressOf(NewMissionType::NEWMODEVICTORY), 1);
  EXPECT_TRUE(PlayUntil([&] { return passScore() > 0; }));
}

}  // namespace
