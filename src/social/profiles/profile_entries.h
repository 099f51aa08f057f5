// The ways into the player's own profile and into the leagues.
#pragma once

enum class LeaderboardTabs { League, Weekly, BestPlayers, BestLegions };

namespace App {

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
