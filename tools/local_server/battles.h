// What the metagame server and its battle rooms tell each other.
#pragma once

#include "core/types/unique_id.h"
#include "engine/base/expected.h"
#include "engine/json/json.h"

namespace LocalServer {

// A change of one player's belongings in a battle; what he spends is negative.
struct Bill {
  using Amounts = std::vector<std::pair<UniqueId, int>>;

  UniqueId userId;
  int hardCurrency = 0;
  Amounts ammo, cards;
  // At the end of a match: its play, and his line of the result.
  UniqueId playId;
  Json result;
};

class BattleRooms {
 public:
  virtual ~BattleRooms() = default;

  // Has a room of this play expect the player with this record; answers with its port on 127.0.0.1.
  virtual Expected<int> Seat(UniqueId playId, Json user) = 0;
  // A bill is here before its player's client has heard of it.
  virtual std::vector<Bill> TakeBills() = 0;
};

}  // namespace LocalServer
