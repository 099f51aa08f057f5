// The reward of a level that was reached in a battle. The server books it with the battle, and the
// client when the player has seen it. If he leaves before that, it is booked in the garage. If he
// quits the game, the popup comes at its next start.
#pragma once

// Remembers that the current profile is owed the reward of its present level.
void OweLevelReward();
// Does nothing if nothing is owed. A profile that was fetched since holds the reward already.
void PayOwedLevelReward();
