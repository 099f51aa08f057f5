// What lists and cards show beside a player's name.
#pragma once

#include "metagame/records/record.h"

namespace HandlerResponses {

struct VipInfo {
  bool isVip = false;
  int vipLevel = 0;
  FIELDS(isVip, vipLevel)
};

struct ChampionshipMedal {
  UniqueId medalId;
  int tier = 0;
  FIELDS(medalId, tier)
};

struct ExtraTag {
  bool isVipHide = false;
  FIELDS(isVipHide)
};

}  // namespace HandlerResponses
