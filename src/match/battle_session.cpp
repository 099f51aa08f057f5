/*
 * Leaves through the HUD if there is one, otherwise straight to the menus.
 */
#include "match/battle_session.h"

#include "app/scenes.h"
#include "match/hud/game_hud.h"

namespace BattleSession {

void Exit() {
  GameHud* hud = GameHud::Find();
  hud ? hud->Exit() : App::GoToMenus();
}

}  // namespace BattleSession
