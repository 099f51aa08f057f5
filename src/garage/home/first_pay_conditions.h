// When the offer for a first purchase starts, and when its window may come by itself.
#pragma once

namespace App {

// Any of the three conditions holds, or the server has the start on record.
bool FirstPayStart();
// The player was short of currency after the victory gift; has begun to build the second slot of
// the troop; has fought more than two battles.
bool FirstPayStartCondition1();
bool FirstPayStartCondition2();
bool FirstPayStartCondition3();
// Call it when the player is short of currency.
void UpdateFirstPayCondition1State();

// Whether the window is due for a player who has paid, and for one who has not.
bool ShowFirstPayCondition1();
bool ShowFirstPayCondition2();
// Notes that the window has been shown today.
void SetDayDateCondition();

}  // namespace App
