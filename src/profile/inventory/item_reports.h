#pragma once

#include <string_view>

#include "core/types/unique_id.h"
#include "data/fwd.h"

// Tells analytics and the inventory's marks what the player has gained.
namespace User {

void ReportObtained(UniqueId definitionId, std::string_view titleCn, int before, int amount);
void ReportAddedItem(const InventoryItem& item, int before, int amount);

}  // namespace User
