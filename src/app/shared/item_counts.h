// How much the player holds on each tab of the inventory, and what stands in the troop.
#pragma once

#include <string>
#include <vector>

#include "core/fwd.h"
#include "data/fwd.h"
#include "profile/inventory/inventory_tab.h"

namespace HandlerResponses {
enum class ConsumableType;
}

namespace App {

// Cards in the deck and the standard ammunition do not count. Only the tabs `PowerUps`,
// `Customizations`, `Energies` and `Ammo` have a count.
int GetItemAmount(InventoryTab type);
// The number of consumables that belong on the tab and are of one of these types.
int GetFullOrCustomsItemCount(InventoryTab type,
                              const std::vector<HandlerResponses::ConsumableType>& consumableTypes);
// Stores the count of this tab, or of all four, under the tab's name.
void SetItemInventorySettings(InventoryTab type, bool isAll = false);

bool HasTankEquipped(const TankData& tank);
// For analytics, in the order of the slots.
std::vector<std::string> GetEquippedTankTitle();

}  // namespace App
