// The people who fill rankings, clans, teams and brackets, so that a lone player is not alone. They
// are the same on every server, from beginners to marshals. Each has a whole record, which a
// transaction reads and changes like any other. Nobody can sign in as one.
#pragma once

#include <span>

#include "core/types/unique_id.h"
#include "engine/json/json.h"

namespace LocalServer {

struct MadeUpPlayer {
  UniqueId id, publicId;
};

// All 120, the one with the fewest battles first.
std::span<const MadeUpPlayer> MadeUpPlayers();
bool IsMadeUp(UniqueId player);
// From 0, for the one with the fewest battles, to 1.
float ExperienceOf(UniqueId madeUp);
// The record before any change.
Json MadeUpRecord(UniqueId player);

}  // namespace LocalServer
