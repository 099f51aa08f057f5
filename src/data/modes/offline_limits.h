#pragma once

// No server sees an offline battle. So the client credits no more than this for one, and the server
// believes no more of its report. Kills don't count at all.
struct OfflineLimits {
  static constexpr int kMostPickUps = 6;  // Of each kind.
  static constexpr int kMostDeaths = 10, kHighestScore = 1000;
};
