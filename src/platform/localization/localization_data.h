#pragma once

#include "core/app/module_data.h"

namespace ZRV::Modules::LocalizationModule {

struct LanguageConfig {
  std::string languageKey;
  bool invertedOrientation = false;  // Written from right to left.
  FIELDS(languageKey, invertedOrientation)
};

struct LocalizationData : ModuleData {
  static LocalizationData& Data();

  bool IsRightToLeft(std::string_view language) const;

  std::string DefaultBaseLanguage;
  // The first one that has a text stands in for a language that lacks it.
  std::vector<LanguageConfig> Languages;
  std::string AppId;
  // For the translators' tools; the game reads none of them, and they ship empty.
  std::string OneSkyProjectId, OneSkyApiKey, OneSkyApiSecret;
  FIELDS(DefaultBaseLanguage, Languages, AppId, OneSkyProjectId, OneSkyApiKey, OneSkyApiSecret)
};

}  // namespace ZRV::Modules::LocalizationModule
