#pragma once

#include "app/managers.h"
#include "data/store/order.h"

// Explains why a part cannot be upgraded while another part of the tank is, and offers to end that
// one first.
class UpgradeInProgressWindow final : public Component {
 public:
  // True if the order was refused because the tank is busy; the player has been asked then.
  static bool ExplainBusyTank(const StoreOrder& refused);

  void SetOrderWaitingOn(OrderPtr orderWaitingOn, std::shared_ptr<IBuyable> tryingToBuy);
  void ShowPopUp();
  void Close();

 private:
  OrderPtr _orderWaitingOn;
  std::shared_ptr<IBuyable> _tryingToBuy;
};
