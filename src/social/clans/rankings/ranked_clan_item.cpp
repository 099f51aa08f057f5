/*
 * Turns a leaderboard entry into the ClanInfo that ClanItem::SetUp draws, so ranked clans share
 * their row with the search results.
 */
#include "social/clans/rankings/ranked_clan_item.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(RankedClanItem);

void RankedClanItem::Show(const PlayerLeaderboardInfo& clan) {
  // Without a standing, the members and ranks below take the defaults of ClanStanding.
  const ClanStanding standing = clan.standing.value_or(ClanStanding());
  SetUp({.publicId = clan.publicId,
         .members = std::to_string(standing.members),
         .name = clan.name,
         .score = clan.score,
         .position = clan.position,
         .badgeInfo = clan.badge,
         .isRank = true,
         .isPlayer = clan.isPlayer,
         .currentRank = standing.currentRank,
         .previousRank = standing.previousRank,
         .minimumRank = standing.minimumRank});
}
