// The vibration switch. It is stored on the device; until the player has chosen, the remote
// configuration decides.
#pragma once

#include "engine/fields/fields.h"

namespace GameSettings {

// The section "GameSettings" of the remote configuration.
struct Config {
  bool HapticFeebackDefault = true;
  FIELDS(HapticFeebackDefault)
};

Config GetConfig();
bool VibrationEnabled();
void SetVibrationEnabled(bool enabled);

}  // namespace GameSettings
