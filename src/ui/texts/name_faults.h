#pragma once

#include "platform/localization/localization_key.h"

namespace Utils {

// Tells the player why he can't take the name that he has typed; an empty key if he can. Only the
// server knows whether somebody else has it. `tooShort` says how long the name has to be.
LocalizationKey WhyNotNamed(std::string_view name, const LocalizationKey& tooShort);

}  // namespace Utils
