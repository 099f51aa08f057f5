/*
 * Keeps the reward of a reached level as a debt until it is paid. OweLevelReward notes it twice:
 * in memory, with the profile and level, and as a settings key that outlives the process.
 * PayOwedLevelReward clears both and books the reward. LevelRewardCollector calls it on creation,
 * and may queue the rank-up popup if only the key was left.
 */
#include "match/results/window/level_reward.h"

#include "app/managers.h"
#include "app/menu_flags.h"
#include "app/services.h"
#include "app/session.h"
#include "data/progress/player_level_data.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/ranks/player_rank_up_window.h"
#include "ui/screen_manager.h"

namespace {

struct OwedLevelReward {
  std::weak_ptr<User::LocalProfile> profile;
  Def<PlayerLevelData> level;
};

// Kept until the player has seen the popup, or is home without it.
std::string UnseenLevelKey() { return "LevelToCelebrate_" + App::ShownId(); }

}  // namespace

class LevelRewardCollector final : public Component {
  void OnCreated() override {
    // A key without a level in memory means that the game has restarted since. This must be read
    // before the payment below, which deletes the key.
    const bool hasQuit =
        !Service<OwedLevelReward>().level && Service<Settings>().HasKey(UnseenLevelKey());
    PayOwedLevelReward();
    if (!hasQuit || App::UserProfile().Stats().Battles <= 1) return;
    const auto window = ui::Get<PlayerRankUpWindow>();
    window->Setup(App::TriggerRankUpgradePrompt(), true);
    App::ScreenManager()->EnqueueWindow(window, GameScreen::WindowPriority::High);
  }
};

LIVES_WITH_GARAGE(LevelRewardCollector);

void OweLevelReward() {
  const auto& profile = User::LocalProfile::Current();
  Service<OwedLevelReward>() = {profile, profile->PlayerLevel()};
  Service<Settings>().SetInt(UnseenLevelKey(), 1);
  Service<Settings>().Save();
}

void PayOwedLevelReward() {
  if (Settings& settings = Service<Settings>(); settings.HasKey(UnseenLevelKey())) {
    settings.DeleteKey(UnseenLevelKey());
    settings.Save();
  }
  // Emptying the debt before booking makes a second call pay nothing.
  const OwedLevelReward owed = std::exchange(Service<OwedLevelReward>(), {});
  const auto profile = owed.profile.lock();
  if (profile && profile == User::LocalProfile::Current())
    profile->ApplyEmailAnnex(owed.level->Reward(), {}, true, false, {});
}
