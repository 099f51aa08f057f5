// Shows rewards whose claim was never answered. If the connection breaks during a claim, the server
// may have paid although the client doesn't know. So the client remembers what the player owned,
// and shows what has been added after the next connect.
#pragma once

#include "core/types/currency.h"

namespace App {

// Remembers what the player owns now. Call it when a claim or purchase has ended without an answer.
// `price` is what the client has already taken for it; if the server returns that amount, it does
// not count as a reward.
void ExpectMissedRewards(Currency currency = Currency::Unknown, int price = 0);
// Call it after each connect.
void ShowMissedRewards();

}  // namespace App
