/*
 * Finds out, when a profile is loaded, whether the player has risen since the battle he last
 * began, and queues the celebration. `RememberRankBeforeBattle` leaves a snapshot in a shared
 * service; `Celebrate` compares it with the new profile and uses it up. `ForgetRankBeforeBattle`
 * empties it, so that nothing is celebrated twice.
 */
#include "social/ranks/missed_promotion.h"

#include "app/managers.h"
#include "app/menu_flags.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "data/progress/player_level_data.h"
#include "data/progress/rank_data.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/ranks/player_rank_up_window.h"
#include "ui/screen_manager.h"

namespace {

struct RankBeforeBattle {
  // Weak, so the snapshot doesn't keep an old profile alive. It serves to recognise the object and
  // not to read from it.
  std::weak_ptr<User::LocalProfile> profile;
  UniqueId player;
  Def<RankData> rank;
  int level = 0, score = 0;
};

}  // namespace

class MissedPromotion final : public Component {
  void OnCreated() override {
    App::FollowProfile(this, [this](User::LocalProfile& profile) {
      Celebrate(profile);
      // Later promotions are celebrated in the usual way.
      for (Event<>* promoted :
           {&profile.RankChanged, &profile.GradeChanged, &profile.PlayerLevelChanged})
        promoted->Bind(this, ForgetRankBeforeBattle);
    });
  }

  static void Celebrate(const User::LocalProfile& profile) {
    // A copy, because the service is emptied before the values are compared.
    const RankBeforeBattle before = Service<RankBeforeBattle>();
    // The same profile object means that nothing has been loaded since the battle began, so the
    // snapshot is kept for later.
    if (profile.Id().IsEmpty() || before.profile.lock().get() == &profile) return;
    ForgetRankBeforeBattle();
    if (before.player != profile.Id() || profile.Stats().Battles <= 1) return;
    // Ranks are ordered by the score they need. If either is missing, no new rank is reported.
    const bool rank =
        profile.Rank() && before.rank && profile.Rank()->ScoreNeeded() > before.rank->ScoreNeeded();
    const bool level = profile.Level() > before.level;
    if (!rank && !level) return;
    App::NoteScoreBeforeRank(before.score);
    const auto window = ui::Get<PlayerRankUpWindow>();
    window->Setup(rank, level);
    App::ScreenManager()->EnqueueWindow(window, GameScreen::WindowPriority::High);
  }
};

LIVES_WITH_GARAGE(MissedPromotion);

void RememberRankBeforeBattle() {
  const auto& profile = User::LocalProfile::Current();
  if (profile)
    Service<RankBeforeBattle>() = {profile, profile->Id(), profile->Rank(), profile->Level(),
                                   profile->Stats().Score};
}

void ForgetRankBeforeBattle() { Service<RankBeforeBattle>() = {}; }
