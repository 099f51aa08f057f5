// The chest slots, the battle pack and the consumable inventory.
#pragma once

#include "app/requests/forward.h"

namespace App {

// These names are constant function pointers. Default arguments do not pass through a function
// pointer, so a caller writes out all the arguments, even where the client's operation has
// defaults.
inline constexpr auto GetChestSlots = Forward<&MetagameHandlerClient::GetChestSlots>;
inline constexpr auto StartOpeningChest = Forward<&MetagameHandlerClient::StartOpeningChest>;
inline constexpr auto OpenChest = Forward<&MetagameHandlerClient::OpenChest>;
inline constexpr auto OpenChestEarlier = Forward<&MetagameHandlerClient::OpenChestEarlier>;
inline constexpr auto GetInventory = Forward<&MetagameHandlerClient::GetInventory>;
inline constexpr auto ConsumeInventoryItem = Forward<&MetagameHandlerClient::ConsumeInventoryItem>;
inline constexpr auto GetBattlePack = Forward<&MetagameHandlerClient::GetBattlePack>;

}  // namespace App
