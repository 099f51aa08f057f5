#pragma once

#include "core/types/unique_id.h"
#include "engine/time/date_time.h"

namespace HandlerResponses {
struct UserInventoryItem;
}

namespace Analytics {

// What using up an item of the inventory has changed; the argument of `InventoryItemConsumed`.
// The dates are the end of free energy, and an id is empty while nothing is equipped.
struct ConsumptionItemData {
  const HandlerResponses::UserInventoryItem* item = nullptr;
  DateTime energyBefore;
  UniqueId patternBefore, decalBefore;
  DateTime energyAfter;
  UniqueId patternAfter, decalAfter;
};

}  // namespace Analytics
