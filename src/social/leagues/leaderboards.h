// The rankings as the server tells them.
#pragma once

#include <optional>
#include <vector>

#include "social/profiles/profile_entries.h"
#include "social/ranks/player_leaderboard_info.h"

struct Leaderboard {
  // In order of place, which counts from 1.
  std::vector<PlayerLeaderboardInfo> rows;
  // The player's own row, or his clan's; also when it is not among the others.
  std::optional<PlayerLeaderboardInfo> own;
  // `loaded` is true when the last request has ended, even if it has failed. In that case the old
  // rows stay.
  bool loaded = false, failed = false;
  int load = 0;  // Counts the requests, so that answers to old ones are ignored.

  // Asks for the ranking of a tab. `ended` runs once the answer is in, and only while `owner`
  // exists.
  static void Load(Tracked& owner, LeaderboardTabs tab, Leaderboard& board,
                   std::function<void()> ended);
  // Requests only the first `count` rows, without the player's own place.
  static void LoadTop(Tracked& owner, LeaderboardTabs tab, Leaderboard& board, int count);
};
