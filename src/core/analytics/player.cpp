/*
 * Answers questions about the player by asking the PlayerSource service anew each time, so nothing
 * is cached here.
 */
#include "core/analytics/player.h"

#include <algorithm>

#include "core/analytics/analytics_data.h"
#include "engine/world/world.h"

namespace Analytics {

std::optional<Player> CurrentPlayer() { return Service<PlayerSource>().Current(); }

Player PlayerOrBlank() { return CurrentPlayer().value_or(Player()); }

std::string PublicIdText() {
  const UniqueId id = PlayerOrBlank().publicId;
  return id.IsEmpty() ? "" : id.ToString();
}

std::string AccountGuid() { return Service<PlayerSource>().AccountGuid(); }

bool IsTestPlayer() {
  const std::vector<std::string>& testers = AnalyticsData::Data().TestPlayers;
  // Testers are listed by the private account id, so the public id would not match here.
  return std::ranges::find(testers, AccountGuid()) != testers.end();
}

}  // namespace Analytics
