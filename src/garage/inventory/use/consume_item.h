// Using up what the server keeps singly for the player: timed gear and unlimited energy.
#pragma once

#include <functional>

#include "metagame/records/fwd.h"

namespace App {

// Asks the server to use the item. A good answer is booked on the profile even if the window that
// asked has gone. `ended` then gets whether it was good; it must not capture a window without a
// `Ref`. False if this item is being used already, and nothing was sent.
bool ConsumeItemTask(const HandlerResponses::UserInventoryItem& item,
                     std::function<void(bool used)> ended = {});

// Gear goes on the tank in use, so this makes the troop's first tank that one.
void UseFirstTank();

}  // namespace App
