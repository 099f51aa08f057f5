#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

// The day's power-up cards and their prices.
class PowerupShopManager final : public Component {
 public:
  void Init();
};
