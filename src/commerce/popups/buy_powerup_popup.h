#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/window.h"

// Sells one card of the power-up shop.
class BuyPowerupPopup final : public GameScreen::Window {
 public:
  // The callback runs after each purchase.
  void Setup(std::shared_ptr<PowerUpCardItem> item, std::function<void()> callback);
};
