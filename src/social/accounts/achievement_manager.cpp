/*
 * Reports an achievement for each rank up to the player's own, whenever a profile is followed or
 * its rank changes.
 */
#include "social/accounts/achievement_manager.h"

#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "data/catalogue.h"
#include "data/progress/rank_data.h"
#include "profile/local_profile.h"
#include "social/accounts/link_account.h"

LIVES_WITH_APPLICATION(Social::AchievementManager);

namespace Social {

void AchievementManager::OnStart() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.RankChanged.Bind(this, [] { Evaluate(); });
    Evaluate();
  });
}

void AchievementManager::Evaluate() {
  const Def<RankData> reached = App::UserProfile().Rank();
  // Without a rank there is nothing to compare with.
  if (!reached) return;
  const auto& achievements = AchievementData::Shared<AchievementData>()._rankAchievements;
  for (const Def<RankData>& rank : Catalogue::Current().ranks) {
    // Lower ranks are reported again each time, so a jump from the third rank to the sixth also
    // covers the fourth and fifth.
    if (*rank > *reached) continue;
    for (const auto& achievement : achievements) {
      if (achievement._unlockedRank == rank->AssetName())
        App::Get<GooglePlayLinkAccount>().ReportAchievementProgress(achievement._IdGooglePlay, 100);
    }
  }
}

}  // namespace Social
