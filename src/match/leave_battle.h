#pragma once

// Leaves the battle when the menus ask for it, in the same way as the HUD's own exit. Without a HUD
// it leads to the garage.
void LeaveBattle();
