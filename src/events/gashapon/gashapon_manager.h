#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

// The prize draw.
class GashaponManager final : public Component {
 public:
  void RefreshMetadata();
};
