#pragma once

#include "commerce/store/window/store_item.h"

// The battle pack's entry in the store. It keeps itself up to date.
class BattlePackListItem final : public StoreItem {
 public:
  // The store takes the entry out of its list when this is false.
  bool IsActive() const;
  void Setup() override;
};
