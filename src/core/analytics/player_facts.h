// The sets of player facts that several events share.
#pragma once

#include "core/analytics/player.h"

namespace Analytics {

// What goes with every service event.
Params CommonProperties(const Player& player);
// The equipped tank and its customs; nothing without a tank.
void AddUserInfo(Params& eventParams, const Player& player);
Params PlayerProfileInfo(const Player& player);
Text ClanNameOrNone(const Player& player);
// Despite the name, the ids of the owned tanks.
std::vector<std::string> GetAllTanksTitle(const Player& player);

}  // namespace Analytics
