#include "match/battle_session.h"

#include "app/scenes.h"
#include "engine/base/pending.h"

namespace BattleSession {

void StartOfflineClient(Def<PlayData> play, std::vector<Def<PowerUpCardData>> cards) {
  Pending("the battle session");
  App::GoToMenus();
}

void StopClient() { Pending("the battle session"); }

void Exit() {
  Pending("the battle's HUD");
  App::GoToMenus();
}

void RefreshTankPatternSlots() { Pending("the battle session"); }

}  // namespace BattleSession
