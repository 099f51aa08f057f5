// What a battle costs and brings. The client works out the same by itself, to show it at once.
#pragma once

#include "local_server/economy/battle_end.h"
#include "local_server/economy/ledger.h"

namespace LocalServer {

// Score from outside a battle. It also pays the ranks that it reaches.
void GrantScore(Ledger& ledger, int score);

void PayEntry(Ledger& ledger, const ModeData& mode);
// Unless a map is asked for, it is one that the player has unlocked. It changes with the minute, so
// that players who search together meet. Refuses when there is none.
Def<PlayData> ChoosePlay(const Ledger& ledger, UniqueId mode, UniqueId map = {});
// Has a room expect the player as his record is now, and answers with what tells his client the
// way: "host", "port", "mapId" and "modeId". A seat cannot be taken back, so this comes after
// everything that can refuse.
Json SeatPlayer(Ledger& ledger, const Def<PlayData>& play, Seating seating = {});
// The usual way into a battle: pays the entry, seats the player and pushes the way. What the
// seating names as paid in hard currency is taken on top. It answers as every "getRoomServer" does.
Json SendToBattle(Ledger& ledger, const Def<PlayData>& play, Seating seating = {},
                  std::string_view push = "battle.start");

// The one end of every battle: pays and counts it, then runs the `OnBattleEnd` hooks.
void EndBattle(Ledger& ledger, BattleEnd battle);
// The room has let it happen, so nothing is refused: a balance stops at 0.
void Settle(Ledger& ledger, const Bill& bill);

}  // namespace LocalServer
