/*
 * Answers for one set of servers and keeps the player's id on it. The id takes one of two paths,
 * by the type: production goes through the keychain functions, the other types through the
 * settings, under a key made from the type's name. Environments::Active picks the entry whose type
 * has the name given by GetEnvironment.
 */
#include "platform/environment/app_environment.h"

#include "core/device/region.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "platform/environment/keychain_access.h"

namespace {

namespace Keychain = ZRV::Core::UserSpace::KeychainAccess;

// The settings report a failure, and try again.
void SaveSettings() { (void)Service<Settings>().SaveNow(); }

}  // namespace

AppEnvironment::AppEnvironment(LocalizedHost serverHost, int port, bool useSSL,
                               LocalizedHost assetsCdnHost, LocalizedHost metagameCdnHost)
    : _serverHost(std::move(serverHost)),
      _assetsCdnHost(std::move(assetsCdnHost)),
      _metagameCdnHost(std::move(metagameCdnHost)),
      _port(port),
      _useSSL(useSSL) {}

std::string AppEnvironment::Name() const { return EnumName(_type); }

std::string AppEnvironment::Title() const {
  return _customName.empty() ? Name() : fmt::format("{} ({})", Name(), _customName);
}

std::string AppEnvironment::ToString() const {
  // The precision .8 cuts the id to eight characters: "0123456789ab" is shown as "01234567".
  return fmt::format("{} [Type={}, HostUrl={}, Port={}, UseSSL={}, PublicGUID={:.8}]", Title(),
                     Name(), Url(), _port, _useSSL ? "True" : "False", PublicGUID());
}

std::string AppEnvironment::Url() const { return _serverHost.GetHost(ZRV::Region::Id()); }

std::string AppEnvironment::GUID() const {
  if (_type == EnvironmentType::Production) return Keychain::GetKeychainString();
  return Service<Settings>().GetString(GUIDKey());
}

void AppEnvironment::SetGUID(std::string_view value) const {
  // SaveKeychainString sees to writing the settings itself, so this path needs no SaveSettings.
  if (_type == EnvironmentType::Production) return Keychain::SaveKeychainString(value);
  Service<Settings>().SetString(GUIDKey(), value);
  SaveSettings();
}

void AppEnvironment::ClearGUID() const {
  if (_type == EnvironmentType::Production) return Keychain::SaveKeychainString("");
  Service<Settings>().DeleteKey(GUIDKey());
  SaveSettings();
}

std::string AppEnvironment::GetEnvironment() { return EnumName(EnvironmentType::Production); }

void AppEnvironment::SwitchEnvironment(EnvironmentType type) { SwitchEnvironment(EnumName(type)); }

void AppEnvironment::SwitchEnvironment(std::string_view name) {
  Service<Settings>().SetString(ENV_KEY, name);
  SaveSettings();
  Log::Info("Environment switched to: {}", name);
}

void AppEnvironment::ResetEnvironment() {
  const std::string name = GetEnvironment();
  for (const std::string& key :
       {UrlOverrideKey(name), PortOverrideKey(name), UseSslOverrideKey(name), GUIDKey(name)}) {
    Service<Settings>().DeleteKey(key);
  }
  // Production's id does not lie under GUIDKey, so the loop above does not reach it.
  Keychain::SaveKeychainString("");
  Log::Info("Environment reset: {}", name);
}

// Names come from the type alone, so custom names play no part, and the first of several
// production entries is taken. The reference points into the list and may dangle once that list is
// changed.
const AppEnvironment& Environments::Active() const {
  const auto found =
      std::ranges::find(all, AppEnvironment::GetEnvironment(), &AppEnvironment::Name);
  if (found == all.end())
    throw KeyNotFoundError("There is no environment " + AppEnvironment::GetEnvironment());
  return *found;
}
