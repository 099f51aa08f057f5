#include "match/leave_battle.h"

#include "app/scenes.h"
#include "app/session.h"
#include "match/hud/game_hud.h"

namespace {

// The scene can't be changed while another change is running, so wait for its end.
Routine LeaveOnceLoaded() {
  co_await WaitWhile(App::ChangingScene);
  GameHud* hud = GameHud::Find();
  hud ? hud->Exit() : App::GoToMenus();
}

}  // namespace

void LeaveBattle() { App::GetInstance().Start(LeaveOnceLoaded()); }
