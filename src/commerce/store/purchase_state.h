// What the windows that buy share with the requests that report it.
#pragma once

#include "core/types/unique_id.h"
#include "engine/world/event.h"

namespace App {

// Each is true while the player may upgrade a part, or claim an upgrade. The garage sets it to
// false when it sends such a request, and the end of the request sets it to true.
bool& TankPartsUpdateClickCooling();
bool& TankPartsClaimClickCooling();

// The server has refused a purchase that the client had already shown as successful. The player is
// told after the reconnect, which undoes the purchase.
bool& PurchaseWasRefused();

// The inventory window must rebuild its lists.
bool& IsRefreshInventory();

Event<>& OffersSeen();
Event<UniqueId, UniqueId>& BoughtCustomsCompleted();

}  // namespace App
