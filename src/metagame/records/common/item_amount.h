// The two shapes in which the server counts goods.
#pragma once

#include "metagame/records/record.h"

namespace HandlerResponses {

struct ItemAmount {
  UniqueId id;
  int amount = 0;
  FIELDS(id, amount)
};

struct ItemDuration {
  UniqueId id;
  int durationHours = 0;
  FIELDS(id, durationHours)
};

using Ammo = ItemAmount;

namespace Email {

using EmailPowerUpAndAmmo = ItemAmount;

}  // namespace Email

}  // namespace HandlerResponses
