// If the connection breaks before the end of a battle, only the server knows about the player's
// promotion. The garage then celebrates the new rank and level as soon as the new profile has been
// loaded.
#pragma once

// Call this when a battle begins.
void RememberRankBeforeBattle();
// Call this when the results of the battle show the promotion.
void ForgetRankBeforeBattle();
