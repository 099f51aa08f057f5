#pragma once

#include "metagame/records/fwd.h"
#include "ui/fwd.h"

namespace App {

// Builds a new popup that warns of the end of this cash coupon, or returns null. The caller
// destroys it.
GameScreen::Window* NewItemExpirePopup(const HandlerResponses::UserInventoryItem& coupon);

}  // namespace App
