/*
 * Reads and stores the vibration switch, with the remote default as fallback.
 */
#include "app/sound/game_settings.h"

#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "platform/remote_config/remote_config.h"

namespace GameSettings {
namespace {

constexpr const char* kVibration = "VibrationEnabled";

}  // namespace

Config GetConfig() { return ZRV::Modules::RemoteConfig::Get<Config>("GameSettings"); }

bool VibrationEnabled() {
  // The default turns into 1 or 0, and a stored number other than 1 means off.
  return Service<Settings>().GetInt(kVibration, GetConfig().HapticFeebackDefault) == 1;
}

void SetVibrationEnabled(bool enabled) {
  Service<Settings>().SetInt(kVibration, enabled);
  Service<Settings>().Save();
}

}  // namespace GameSettings
