#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

// The store's free items.
class FreeItemManager final : public Component {
 public:
  void Refresh();
};
