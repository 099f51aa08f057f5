#pragma once

#include <string>

#include "platform/localization/localization_key.h"

// The discount of the current player's VIP level.
namespace Utils {

// Unchanged without VIP.
int VipDisCountPrice(int price);

// The key's text with the percent in it, whether VIP runs or not.
std::string GetOffString(const LocalizationKey& key);
// In the store's words; empty without VIP.
std::string GetOffString();

}  // namespace Utils
