#include "match/results/window/level_reward.h"

#include "app/managers.h"
#include "data/progress/player_level_data.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"

namespace {

struct OwedLevelReward {
  std::weak_ptr<User::LocalProfile> profile;
  Def<PlayerLevelData> level;
};

}  // namespace

class LevelRewardCollector final : public Component {
  void OnCreated() override { PayOwedLevelReward(); }
};

LIVES_WITH_GARAGE(LevelRewardCollector);

void OweLevelReward() {
  const auto& profile = User::LocalProfile::Current();
  Service<OwedLevelReward>() = {profile, profile->PlayerLevel()};
}

void PayOwedLevelReward() {
  const OwedLevelReward owed = std::exchange(Service<OwedLevelReward>(), {});
  const auto profile = owed.profile.lock();
  if (profile && profile == User::LocalProfile::Current())
    profile->ApplyEmailAnnex(owed.level->Reward(), {}, true, false, {});
}
