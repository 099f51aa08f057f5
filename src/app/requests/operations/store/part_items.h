#pragma once

#include "core/types/unique_id.h"

// Once the server has taken a card for a part's upgrade: out of the inventory, and told the player.
void UseUpPartItem(UniqueId tokenId);
