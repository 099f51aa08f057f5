// The player's language. The very first use on a device takes the device's; from then on the stored
// choice holds.
#pragma once

#include <string>
#include <string_view>

#include "core/fwd.h"
#include "engine/world/event.h"

namespace ZRV::Modules::LocalizationManager {

// A code like "en" or "zh-CN".
const std::string& CurrentLanguage();
void SetPreferredLanguage(std::string_view languageId);
Event<>& LanguageChanged();

// Does nothing after its first time on a device.
void AutoDetectLanguage();

// The application's name with the translation service.
const std::string& AppId();

}  // namespace ZRV::Modules::LocalizationManager

namespace LocalizationManager = ZRV::Modules::LocalizationManager;
