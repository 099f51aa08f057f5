#pragma once

#include "engine/time/date_time.h"
#include "platform/localization/localization_key.h"

namespace Utils {

// Gives the texts of remaining times their units in the current language.
void SetupTimeLocalization(const LocalizationKey& day, const LocalizationKey& hour,
                           const LocalizationKey& minute, const LocalizationKey& second);

// A date as the player writes it, in his time zone: "12/27/2026", and "12/27/2026 18:05".
std::string DayText(DateTime moment);
std::string DayAndTimeText(DateTime moment);

}  // namespace Utils
