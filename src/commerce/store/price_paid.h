#pragma once

#include <optional>

namespace App {

// The coins or gems that an order has just taken from the profile, for the report that follows at
// once. The balances alone do not show the price when other gains reach the server before it.
std::optional<int>& PricePaid();

}  // namespace App
