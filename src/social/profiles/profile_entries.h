// The ways into the players' profiles and into the leagues.
#pragma once

#include <functional>
#include <string>

#include "core/fwd.h"
#include "core/types/unique_id.h"

enum class LeaderboardTabs { League, Weekly, BestPlayers, BestLegions, BestPlayersByLocale };

namespace App {

// Shows any player's profile; the player's own is his page. The loading mark, if there is one, is
// shown until the server has answered. Nothing opens when it knows no such player, or when the
// viewer has left the screen meanwhile. `ended` is called in every case. `said` is the message that
// has led there, which a report from the profile then carries.
void ShowProfileOf(UniqueId publicId, Ref<SceneObject> loadingMark = {},
                   std::function<void()> ended = {}, std::string said = {});
// Shows any clan; the player's own is its page.
void ShowClanOf(UniqueId clanId);

// The entries stay inactive while these are false.
bool IsOwnProfileAvailable();
bool AreLeaguesAvailable();
// Shows the profile's page on the player's own figures.
void ShowOwnProfile();
void ShowLeagueLeaderboard();
void ShowLeagueProgression();
// Sets the tab, and then shows the rankings.
void ShowLeaderboard(LeaderboardTabs tab);

}  // namespace App
