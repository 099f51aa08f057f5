/*
 * Keeps one text of the settings in memory and saves a new value before it raises Changed.
 */
#include "core/device/player_profile.h"

#include "engine/storage/settings.h"
#include "engine/world/world.h"

namespace ZRV {

const std::string& PlayerProfile::PlayerInfo::Info() {
  // An empty copy counts as not read yet, so a key without a text is looked up again.
  if (_currentInfo.empty()) _currentInfo = Service<Settings>().GetString(_key);
  return _currentInfo;
}

void PlayerProfile::PlayerInfo::SetInfo(std::string value) {
  if (value.empty() || value == _currentInfo) return;
  _currentInfo = std::move(value);
  Service<Settings>().SetString(_key, _currentInfo);
  Service<Settings>().Save();
  Changed.Raise();
}

PlayerProfile::PlayerInfo& PlayerProfile::Id() { return Service<PlayerProfile>()._playerId; }

}  // namespace ZRV
