// Players who start further on than a new one, for tests, for pictures, and for seeing the game.
#pragma once

#include <optional>

#include "core/types/unique_id.h"

namespace LocalServer {

struct ReadyPlayer {
  // He has level 16, a full troop, money and supplies, and what the `OnVeteran` hooks give him.
  static constexpr ReadyPlayer Veteran() { return {.battles = 120, .isVeteran = true}; }

  int battles = 0;
  bool isVeteran = false;
  int number = 0;  // Tells several veterans apart.
  // Otherwise he has every tutorial behind him.
  bool playsTutorials = false;
};

// The private id for "veteran", "veteran-N" or "battles-N". The server makes that player at his
// first sign-in, and keeps him like any other. Anybody on the machine can sign in as him.
std::optional<UniqueId> ReadyPlayerId(std::string_view name);
// None for an ordinary id.
std::optional<ReadyPlayer> ReadyPlayerWith(UniqueId id);

}  // namespace LocalServer
