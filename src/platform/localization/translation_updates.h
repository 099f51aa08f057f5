// The shapes in which a translation service would hand out languages and newer texts. The game asks
// none: its texts are those that ship, so no language is on offer and no key is known here.
#pragma once

#include "core/fwd.h"
#include "engine/fields/fields.h"
#include "platform/network/secure_networking.h"

namespace ZRV::Modules::LocalizationManager {

struct Language {
  std::string Id, DisplayName;
  FIELDS(Id, DisplayName)
};

struct LanguageTranslation {
  std::string Id;
  int Version = 0;
  OrderedMap<std::string, std::string> Translations;
  FIELDS(Id, Version, Translations)
};

struct LanguageTranslationContainer {
  std::vector<LanguageTranslation> Translations;
  FIELDS(Translations)
};

struct ServerResponseForLanguageUpdate {
  int version = 0;
  OrderedMap<std::string, std::string> strings;
  FIELDS(version, strings)
};

inline std::vector<Language> GetAvailableLanguages() { return {}; }
inline std::optional<std::string> GetKey(std::string_view keyId) { return std::nullopt; }

// How such a service is reached; it may be replaced.
inline SecureNetworking::TextGetter& HTTPClientGet() {
  struct Hook {
    SecureNetworking::TextGetter get = SecureNetworking::GetText;
  };
  return Service<Hook>().get;
}

}  // namespace ZRV::Modules::LocalizationManager
