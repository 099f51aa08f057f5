// The way into a battle, and what it brings. The client works out the same by itself, to show it at
// once.
#pragma once

#include "local_server/economy/battle_end.h"
#include "local_server/economy/ledger.h"

namespace LocalServer {

// Score from outside a battle. It also pays the ranks that it reaches.
void GrantScore(Ledger& ledger, int score);

// One mode on the maps among which a room may choose.
using Plays = std::vector<Def<PlayData>>;
// Unless a map is asked for, the maps are those that the player has unlocked. Refuses when there is
// none.
Plays PlaysFor(const Ledger& ledger, UniqueId mode, UniqueId map = {});
// The same for a group: the maps that all of them have unlocked, if there is one.
Plays PlaysForAll(Transaction& transaction, const std::vector<UniqueId>& players, UniqueId mode,
                  UniqueId map = {});
// Reserves a place in a room for the player as his record is now. Returns what his client needs to
// find the room: "host", "port", "mapId" and "modeId". The map is that of a room with other players
// whom he can still join; otherwise it changes every minute, among those on which others who are
// online could come into the same room. The reservation cannot be undone by a refusal, so call this
// after everything that can refuse.
Json SeatPlayer(Ledger& ledger, const Plays& plays, Seating seating = {});
// The usual way into a battle: pays the entry, seats the player and pushes the way. It answers as
// every "getRoomServer" does.
Json SendToBattle(Ledger& ledger, const Plays& plays, Seating seating = {},
                  std::string_view push = "battle.start");

// The one end of every battle: pays and counts it, then runs the `OnBattleEnd` hooks.
void EndBattle(Ledger& ledger, BattleEnd battle);
// The room has already allowed what it bills, so nothing is refused here: a balance just stops at
// 0.
void Settle(Ledger& ledger, const Bill& bill);

}  // namespace LocalServer
