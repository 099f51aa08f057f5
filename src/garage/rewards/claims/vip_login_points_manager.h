#pragma once

#include "app/managers.h"

// Collects the VIP points that logging in earns each day. The VIP club's window decides when they
// are due. It lives with the garage.
class VipLoginPointsManager final : public Component {
 public:
  // Asks the server for today's points. The first time, a bonus comes with them.
  void VippointReceive();
  static bool ShouldAskForLoginPoints();

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  void GetVipLoginPoints();

  bool _hasReconnected = false;  // Reset by each successful request.
};
