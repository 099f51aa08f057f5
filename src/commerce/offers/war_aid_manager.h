#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

// The war-aid offers.
class WarAidManager final : public Component {
 public:
  void Refresh(bool getInfo);
};
