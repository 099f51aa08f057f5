// How this player steers a tank on this device: 0 is the classic way, any other the standard one.
#pragma once

#include <string>

namespace App {

int Modekey();
void SetModekey(int mode);
// The battle does not read the mode, but a setting that exists for the standard one only.
void StoreMoveMode(int mode);
bool IsNewMoveMode();

// The keys of the stored settings.
std::string TankControllerModeKey();
std::string DefaultSetModeKey();

}  // namespace App
