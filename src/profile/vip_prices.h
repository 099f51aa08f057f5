#pragma once

#include <string>

#include "platform/localization/localization_key.h"

// The discount of the current player's VIP level.
namespace Utils {

// The price is unchanged for a player without VIP.
int VipDisCountPrice(int price);

// The key's text with the percentage in it, even if the player has no VIP.
std::string GetOffString(const LocalizationKey& key);
// The same with the store's own text; empty without VIP.
std::string GetOffString();

}  // namespace Utils
