/*
 * Holds the lookups on the shared language settings; a language that is not listed there counts as
 * written from left to right.
 */
#include "platform/localization/localization_data.h"

namespace ZRV::Modules::LocalizationModule {

LocalizationData& LocalizationData::Data() { return Shared<LocalizationData>(); }

bool LocalizationData::IsRightToLeft(std::string_view language) const {
  const auto found = std::ranges::find(Languages, language, &LanguageConfig::languageKey);
  return found != Languages.end() && found->invertedOrientation;
}

}  // namespace ZRV::Modules::LocalizationModule
