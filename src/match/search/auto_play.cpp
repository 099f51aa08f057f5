/*
 * Loops without end, leaving a finished battle and asking StartBattleController for a new match.
 * Each round reads the application's state afresh after a pause, so whatever isn't ready yet is
 * met again in the next round.
 */
#include "match/search/auto_play.h"

#include "app/scenes.h"
#include "app/services.h"
#include "battle/session/tank_network_manager.h"
#include "data/modes/mode_data.h"
#include "data/modes/playing_modes.h"
#include "engine/world/component_class.h"
#include "match/hud/game_hud.h"
#include "match/results/mach_result_screen.h"
#include "match/start_battle_controller.h"

REGISTER_COMPONENT(AutoPlay);

namespace {

constexpr float kAutoPlayPause = 10, kPauseInMenus = 3;

std::shared_ptr<PlayingMode> AutoPlayMode() {
  for (const auto& mode : App::PlayingModes().PlayingModes()) {
    // Entries that name a particular PlayData are passed over; only the mode's general entry will
    // do.
    if (IdOf(mode->ModeData) == "a6581339-60ad-444c-6979-ba80465b041a"_id && !mode->PlayData)
      return mode;
  }
  return nullptr;
}

void LeaveFinishedBattle() {
  World& world = World::Current();
  // A battle goes on while there is a connection and no result screen. A lost connection therefore
  // counts as an end, too.
  if (Session().ClientConnection() && !world.FindFirst<MachResultScreen>()) return;
  GameHud* hud = world.FindFirst<GameHud>();
  hud ? hud->Exit() : Log::Debug("fail to start battle");
}

}  // namespace

Routine AutoPlay::StartAutoPlay() {
  while (true) {
    co_await Seconds{kAutoPlayPause};
    if (App::State() == App::AppState::Battle && !App::ChangingScene()) LeaveFinishedBattle();
    // If the battle hasn't given way to the menus yet, the search waits for a later round.
    if (App::State() != App::AppState::Menus) continue;
    co_await Seconds{kPauseInMenus};
    const std::shared_ptr<PlayingMode> mode = AutoPlayMode();
    if (!mode) continue;
    App::Get<StartBattleController>().OnFindMatch(mode);
    // Together with the pause at the top of the loop, a new battle gets 20 seconds before the
    // first check whether to leave it.
    co_await Seconds{kAutoPlayPause};
    if (App::State() != App::AppState::Battle) Log::Info("Cannot find match");
  }
}
