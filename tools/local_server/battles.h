// What the metagame server and its battle rooms tell each other.
#pragma once

#include "core/types/unique_id.h"
#include "engine/base/expected.h"
#include "engine/json/json.h"
#include "metagame/records/competition/bounty_war.h"

namespace LocalServer {

// What a bounty war lends to a player in place of his own tanks, cards and shells.
struct LentTroop {
  std::vector<UniqueId> tanks;
  HandlerResponses::ChampionshipExtendBattleInfo loadout;
};

// Where and why a player is seated. The room gives it back with his result.
struct Seating {
  // In a mode with teams, 1 or 2 puts him on that side; 0 leaves the choice to the room.
  int side = 0;
  // Players with the same id meet in a room of their own. Without one he joins any open room.
  UniqueId privateRoom;
  // Only tanks of this tier are admitted; 0 admits all. A private room has one tier.
  int tankTier = 0;
  // Of the strongest tank that the player brings. A room that is open to all admits those who are
  // at most one tier above or below its first player.
  int bestTier = 0;
  // Nobody will join for this player: a bot drives his tank.
  bool isDriven = false;
  // What is fought for, under a key of its feature: {"championshipEntry": id}, {"stageId": id}.
  Json stake;
  std::optional<LentTroop> lent;
  // What the player pays on top of the mode's entry.
  int hardCurrency = 0;
  // Names what he has paid (economy/entries.h).
  UniqueId entry;
};

// A change of one player's belongings in a battle; what he spends is negative.
struct Bill {
  using Amounts = std::vector<std::pair<UniqueId, int>>;

  UniqueId userId;
  int hardCurrency = 0;
  Amounts ammo, cards;
  // What was used came out of what the seating has lent.
  bool isLent = false;
  // At the end of a match: its play, his line of the result, its id, and how he was seated.
  UniqueId playId;
  Json result;
  UniqueId battleId;
  Seating seating;
  // Everybody's lines, as a `PastMatchResult`.
  Json scoreboard;
  // The player's client was gone by then, and has not seen the result.
  bool isUnseen = false;
  // It was in the menus already, so it has to be told.
  bool isMissed = false;
  // The player has left a running match for good, and gets no result.
  bool hasLeft = false;
  // The player has begun to drive, or has left by himself; or he is no longer expected, and never
  // had a tank.
  bool isUsed = false, isUnused = false;
};

class BattleRooms {
 public:
  struct Way {
    UniqueId playId;
    int port = 0;  // On 127.0.0.1.
  };

  virtual ~BattleRooms() = default;

  // Has a room of one of these plays expect the player with this record. A room in which other
  // players have just begun comes first, so that friends who search at the same time meet. Without
  // one, a new room opens for the first of the plays.
  virtual Expected<Way> Seat(const std::vector<UniqueId>& playIds, Json user,
                             Seating seating = {}) = 0;
  // The player is in the menus: his client has connected anew and lost the way to a room that it
  // had not reached, or he has left the group that went there. He is no longer expected there, and
  // a bill says so. A seat that he gets after this call stays his.
  virtual void GiveUpSeat(UniqueId userId) = 0;
  // A bill is here before its player's client has heard of it.
  virtual std::vector<Bill> TakeBills() = 0;
  // The server is closing: all battles end without a result. The last bills can still be taken.
  virtual void Close() {}
};

}  // namespace LocalServer
