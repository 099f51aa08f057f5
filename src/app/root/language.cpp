/*
 * Chooses the language at the start and fits number and time formats to it. A saved choice wins
 * over the device's language, and each later change passes through AdoptLanguage.
 */
#include "app/root/app_root.h"
#include "core/device/region.h"
#include "core/text/number_format.h"
#include "engine/base/strings.h"
#include "engine/storage/settings.h"
#include "platform/localization/localization_data.h"
#include "platform/localization/localization_manager.h"
#include "platform/localization/time_localization.h"

namespace App {
namespace {

// The specific one first.
std::array<std::string, 2> DeviceLanguages() {
  const std::string locale = ZRV::Region::Locale();
  if (ToLower(locale) == "zh-hans") return {"zh-CN", "zh"};
  if (ToLower(locale) == "zh-hant") return {"zh-TW", "zh"};
  // Locale "de" in region "AT" gives "de-AT", then "de".
  return {locale + "-" + ZRV::Region::Id(), locale};
}

std::string DefaultLanguage() {
  // The wish is the outer loop, so an exact regional match late in the list beats a general one
  // before it. A part of the key is enough: "pt" finds "pt-BR".
  for (const std::string& wanted : DeviceLanguages()) {
    for (const auto& language :
         ZRV::Modules::LocalizationModule::LocalizationData::Data().Languages) {
      if (language.languageKey.contains(wanted)) return language.languageKey;
    }
  }
  return "en";
}

// Numbers look as everywhere on the device, until the player chooses another language than its own.
void AdoptLanguage() {
  const std::string& language = LocalizationManager::CurrentLanguage();
  Service<NumberStyle>() = NumberStyle::Of(
      language == DefaultLanguage() ? ZRV::Region::Locale() + "_" + ZRV::Region::Id() : language);
  Utils::SetupTimeLocalization("time.day", "time.hour", "time.minute", "time.second");
}

}  // namespace

void SetUpLanguage() {
  LocalizationManager::SetPreferredLanguage(
      Service<Settings>().GetString("LocalizationLanguageString", DefaultLanguage()));
  LocalizationManager::LanguageChanged().Bind(&AdoptLanguage);
  // The event was bound after the first choice, so that choice is adopted by hand.
  AdoptLanguage();
}

}  // namespace App
