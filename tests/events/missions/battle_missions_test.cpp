// From the missions into a real battle in a room, and back to the page.
#include "app/scenes.h"
#include "battle/bots/ai_controller.h"
#include "battle/modes/game_status.h"
#include "battle/records/battle_profile.h"
#include "data/clans/palace_mission_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/missions/new_mission_data.h"
#include "data/modes/mode_data.h"
#include "events/missions/missions_manager.h"
#include "events/missions/window/missions_window.h"
#include "events/missions/window/new_mission_item.h"
#include "events/passport/passport_manager.h"
#include "match/hud/game_hud.h"
#include "match/leave_battle.h"
#include "match/start_battle_controller.h"
#include "metagame/records/clans/clan_missions.h"
#include "metagame/records/events/military_merit.h"
#include "support/game/app_with_rooms_test.h"
#include "support/game/battle_test.h"

namespace {

// Fixture for battles played in a hosted room with the missions watched from the client. The two
// progress readers return -1 when there is nothing to read, so a wait for 0 or more also waits for
// the lists to arrive. Enter and LoseTheLastTankAndLeave hold fatal assertions, which only leave
// the helper itself; callers wrap them in ASSERT_NO_FATAL_FAILURE to stop the test too.
struct BattleMissionsTest : AppWithRoomsTest {
  static int ProgressOf(NewMissionType type) {
    for (const auto& mission : App::MissionsManager().AllNewMission()) {
      const auto definition = Catalogue::Current().newMissions.Get(mission.missionId);
      if (definition && definition->MissionType() == type) return mission.progress;
    }
    return -1;
  }
  // The round keeps its missions by id, so the name is first looked up in the catalogue. Both a
  // missing round and a round without this mission give -1.
  static int ClanProgressOf(std::string_view name) {
    const auto* round = App::MissionsManager().ClanMissionResult();
    if (!round) return -1;
    const auto mission = std::ranges::find(
        round->mission, IdOf(Catalogue::Current().Find<Clan9PalaceMissionData>(name)),
        &HandlerResponses::PalaceMissionState::id);
    return mission == round->mission.end() ? -1 : mission->currVal;
  }
  void Enter(std::string_view mode) {
    App::Get<StartBattleController>().FindMatch(Catalogue::Current().Find<ModeData>(mode));
    // Eight tanks must have spawned on the client and input must be open before a test acts, or
    // there would be too few bots to hit.
    ASSERT_TRUE(PlayWithRooms([] {
      return Session().SpawnedOnClient().size() == 8 && !Session().StopRegisteringInputs();
    }));
  }
  void LoseTheLastTankAndLeave() {
    InRoom([] {
      TankController& player = *Session().ValidPlayerControllers().front();
      // Deaths are set one short of the equipped tanks, so a single full-energy hit takes the last
      // one: with three tanks the count starts at 2 and ends at 3.
      player.UserProfile()->Stats().deaths =
          player.UserProfile()->Profile().EquippedTankCount() - 1;
      player.InflictDamage(player.MaxEnergy(), *Session().ValidBotControllers().front(), {}, false,
                           false, true);
    });
    PlayFor(0.5);
    LeaveBattle();
    ASSERT_TRUE(PlayWithRooms([] { return App::State() == App::AppState::Menus; }));
    // The callers compare progress at once after this returns, so the time for the battle's result
    // to reach the missions is spent here.
    PlayFor(5);
  }
};

TEST_F(BattleMissionsTest, ABattleMovesTheMissions) {
  SignInAs({.battles = 8});
  const auto passScore = [] {
    const auto* pass = PassportManager::RunningPass(0);
    return pass ? pass->totalScores : -1;
  };
  // Both counters must be known to stand at 0, since the checks below expect absolute numbers.
  ASSERT_TRUE(
      PlayUntil([&] { return ProgressOf(NewMissionType::NEWBATTLE) == 0 && passScore() == 0; }));

  ASSERT_NO_FATAL_FAILURE(Enter("FreeForAll"));
  InRoom([] {
    TankController& player = *Session().ValidPlayerControllers().front();
    // Eight tanks less the player leaves seven bots, hence the 7 kills expected below.
    for (const Ref<TankController>& bot : Session().ValidBotControllers())
      bot->InflictDamage(bot->MaxEnergy(), player, {}, false, false, true);
    Session().Status()->SetGameTime(1);
  });
  // The client must see the end and the room must have emptied before the player leaves, so this
  // is a battle played to its end, unlike the second one.
  ASSERT_TRUE(PlayWithRooms([&] { return Session().IsMatchOver() && hosted->IsEmpty(); }));
  LeaveBattle();
  Settle();
  EXPECT_TRUE(PlayUntil([&] { return ProgressOf(NewMissionType::NEWBATTLE) == 1; }));
  EXPECT_EQ(ProgressOf(NewMissionType::NEWKILLTANK), 7);
  EXPECT_EQ(ProgressOf(NewMissionType::NEWMODEVICTORY), 1);
  EXPECT_TRUE(PlayUntil([&] { return passScore() > 0; }));

  // Who is out may leave, and keeps what he has earned.
  ASSERT_NO_FATAL_FAILURE(Enter("LastTank"));
  ASSERT_NO_FATAL_FAILURE(LoseTheLastTankAndLeave());
  EXPECT_EQ(ProgressOf(NewMissionType::NEWBATTLE), 2);
}

TEST_F(BattleMissionsTest, ABattleMovesTheMissionsOfTheClan) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  const auto card = Catalogue::Current().Find<PowerUpCardData>("Shield");
  // The card goes into both the deck and the collection, with one copy, so that playing it once
  // empties the slot. The edit is made to the stored player, and Resync brings it to the client.
  EditPlayer([&](Json& player) {
    player.Set("battleDeck", Json::Array{IdOf(card)});
    player.Member("cardCollection").Set(IdOf(card).ToString(), 1);
  });
  Resync();
  ASSERT_TRUE(PlayUntil([] { return ClanProgressOf("GridFinishBattle") >= 0; }));
  // A veteran's clan may have progress already, so the later checks count from these values.
  const int battles = ClanProgressOf("GridFinishBattle"), cards = ClanProgressOf("GridUseCard");

  ASSERT_NO_FATAL_FAILURE(Enter("FreeForAll"));
  GameHud::Find()->ActivateCardPowerUpWithPosition(0, Session().LocalController()->Position());
  PlayFor(1);
  EXPECT_EQ(Profile().BattleDeck()[0], nullptr);
  InRoom([] { Session().Status()->SetGameTime(1); });
  ASSERT_TRUE(PlayWithRooms([&] { return Session().IsMatchOver() && hosted->IsEmpty(); }));
  LeaveBattle();
  Settle();
  EXPECT_TRUE(PlayUntil([&] { return ClanProgressOf("GridFinishBattle") == battles + 1; }));
  EXPECT_EQ(ClanProgressOf("GridUseCard"), cards + 1);

  ASSERT_NO_FATAL_FAILURE(Enter("LastTank"));
  ASSERT_NO_FATAL_FAILURE(LoseTheLastTankAndLeave());
  EXPECT_EQ(ClanProgressOf("GridFinishBattle"), battles + 2);
}

}  // namespace
