// The game's main loop: from the garage through a battle and back, with a finger on the screen.
#include "app/menu_flags.h"
#include "app/overlays/loading.h"
#include "app/scenes.h"
#include "app/services.h"
#include "battle/modes/game_status.h"
#include "battle/session/tank_network_manager.h"
#include "data/catalogue.h"
#include "data/modes/play_data.h"
#include "data/modes/playing_modes.h"
#include "engine/canvas/graphics/image.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_item.h"
#include "garage/modes/mode_select_window.h"
#include "match/hud/game_hud.h"
#include "match/results/mach_result_screen.h"
#include "match/search/auto_play.h"
#include "match/start_battle_controller.h"
#include "support/engine/hand.h"
#include "support/game/app_with_rooms_test.h"
#include "support/game/holdings.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

namespace {

class MainLoopTest : public AppWithRoomsTest {
 protected:
  void TapAndWait(ui::Driver::Owner owner, std::string_view part) {
    hand.Tap(ui.Part(owner, part));
    PlayFor(0.5);
  }
  void AwaitBattle() {
    ASSERT_TRUE(PlayWithRooms([] {
      return App::State() == App::AppState::Battle && !App::IsLoading() &&
             Session().SpawnedOnClient().size() >= 7 && !Session().StopRegisteringInputs();
    }));
  }
  void EndBattle() {
    InRoom([] { Session().Status()->SetGameTime(1); });
    ASSERT_TRUE(PlayWithRooms([] { return Session().IsMatchOver(); }));
  }
  void AwaitHome() {
    ASSERT_TRUE(
        PlayWithRooms([&] { return App::State() == App::AppState::Menus && hosted->IsEmpty(); }));
    Settle();
  }

  ui::Driver ui{world};
  Hand hand{world};
};

TEST_F(MainLoopTest, ASpectatorGetsTheEntryBack) {
  SignInAs({.battles = 8});
  const int energy = Profile().Energy();
  App::Get<StartBattleController>().OnSpectatorMode(App::PlayingModes().PlayingModes()[0]);
  ASSERT_TRUE(PlayWithRooms([&] { return App::IsLoading() && world.FindFirst<GameHud>(); }));
  ui.Picture("loading");
  ASSERT_TRUE(PlayWithRooms([] { return !App::IsLoading(); }));
  EXPECT_EQ(server->Player(kPlayer)["energy"].AsInt(), energy - 2);
  world.FindFirst<GameHud>()->Exit();
  AwaitHome();
  Resync();
  EXPECT_EQ(Profile().Energy(), energy);
  EXPECT_FALSE(Session().SpectatorMode);
}

TEST_F(MainLoopTest, UnattendedPlayFindsABattleAndLeavesItAtItsEnd) {
  SignInAs({.battles = 8});
  AutoPlay& player = App::GetInstance().Object().AddComponent<AutoPlay>();
  player.Start(player.StartAutoPlay());
  AwaitBattle();
  EndBattle();
  AwaitHome();
  EXPECT_EQ(Profile().Stats().Battles, 9);
}

}  // namespace
