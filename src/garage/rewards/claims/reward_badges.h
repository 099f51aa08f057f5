#pragma once

#include <vector>

#include "data/fwd.h"
#include "engine/world/ref.h"
#include "metagame/records/common/chest_rewards.h"

class DailyMissionReward;

namespace App {

// Like `ShowCollected`, but every part of the reward pops up as a badge, things too. Then the
// chests open.
void ShowOneByOne(const LocalAnnex& annex, std::vector<HandlerResponses::ChestRewards> chestRewards,
                  const Ref<DailyMissionReward>& place);

}  // namespace App
