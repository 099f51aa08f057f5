#include "match/battle_session.h"

#include "app/scenes.h"
#include "engine/base/pending.h"

namespace BattleSession {

void Exit() {
  Pending("the battle's HUD");
  App::GoToMenus();
}

}  // namespace BattleSession
