#include "platform/environment/keychain_access.h"

#include "core/fwd.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"

namespace ZRV::Core::UserSpace::KeychainAccess {

constexpr std::string_view kKey = "unityplugin.keychain";

std::string GetKeychainString() { return Service<Settings>().GetString(kKey); }

void SaveKeychainString(std::string_view value) {
  Settings& settings = Service<Settings>();
  settings.SetString(kKey, value);
  if (Expected<> saved = settings.SaveNow(); !saved)
    Log::Error("Cannot keep the player's id: {}", saved.error());
}

}  // namespace ZRV::Core::UserSpace::KeychainAccess
