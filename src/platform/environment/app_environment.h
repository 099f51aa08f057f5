#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/assets/localized_host.h"
#include "core/fwd.h"

// One set of servers, and the id that this device's player has on them.
class AppEnvironment {
 public:
  enum class EnvironmentType { Production, Staging, QZT, Development, Base };

  static constexpr std::string_view ENV_KEY = "app.env.default";

  AppEnvironment() = default;
  AppEnvironment(LocalizedHost serverHost, int port, bool useSSL, LocalizedHost assetsCdnHost = {},
                 LocalizedHost metagameCdnHost = {});

  EnvironmentType Type() const { return _type; }
  std::string Name() const;
  std::string Title() const;
  // For logs: it shows only the beginning of the player's id.
  std::string ToString() const;

  // The metagame server's host for the device's country.
  std::string Url() const;
  std::string HostUrl() const { return Url(); }
  int Port() const { return _port; }
  bool UseSSL() const { return _useSSL; }
  const LocalizedHost& AssetsRepositoryLocalizedHost() const { return _assetsCdnHost; }
  const LocalizedHost& MetagameRepositoryLocalizedHost() const { return _metagameCdnHost; }

  // The private id as text, empty on a new device. It is all that a login asks for, so for all its
  // name `PublicGUID` is no less of a secret.
  std::string GUID() const;
  std::string PublicGUID() const { return GUID(); }
  void SetGUID(std::string_view value) const;
  void ClearGUID() const;

  static std::string UrlOverrideKey(const std::string& name) { return "env.overrideUrl." + name; }
  static std::string PortOverrideKey(const std::string& name) { return "env.port." + name; }
  static std::string UseSslOverrideKey(const std::string& name) { return "env.ssl." + name; }
  static std::string GUIDKey(const std::string& name) { return "env.keychain." + name; }
  std::string UrlOverrideKey() const { return UrlOverrideKey(Name()); }
  std::string PortOverrideKey() const { return PortOverrideKey(Name()); }
  std::string UseSslOverrideKey() const { return UseSslOverrideKey(Name()); }
  std::string GUIDKey() const { return GUIDKey(Name()); }

  // The name of the active environment: always that of production. A switch is stored, and no more.
  static std::string GetEnvironment();
  static void SwitchEnvironment(EnvironmentType type);
  static void SwitchEnvironment(std::string_view name);
  // Forgets all that is stored for the active environment, the player's id too.
  static void ResetEnvironment();

 private:
  EnvironmentType _type = EnvironmentType::Production;
  std::string _customName;
  LocalizedHost _serverHost, _assetsCdnHost, _metagameCdnHost;
  int _port = 0;
  bool _useSSL = true;
  FIELDS(_type, _customName, _serverHost, _assetsCdnHost, _metagameCdnHost, _port, _useSSL)
};

// The environments that the application knows; a service, filled by whoever makes the world.
struct Environments {
  // Raises an error when the list has none of that name.
  const AppEnvironment& Active() const;

  std::vector<AppEnvironment> all{AppEnvironment()};
};
