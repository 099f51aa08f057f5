#pragma once

#include <string>
#include <vector>

#include "app/managers.h"
#include "core/app/module_data.h"

namespace Social {

// The achievements of the game's network, one for each of these ranks.
struct AchievementData : ZRV::Modules::ModuleData {
  struct RankAchievement {
    std::string _unlockedRank, _IdGameCenter, _IdGooglePlay;
    FIELDS(_unlockedRank, _IdGameCenter, _IdGooglePlay)
  };

  std::vector<RankAchievement> _rankAchievements;
  FIELDS(_rankAchievements)
};

// Reports the ranks that the player has reached, at each connect and at each promotion.
class AchievementManager final : public Component {
  void OnStart() override;
  static void Evaluate();
};

}  // namespace Social
