#include "match/leave_battle.h"

#include "app/scenes.h"
#include "app/session.h"
#include "match/hud/game_hud.h"

namespace {

// A change that is asked for during another would be lost.
Routine LeaveOnceLoaded() {
  co_await WaitWhile(App::ChangingScene);
  GameHud* hud = GameHud::Find();
  hud ? hud->Exit() : App::GoToMenus();
}

}  // namespace

void LeaveBattle() { App::GetInstance().Start(LeaveOnceLoaded()); }
