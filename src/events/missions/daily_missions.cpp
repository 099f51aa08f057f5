// The set of daily missions that the manager holds, and the claim of one of them.
#include "app/menu_flags.h"
#include "app/menus/claim.h"
#include "app/requests/missions.h"
#include "app/scenes.h"
#include "core/analytics/events/missions.h"
#include "data/gear/ammo_data.h"
#include "events/missions/mission_rewards.h"
#include "events/missions/missions_state.h"
#include "garage/rewards/claims/reward_display.h"
#include "profile/local_profile.h"

namespace {

// Counts the first attempt too, so 3 allows two repeats.
constexpr int kClaimAttempts = 3;
// Multiplied by the number of the attempt that just ended: the pauses are 2 and then 4.
constexpr float kFirstClaimPause = 2;

}  // namespace

bool MissionsManager::DailyMissionEnabled() const {
  return App::IsValid() && App::UserProfile().Stats().Battles >= App::IsOldPlayerToNewMission();
}

// Each call stores the current battle count, so this is true once, when the previous call saw 1
// and this one sees 2. Asking again gives false.
bool MissionsManager::DailyMissionTutorialTime() {
  const int battles = App::UserProfile().Stats().Battles;
  return std::exchange(_state->battles, battles) == 1 && battles == 2;
}

const MissionsSet* MissionsManager::DailyMissions() const { return _state->daily.get(); }

TimeSpan MissionsManager::DailyMissionsTimeRemaining() const {
  return _state->daily ? _state->daily->TimeRemainingToExpire() : TimeSpan::Zero();
}

// Also false for an id that the set doesn't contain, and while no set is held.
bool MissionsManager::CollectedMission(UniqueId id) const {
  const auto item = _state->daily ? _state->daily->Find(id) : nullptr;
  return item && item->RewardCollected;
}

bool MissionsManager::CollectedDailyMissions() const {
  return _state->daily && std::ranges::all_of(_state->daily->Items(), &MissionItem::Collected);
}

// Without a daily set the answer is no before the clan's mission is looked at.
bool MissionsManager::HasMissionToCollect() const {
  if (!_state->daily) return false;
  const ClanMissionUIData* weekly = ClanMission();
  return std::ranges::any_of(_state->daily->Items(), &MissionItem::CanCollect) ||
         (weekly && weekly->mission && weekly->mission->CanClaim);
}

bool MissionsManager::HasMissionNotification() const {
  if (_state->daily && std::ranges::any_of(_state->daily->Items(), &MissionItem::CanCollect))
    return true;
  return MainMission() && MainMission()->rewardCollected;
}

// The first set of a run does not animate.
void MissionsManager::StoreDailyMissions(const std::shared_ptr<MissionsSet>& missions) {
  // An empty answer leaves the held set as it is.
  if (!missions) return;
  // Must be read before the new set is stored below, since it depends on whether one was held
  // until now.
  IsSessionFirstMissions = !_state->daily;
  if (!_state->daily) {
    // Last and current progress become equal, which leaves no difference to animate.
    for (const auto& item : missions->Items()) item->SetLastProgress(item->Progress());
  } else if (missions->TakeOver(*_state->daily)) {
    // The held set stays in place, and HasNewDailyMissionData keeps its value.
    return;
  }
  _state->daily = missions;
  HasNewDailyMissionData = App::State() != App::AppState::Battle;
}

void MissionsManager::CollectDailyMissionReward(UniqueId dmId, Ref<DailyMissionReward> place) {
  ClaimDailyMission(dmId, place, 1);
}

// One attempt at a claim. The request's answer goes to `pay`, which lets ClaimMission check it and
// either pays out or schedules this method again with the next attempt number. The name made from
// the id ties the claim and its delayed repeat together.
void MissionsManager::ClaimDailyMission(UniqueId id, const Ref<DailyMissionReward>& place,
                                        int attempt) {
  using Answer = std::shared_ptr<HandlerResponses::DailyMissions>;
  const std::string name = fmt::format("daily mission {}", id);
  // A repeat may still be waiting from an earlier claim of this mission; starting anew replaces
  // it.
  CancelInvoke(name);
  // Ends a repeat whose mission has been collected in the meantime.
  if (CollectedMission(id)) return;
  const auto pay = [this, id, place, attempt, name](const Answer& answer) {
    Analytics::SendTaskCompletedThinkingLogEvent("", id.ToString(), "");
    // False when the answer doesn't yet show the mission as collected. After attempts 1 and 2
    // another one follows; after attempt 3 the claim ends without a payout.
    if (!ClaimMission(*answer, id)) {
      if (attempt < kClaimAttempts)
        Invoke(name, kFirstClaimPause * static_cast<float>(attempt),
               [this, id, place, attempt] { ClaimDailyMission(id, place, attempt + 1); });
      return;
    }
    _state->needToAskForMissions = true;  // A mission of yesterday is replaced now.
    // Looked up after ClaimMission, which has put the answer's item into the set. Its success also
    // means that the set and the mission exist here.
    const auto mission = _state->daily->Find(id);
    RefreshRewards(*mission);
    for (const auto& chest : answer->chestRewards) App::UserProfile().Reward(chest);
    App::ShowCollected(MissionRewards::Shown(mission->Data()->Rewards()), answer->chestRewards,
                       place);
  };
  // Both outcomes set NeedUpdateNewMissionEvent. The repeats come from `pay` alone, so a failed
  // request schedules none here.
  App::Claim<Answer>(this, {.id = name,
                            .request = [id] { return App::CollectDailyMissionReward(id); },
                            .pay = pay,
                            .reveal = [this](const Answer&) { NeedUpdateNewMissionEvent = true; },
                            .failed = [this] { NeedUpdateNewMissionEvent = true; }});
}

// Replaces the mission that the answer shows as collected.
bool MissionsManager::ClaimMission(const HandlerResponses::DailyMissions& answer, UniqueId id) {
  const auto missions = MissionsSet::Unwrap(answer);
  const auto claimed = missions ? missions->Find(id) : nullptr;
  const auto held = _state->daily ? _state->daily->Find(id) : nullptr;
  // Checked before anything changes. A mission already held as collected gives false, so a second
  // answer for the same claim pays nothing.
  if (!claimed || !held || held->RewardCollected || !claimed->RewardCollected) return false;
  Analytics::ClaimMission(*claimed);
  // Done before the swap, so the item enters the set with no progress left to animate.
  claimed->SetLastProgress(claimed->Progress());
  _state->daily->Replace(claimed);
  return true;
}

// Passes no chests to the annex, because `pay` hands out the chests of the answer itself, one by
// one.
void MissionsManager::RefreshRewards(const MissionItem& data) {
  const LocalAnnex rewards = data.Data()->Rewards();
  App::UserProfile().ApplyEmailAnnex(rewards, {}, false, false, "ClaimMissionReward");
  App::UserProfile().ApplyPassScoreChangeAtMission(rewards.passScore);
}
