#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

// The store that sells for points.
class IntegralShopManager final : public Component {
 public:
  void RefreshMetadata();
};
