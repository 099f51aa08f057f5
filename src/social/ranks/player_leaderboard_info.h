#pragma once

#include <optional>
#include <string>

#include "core/types/unique_id.h"
#include "engine/canvas/fwd.h"
#include "engine/storage/asset.h"
#include "metagame/records/common/badges.h"

// One row of a ranking or of a clan's list of members. A text or a picture that is missing has no
// place in the row.
struct PlayerLeaderboardInfo {
  UniqueId userId;
  UniqueId publicId;  // Empty for the row that stands for the podium.
  std::optional<std::string> position, name, score;
  engine::Asset<engine::Sprite> flag, rank;
  bool isPlayer = false;
  int levelInClan = 0;  // 1 to 5 for the owner; 0 outside a clan's list.
  bool canEdit = false, isOffsetItem = false, showTournamentMessage = false;
  std::string leagueScore;
  UniqueId leagueId;
  std::string subLeague;
  bool isPrime = false;
  std::optional<HandlerResponses::VipInfo> vipinfor;
};
