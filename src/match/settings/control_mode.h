// How this player steers a tank on this device: 0 is the classic way, any other the standard one.
#pragma once

#include <string>

namespace App {

int Modekey();
void SetModekey(int mode);

// The keys of the stored settings.
std::string TankControllerModeKey();
std::string DefaultSetModeKey();

}  // namespace App
