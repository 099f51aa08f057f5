// What a purchase costs. The purchase test, the charge, the question, the labels and the local
// server all ask here, so what is shown is what is paid.
#pragma once

#include <optional>

#include "data/store/buyable_info.h"

// The terms of a purchase. They are fixed when the player buys, and kept in the order.
struct Terms {
  int count = 1;  // Counts only for a multi-buy item.
  bool multi = false;
  float card = 0;  // How much a discount card takes off a part upgrade, as a share.
};

struct Due {
  int amount = 0;
  int hard = 0;  // For `HardTankShred`, which is paid in shreds (`amount`) and in hard currency.

  bool operator==(const Due&) const = default;
};

// None when the thing is not sold in this currency; nothing is due for `Iap` and `FreeIap`.
// `vipFactor` is the share that the buyer pays as a VIP, and none for everyone else.
std::optional<Due> DueFor(const BuyableInfo& info, Currency currency, const Terms& terms,
                          std::optional<float> vipFactor);
