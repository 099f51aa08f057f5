#pragma once

#include "data/store/order.h"
#include "ui/widget.h"

class ButtonHelpRequested;

// Lets the player ask the clan to speed an upgrade or a research up, and then shows how many have
// helped.
class ClanHelpButtons final : public ui::Widget {
 public:
  // Null for an upgrade that has not been ordered. Helps that come later are shown as well.
  void Show(const OrderPtr& order);
  void RequestHelp();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;

  OrderPtr _order;
  Ref<Button> _buttonRequestHelp;
  Ref<ButtonHelpRequested> _buttonRequestedHelp;
  FIELDS(_buttonRequestHelp, _buttonRequestedHelp)
};
