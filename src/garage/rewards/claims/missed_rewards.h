// A line that breaks during a claim takes the answer along, though the server may have paid. So the
// player is shown what he has more after the next connect.
#pragma once

#include "core/types/currency.h"

namespace App {

// Remembers what the player owns. Call it when a claim or purchase has ended without an answer. A
// price that the client has taken for it is no reward when it comes back.
void ExpectMissedRewards(Currency currency = Currency::Unknown, int price = 0);
// Call it after each connect.
void ShowMissedRewards();

}  // namespace App
