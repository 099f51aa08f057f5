#pragma once

#include "commerce/store/store.h"

// Asks the server to agree to a purchase. Only the piggy bank's pack needs that.
class ServerAcknowledger final : public Component, public IAcknowledger {
 public:
  void Ack(const OrderPtr& order, IAckable& item) override;
  // Empty for an item that the server knows no acknowledgement of; such an item is refused.
  static Json GetAckRequestData(const IAckable& item);
};
