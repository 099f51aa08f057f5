#pragma once

#include "core/types/clan_badge_info.h"

// What a clan's founder chooses, and its leaders may change.
struct ClanArguments {
  UniqueId clanId;  // Not read for a new clan.
  std::string name, description;
  int clanType = 0;
  UniqueId minimumRank;
  ClanBadgeInfo badgeInfo;
};
