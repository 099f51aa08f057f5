#pragma once

#include "app/managers.h"
#include "profile/fwd.h"

// Marks what is new in the inventory.
class InventoryNotification final : public Component {
 public:
  void Watch(User::LocalProfile& profile);
};

namespace App {

inline ::InventoryNotification& InventoryNotification() { return Get<::InventoryNotification>(); }

}  // namespace App
