#pragma once

#include "platform/localization/localization_key.h"

namespace Utils {

// Gives the texts of remaining times their units in the current language.
void SetupTimeLocalization(const LocalizationKey& day, const LocalizationKey& hour,
                           const LocalizationKey& minute, const LocalizationKey& second);

}  // namespace Utils
