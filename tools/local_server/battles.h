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

// A player's seat in a battle room: where he plays, and why. The room returns this with his result.
struct Seating {
  // Players whose best tanks are further apart don't meet in a room that is open to all.
  static constexpr int kMostTiersApart = 1;

  // In a mode with teams, 1 or 2 puts him on that side; 0 leaves the choice to the room.
  int side = 0;
  // Players with the same id meet in a room of their own. Without one he joins any open room.
  UniqueId privateRoom;
  // Only tanks of this tier are admitted; 0 admits all. A private room has one tier.
  int tankTier = 0;
  // The tier of the strongest tank that the player may drive there.
  int bestTier = 0;
  // Nobody will join for this player: a bot drives his tank.
  bool isDriven = false;
  // What the battle counts for. The key belongs to a feature: {"championshipEntry": id},
  // {"stageId": id}.
  Json stake;
  std::optional<LentTroop> lent;
  // What the player pays on top of the mode's entry.
  int hardCurrency = 0;
  // The id of the entry fee that he has paid (economy/entries.h).
  UniqueId entry;
  // The metagame server's time when he got this seat. The room's clock starts from it.
  DateTime time;
};

// A change of one player's belongings in a battle; what he spends is negative.
struct Bill {
  using Amounts = std::vector<std::pair<UniqueId, int>>;

  UniqueId userId;
  int hardCurrency = 0;
  Amounts ammo, cards;
  // The items that were used were lent by the seating.
  bool isLent = false;
  // Set at the end of a match: its play, the player's results, the match's id, and his seating. The
  // last two are also set with `isUsed`.
  UniqueId playId;
  Json result;
  UniqueId battleId;
  Seating seating;
  // The results of all players, as a `PastMatchResult`.
  Json scoreboard;
  // The player's client was gone by then, and has not seen the result.
  bool isUnseen = false;
  // The player's client was in the menus already, so it must be told of the result.
  bool isMissed = false;
  // The player has left a running match for good, and gets no result.
  bool hasLeft = false;
  // `isUsed`: the player has begun to drive, or has left by himself. `isUnused`: he has never had a
  // tank, and is no longer expected.
  bool isUsed = false, isUnused = false;
};

class BattleRooms {
 public:
  struct Way {
    UniqueId playId;
    int port = 0;  // On 127.0.0.1.
  };

  virtual ~BattleRooms() = default;

  // All battles end with their rooms. This tells whether one belongs to rooms that are gone.
  const UniqueId id = UniqueId::Generate();

  // Has a room of one of these plays expect the player with this record. A room in which other
  // players have just begun comes first, so that friends who search at the same time meet. Without
  // one, a new room opens for the first of the plays.
  virtual Expected<Way> Seat(const std::vector<UniqueId>& playIds, Json user,
                             Seating seating = {}) = 0;
  // Whether this player has not come into his group's private room, and can still get a seat there.
  virtual bool Awaits(UniqueId privateRoom, UniqueId userId) const = 0;
  // Called when the player is in the menus. Either his client has reconnected and forgotten a room
  // that it had not reached, or he has left the group that went there. The room no longer expects
  // him, and sends a bill that says so. A seat that he gets after this call is not affected.
  virtual void GiveUpSeat(UniqueId userId) = 0;
  // The rooms' new bills. A bill is listed here before the player's client is told of the matter.
  virtual std::vector<Bill> TakeBills() = 0;
  // The server is closing: all battles end without a result. The last bills can still be taken.
  virtual void Close() {}
};

}  // namespace LocalServer
