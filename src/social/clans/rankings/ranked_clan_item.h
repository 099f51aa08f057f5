#pragma once

#include "social/clans/search/clan_item.h"
#include "social/ranks/player_leaderboard_info.h"

// A clan in a ranking, with its place and how it has moved.
class RankedClanItem final : public ClanItem {
 public:
  void Show(const PlayerLeaderboardInfo& clan);
};
