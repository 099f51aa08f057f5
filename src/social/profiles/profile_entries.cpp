#include "social/profiles/profile_entries.h"

#include "engine/base/pending.h"

namespace App {

using engine::Pending;

bool IsOwnProfileAvailable() {
  Pending("the player profiles");
  return {};
}

bool AreLeaguesAvailable() {
  Pending("the player profiles");
  return {};
}

void ShowOwnProfile() { Pending("the player profiles"); }

void ShowLeagueLeaderboard() { Pending("the player profiles"); }

void ShowLeagueProgression() { Pending("the player profiles"); }

}  // namespace App

void App::ShowLeaderboard(LeaderboardTabs tab) { Pending("the player profiles"); }
