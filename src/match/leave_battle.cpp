#include "match/leave_battle.h"

#include "app/scenes.h"
#include "match/hud/game_hud.h"

void LeaveBattle() {
  GameHud* hud = GameHud::Find();
  hud ? hud->Exit() : App::GoToMenus();
}
