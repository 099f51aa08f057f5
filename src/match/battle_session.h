#pragma once

namespace BattleSession {

// Leaves the battle as its HUD does, for the menus.
void Exit();

}  // namespace BattleSession
