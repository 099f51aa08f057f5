#pragma once

#include "engine/base/pending.h"
#include "engine/world/component.h"
#include "metagame/records/fwd.h"

// The top bar's banner of a running discount on upgrades or tanks.
class ActivityPopup final : public Component {
 public:
  void RefreshDiscount(const HandlerResponses::SpecialRemoteOffer& offer) {
    Pending("the special offers");
  }
  void SetActiveWindow(bool active) { Pending("the special offers"); }
};
