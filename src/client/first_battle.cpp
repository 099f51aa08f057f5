/*
 * Turns the battle options into a routine that waits for the menus, refreshes the commanders and
 * then joins a room or looks for a match.
 */
#include "client/first_battle.h"

#include "app/offline.h"
#include "app/overlays.h"
#include "app/scenes.h"
#include "commerce/popups/alert_popup_window.h"
#include "data/catalogue.h"
#include "data/modes/mode_data.h"
#include "garage/commanders/commander_manager.h"
#include "match/start_battle_controller.h"
#include "metagame/session/room_info.h"

namespace {

void Enter(const Def<ModeData>& mode, const std::optional<ClientOptions::Server>& room) {
  // Set before each attempt, so that the error window's action repeats it with the same mode and
  // room.
  Windows::ServerErrorWindow->SetOnStartBattleAction([=] { Enter(mode, room); });
  if (room)
    App::Get<StartBattleController>().Play({room->host, room->port});
  else
    App::Get<StartBattleController>().FindMatch(mode);
}

// The parameters are taken by value because the routine outlives its caller.
Routine EnterFromGarage(Def<ModeData> mode, std::optional<ClientOptions::Server> room) {
  while (App::State() != App::AppState::Menus || App::ChangingScene() || App::Connecting() != 0)
    co_await NextFrame{};
  // Without the answer, the tank would fight without its commanders.
  co_await App::CommanderManager().RefreshMetadata();
  co_await App::CommanderManager().RefreshTankCommanderData();
  Enter(mode, room);
}

}  // namespace

Expected<> PlanFirstBattle(const ClientOptions& options) {
  if (options.battle.empty() && !options.room) return {};
  const Def<ModeData> mode = Catalogue::Current().Find<ModeData>(options.battle);
  // An unknown mode is an error only without a room, since joining a room does not use the mode.
  if (!mode && !options.room) return Failure("--battle: there is no mode {}", options.battle);
  App::SkipsFirstBattle() = true;
  App::Get<StartBattleController>().Start(EnterFromGarage(mode, options.room));
  return {};
}
