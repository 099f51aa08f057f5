#pragma once

#include "metagame/records/record.h"

namespace HandlerResponses {

// The player's battles in one mode of the points war.
struct IntegralWarData {
  int battleNum = 0;        // How many are left.
  int buyNum = 0;           // How often the player has bought more.
  DateTime freeUpdateTime;  // When the free battles were last renewed.
  FIELDS(battleNum, buyNum, freeUpdateTime)
};

struct IntegralWarServerData {
  std::optional<IntegralWarData> integralWar;
  FIELDS(integralWar)
};

}  // namespace HandlerResponses
