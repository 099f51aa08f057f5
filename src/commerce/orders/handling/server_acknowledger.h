#pragma once

#include "commerce/store/store.h"

// Asks the server to agree to a purchase. Only the piggy bank's pack needs that.
class ServerAcknowledger final : public Component, public IAcknowledger {
 public:
  void Ack(const OrderPtr& order, IAckable& item) override;
  // The data that the server needs to confirm the purchase. It is empty for an item that can't be
  // confirmed, and such a purchase is refused.
  static Json GetAckRequestData(const IAckable& item);
};
