#pragma once

// For the menus, as the HUD's own exit does; a battle without a HUD is left for the garage.
void LeaveBattle();
