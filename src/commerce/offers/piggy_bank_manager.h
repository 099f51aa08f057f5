#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

// The savings that battles and upgrades add to.
class PiggyBankManager final : public Component {
 public:
  void Init();
};
