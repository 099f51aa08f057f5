#include "app/menu_flags.h"

#include "app/per_world.h"
#include "app/session.h"
#include "profile/local_profile.h"

namespace App {
namespace {

bool& RankUpgradePrompt() { return PerWorld<RankUpgradePrompt>(); }

}  // namespace

bool& ShowPiggybankAnim() { return PerWorld<ShowPiggybankAnim>(); }
bool& ShowAddGoldAnim() { return PerWorld<ShowAddGoldAnim>(); }
bool& PointModeActive() { return PerWorld<PointModeActive>(); }
bool& IsVipconClick() { return PerWorld<IsVipconClick>(); }
int& LastScore() { return PerWorld<LastScore>(); }

bool TriggerRankUpgradePrompt() { return RankUpgradePrompt(); }

void SetTriggerRankUpgradePrompt(bool trigger) {
  if (UserProfile().Stats().Battles > 1) RankUpgradePrompt() = trigger;
}

}  // namespace App
