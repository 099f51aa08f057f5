// A line that breaks during a claim takes the answer along, though the server may have paid. So the
// player is shown what he has more after the next connect.
#pragma once

namespace App {

// Remembers what the player owns. Call it when a claim has ended without an answer. The gems that
// the client has taken for it are no reward when they come back.
void ExpectMissedRewards(int takenGems = 0);
// Call it after each connect.
void ShowMissedRewards();

}  // namespace App
