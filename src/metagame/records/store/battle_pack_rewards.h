#pragma once

#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/record.h"
#include "metagame/records/store/orders.h"
#include "metagame/records/user/user_profile.h"

namespace HandlerResponses {

// `battlePack` is the new pack.
struct BattlePackRewards {
  UserProfile user;
  BattlePack battlePack;
  ChestRewards chestRewards;
  FIELDS(user, battlePack, chestRewards)
};

}  // namespace HandlerResponses
