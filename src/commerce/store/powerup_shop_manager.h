#pragma once

#include "app/managers.h"

// The day's power-up cards and their prices.
class PowerupShopManager final : public Component {
 public:
  void Init();
};

namespace App {

inline ::PowerupShopManager& PowerupShopManager() { return Get<::PowerupShopManager>(); }

}  // namespace App
