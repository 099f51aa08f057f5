// What the windows that buy share with the requests that report it.
#pragma once

#include <optional>

#include "core/types/unique_id.h"
#include "engine/world/event.h"

namespace App {

// True while the button may be pressed: the garage clears one when it starts a part's upgrade or
// its claim, and the end of the request sets it again.
bool& TankPartsUpdateClickCooling();
bool& TankPartsClaimClickCooling();

// The server has refused what the player was shown as bought. He is told so after the reconnect
// that takes it back.
bool& PurchaseWasRefused();

// The coins or gems that an order has just taken from the profile, for the report that follows at
// once. The balances alone do not show the price when other gains reach the server before it.
std::optional<int>& PricePaid();

// The inventory window must rebuild its lists.
bool& IsRefreshInventory();

Event<>& OffersSeen();
Event<UniqueId, UniqueId>& BoughtCustomsCompleted();

}  // namespace App
