#pragma once

#include <vector>

#include "data/clans/player_clan_data.h"
#include "social/ranks/player_leaderboard_info.h"

// The members of a clan and its owner, the highest role first and then the best score. Each keeps
// the place that his score gives him among them all.
std::vector<PlayerLeaderboardInfo> ClanMemberRows(const PlayerClan& clan);

// Whether the player may do anything to this member of his clan.
bool CanEditMember(const PlayerClanData& dealings, UniqueId member, int memberLevel);

// Whether the player has the right to accept applications, and his clan requires them.
bool MayAcceptApplications();
// The number of applications that the player can answer.
int ApplicationsToAnswer();
