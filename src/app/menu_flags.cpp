/*
 * Holds the small values through which windows talk to each other, and the prompt for a new rank.
 * Most accessors hand out a reference that callers both read and write. The rank prompt differs:
 * it is a key in the settings, and works together with the score in LastScore, from which the
 * celebration starts.
 */
#include "app/menu_flags.h"

#include "app/per_world.h"
#include "app/session.h"
#include "data/customs/customs_showcase.h"
#include "data/tanks/ui_attributes.h"
#include "engine/storage/settings.h"
#include "metagame/records/events/military_merit.h"
#include "profile/local_profile.h"

namespace App {
namespace {

// The id is part of the key, so players who share a device do not see each other's prompt.
std::string RankPromptKey() { return "RankToCelebrate_" + ShownId(); }

}  // namespace

// Each accessor passes itself as the template argument. That tells its value from the others of
// the same type, so a copied line must name its own function in both places.
bool& ShowPiggybankAnim() { return PerWorld<ShowPiggybankAnim>(); }
bool& ShowAddGoldAnim() { return PerWorld<ShowAddGoldAnim>(); }
bool& PointModeActive() { return PerWorld<PointModeActive>(); }
bool& IsVipconClick() { return PerWorld<IsVipconClick>(); }
int& LastScore() { return PerWorld<LastScore>(); }
bool& Shield() { return PerWorld<Shield>(); }
bool& AchievementsButtonShow() { return PerWorld<AchievementsButtonShow>(); }
bool& isClainVipPoint() { return PerWorld<isClainVipPoint>(); }
bool& reachVIPOfferPopup() { return PerWorld<reachVIPOfferPopup>(); }
bool& isUnlockTechButton() { return PerWorld<isUnlockTechButton, true>(); }
int& TowerRefreshBombTimes() { return PerWorld<TowerRefreshBombTimes>(); }
std::shared_ptr<TankItem>& SelectedTank() { return PerWorld<SelectedTank>(); }
bool& IsAddAttribute() { return PerWorld<IsAddAttribute>(); }
int& AddAttributeStr() { return PerWorld<AddAttributeStr>(); }
UIAttrType& AttrType() { return PerWorld<AttrType, UIAttrType::no>(); }
bool& WantsNextBattle() { return PerWorld<WantsNextBattle>(); }
bool& LimitTankIndex() { return PerWorld<LimitTankIndex>(); }
bool& OpenJoinMatchWindow() { return PerWorld<OpenJoinMatchWindow, true>(); }
bool& IsLoading() { return PerWorld<IsLoading>(); }
bool& OpenTankRotationTip() { return PerWorld<OpenTankRotationTip>(); }
std::vector<UniqueId>& ActivityPatternsList() { return PerWorld<ActivityPatternsList>(); }
std::vector<UniqueId>& ActivityDecalsList() { return PerWorld<ActivityDecalsList>(); }
std::vector<ActivityCustoms>& ActityCustomsSaveDate() { return PerWorld<ActityCustomsSaveDate>(); }
std::vector<UniqueId>& ActivityPatternsListForConjoinedTank() {
  return PerWorld<ActivityPatternsListForConjoinedTank>();
}
std::vector<UniqueId>& ActivityDecalsListForConjoinedTank() {
  return PerWorld<ActivityDecalsListForConjoinedTank>();
}
std::vector<ActivityCustoms>& ActityCustomsSaveDateForConjoinedTank() {
  return PerWorld<ActityCustomsSaveDateForConjoinedTank>();
}
OrderedMap<UniqueId, Def<NewMissionData>>& NewMissionsTemp() { return PerWorld<NewMissionsTemp>(); }
std::vector<Def<PackItemData>>& pointPackItemDatas() { return PerWorld<pointPackItemDatas>(); }
bool& isShowDebugLog() { return PerWorld<isShowDebugLog>(); }

HandlerResponses::MilitaryMerit& MilitaryMerit() {
  HandlerResponses::MilitaryMerit& pass = PerWorld<MilitaryMerit>();
  // The date is filled in once and then kept, so it does not slide: first asked for on 1 March it
  // becomes 11 March, and on 3 March it is still 11 March.
  if (pass.endDate == DateTime()) pass.endDate = Time::Device().Utc().AddDays(10);
  return pass;
}

// The flag is stored in the settings, since the player may quit before he is back in the garage.
bool TriggerRankUpgradePrompt() { return Service<Settings>().HasKey(RankPromptKey()); }

void NoteScoreBeforeRank(int score) {
  // Zero stands for no score yet. With 100 stored and the prompt set, a call with 250 keeps 100;
  // without the prompt, 250 replaces it. So call this before setting the prompt for the same rank,
  // or an older score stays.
  if (LastScore() == 0 || !TriggerRankUpgradePrompt()) LastScore() = score;
}

void SetTriggerRankUpgradePrompt(bool trigger) {
  // With one battle or none, clearing is ignored as well as setting. An unchanged state returns
  // early, which spares a write of the settings.
  if (UserProfile().Stats().Battles <= 1 || trigger == TriggerRankUpgradePrompt()) return;
  Settings& settings = Service<Settings>();
  // Only the presence of the key counts; the 1 is not read here.
  trigger ? settings.SetInt(RankPromptKey(), 1) : settings.DeleteKey(RankPromptKey());
  settings.Save();
}

}  // namespace App
