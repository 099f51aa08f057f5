#pragma once

#include <optional>
#include <string>

#include "core/definitions/def.h"
#include "core/types/clan_badge_info.h"
#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "metagame/records/common/badges.h"

// What a ranking of clans tells beside the score.
struct ClanStanding {
  int members = 0, currentRank = 0, previousRank = -1;
  UniqueId minimumRank;
};

// One row of a ranking or of a clan's list of members. A text, a flag or a rank that is missing has
// no place in the row.
struct PlayerLeaderboardInfo {
  UniqueId userId;
  UniqueId publicId;  // Empty for the podium's row.
  std::optional<std::string> position, name, score;
  std::string pastScores;  // Only the podium has room for them.
  Def<FlagData> flag;
  Def<RankData> rank;
  std::optional<ClanBadgeInfo> badge;  // A clan's, in place of the rank.
  std::optional<ClanStanding> standing;
  bool isPlayer = false;
  int levelInClan = 0;  // 1 to 5 for the owner; 0 outside a clan's list.
  bool canEdit = false, isOffsetItem = false, showTournamentMessage = false;
  std::string leagueScore;
  UniqueId leagueId;
  std::string subLeague;
  bool isPrime = false;
  std::optional<HandlerResponses::VipInfo> vipinfor;
};
