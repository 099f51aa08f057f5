// What the application asks of the battle session.
#pragma once

#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"

namespace BattleSession {

// A battle without a server. It ends in the menus.
void StartOfflineClient(Def<PlayData> play, std::vector<Def<PowerUpCardData>> cards = {});
void StopClient();
// Leaves the battle as its HUD does, for the menus.
void Exit();
void RefreshTankPatternSlots();

}  // namespace BattleSession
