/*
 * Reads and writes the player's id in one of two places, chosen by the IdInUse service: its id in
 * memory if there is one, else the setting under its key.
 */
#include "platform/environment/keychain_access.h"

#include "core/types/unique_id.h"
#include "engine/base/strings.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"

namespace ZRV::Core::UserSpace::KeychainAccess {
namespace {

constexpr std::string_view kKey = "unityplugin.keychain";

struct IdInUse {
  std::string key{kKey};
  // Once set, even to an empty text, it answers the reads and takes the writes.
  std::optional<std::string> forThisRun;
};

}  // namespace

std::string GetKeychainString() {
  const IdInUse& id = Service<IdInUse>();
  return id.forThisRun ? *id.forThisRun : Service<Settings>().GetString(id.key);
}

void SaveKeychainString(std::string_view value) {
  if (Service<IdInUse>().forThisRun) return UseIdForThisRun(value);
  Settings& settings = Service<Settings>();
  settings.SetString(Service<IdInUse>().key, value);
  (void)settings.SaveNow();  // The settings report a failure, and try again.
}

void UseIdOfServer(std::string_view host, int port) {
  // HOST and port 443 give "unityplugin.keychain.host:443"; the lower case lets both spellings of
  // a host find the same id.
  Service<IdInUse>().key = fmt::format("{}.{}:{}", kKey, ToLower(host), port);
}

void UseIdForThisRun(std::string_view id) { Service<IdInUse>().forThisRun = id; }

bool HoldsSoundIds(const Json& settings) {
  return std::ranges::all_of(settings.Members(), [](const JsonMember& setting) {
    // The prefix also covers the keys made by UseIdOfServer.
    return !setting.key.starts_with(kKey) || setting.value == Json("") ||
           UniqueId::TryParse(setting.value.AsString());
  });
}

}  // namespace ZRV::Core::UserSpace::KeychainAccess
