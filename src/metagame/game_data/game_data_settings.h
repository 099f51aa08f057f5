#pragma once

#include <string>

#include "core/app/module_data.h"

// How the game data is recognised and protected. The content host and the cached files of earlier
// runs depend on these values.
class GameDataSettings final : public ZRV::Modules::ModuleData {
 public:
  static GameDataSettings& Data() { return Shared<GameDataSettings>(); }

  // The hash of the game data that the shipped definitions hold.
  std::string metagameHash;
  std::string key, iv, cachePassword;
  FIELDS(metagameHash, key, iv, cachePassword)
};
