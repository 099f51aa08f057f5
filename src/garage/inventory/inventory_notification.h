#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"
#include "profile/fwd.h"

// Marks what is new in the inventory.
class InventoryNotification final : public Component {
 public:
  void Watch(User::LocalProfile& profile);
};
