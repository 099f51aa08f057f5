#pragma once

#include "app/managers.h"

// The store's free items.
class FreeItemManager final : public Component {
 public:
  void Refresh();
};

namespace App {

inline ::FreeItemManager& FreeItemManager() { return Get<::FreeItemManager>(); }
void RefreshFreeItem();

}  // namespace App
