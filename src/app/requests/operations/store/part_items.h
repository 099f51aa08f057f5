#pragma once

#include "core/types/unique_id.h"

// Call it when the server has used a card for a part's upgrade. Removes the card from the
// inventory, and tells the player.
void UseUpPartItem(UniqueId tokenId);
