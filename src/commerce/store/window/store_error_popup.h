#pragma once

#include "data/store/order.h"
#include "ui/window.h"

// Explains that this device cannot pay with real money.
class StoreErrorPopup final : public GameScreen::Window {
  void Wire(Wiring& w) override;
};

// Opens that popup when an order has failed for this reason. It lives with the garage.
class StoreErrorController final : public Component {
  void OnCreated() override;
  void StoreOrderCompleted(const OrderPtr& order);
};
