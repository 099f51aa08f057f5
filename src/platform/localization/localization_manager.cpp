/*
 * Keeps the chosen language in one shared record that mirrors a settings entry. Selected() hands
 * out that record and runs the detection on the first access, so no set-up call is needed. A
 * change goes to the settings first, then to the record, and is announced last, so listeners
 * already read the new language.
 */
#include "platform/localization/localization_manager.h"

#include "engine/device/device.h"
#include "engine/storage/settings.h"
#include "platform/localization/localization_data.h"

namespace ZRV::Modules::LocalizationManager {
namespace {

constexpr std::string_view kSelectedLanguage = "Localization.SelectedLanguage";
constexpr std::string_view kAutoDetected = "Localization.AutoDetected";

struct Selection {
  std::string language;
  Event<> changed;
  bool started = false;
};

Selection& Selected() {
  Selection& selection = Service<Selection>();
  // The flag is raised before the detection, which comes back here through SetPreferredLanguage
  // and would otherwise recurse without end.
  if (!std::exchange(selection.started, true)) AutoDetectLanguage();
  return selection;
}

}  // namespace

const std::string& CurrentLanguage() {
  std::string& language = Selected().language;
  if (language.empty()) language = Service<Settings>().GetString(kSelectedLanguage);
  return language;
}

void SetPreferredLanguage(std::string_view languageId) {
  if (languageId == CurrentLanguage()) return;
  Service<Settings>().SetString(kSelectedLanguage, languageId);
  Selected().language = languageId;
  LanguageChanged().Raise();
}

Event<>& LanguageChanged() { return Selected().changed; }

void AutoDetectLanguage() {
  Settings& settings = Service<Settings>();
  if (settings.GetInt(kAutoDetected) == 1) return;
  SetPreferredLanguage(Service<Device>().language);
  settings.SetInt(kAutoDetected, 1);
  settings.Save();
}

const std::string& AppId() { return LocalizationModule::LocalizationData::Data().AppId; }

}  // namespace ZRV::Modules::LocalizationManager
