// The new missions: the lists that the server sends, the reports of what the player does, and the
// claim. mission_rules.h tells which missions an event counts for.
#include "app/menus/claim.h"
#include "app/menus/good_answer.h"
#include "app/scenes.h"
#include "app/shared/small_reports.h"
#include "commerce/offers/date_time_recorder.h"
#include "core/analytics/events/commerce/milestones.h"
#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/missions.h"
#include "data/rewards/annexes.h"
#include "data/tanks/tank_item.h"
#include "events/missions/mission_rewards.h"
#include "events/missions/mission_rules.h"
#include "events/missions/missions_state.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

using HandlerResponses::ClaimMissions;
using HandlerResponses::ClaimNewMissionsData;
using HandlerResponses::NewMissionsResultData;
using HandlerResponses::NewMissionState;
using HandlerResponses::UpdateMissions;

namespace {

// `ClaimNewMission` starts the claim under this id and `IsClaimNewMission` looks it up, so both
// must use the same one.
const std::string kNewMissionClaim = "new missions";

// The value that is sent with `NEWCOMPLETE` to tell which category has been finished.
constexpr int kNormal = 0, kSenior = 1;

}  // namespace

std::vector<NewMissionState> MissionsManager::AllNewMission() const {
  // Holds copies. A change to a held mission has to be made in the lists themselves, as
  // `UpdateNewMissions` does.
  std::vector<NewMissionState> all;
  if (!DailyMissionEnabled()) return all;
  for (const auto& list : {normalMissions, seniorMissions})
    if (list) all.insert(all.end(), list->missions.begin(), list->missions.end());
  return all;
}

void MissionsManager::SetNewMission(const std::vector<NewMissionsResultData>& missions) {
  // New lists may need their completion missions reported again, even at a progress that was
  // reported before.
  _state->reportedCompletions.clear();
  normalMissions = seniorMissions = nullptr;  // A list that is not sent any more has ended.
  for (const NewMissionsResultData& list : missions) {
    if (list.category != "normal" && list.category != "senior") continue;
    const bool isSenior = list.category == "senior";
    (isSenior ? seniorMissions : normalMissions) = std::make_shared<NewMissionsResultData>(list);
    // The list is stored before these calls, because the check for completion reads the members
    // and not `list`.
    ReportNewMissions(list, isSenior);
    isSenior ? SeniorAllFinish(true) : NormalAllFinish(true);
  }
  // Must follow the replacement of the lists, since it compares their progress with the progress
  // noted when a report failed.
  SendLostProgress();
  // The steps are taken out before the loop. If the new lists hold no missions,
  // `UpDateNewMissionProgress` may store a step again, and that must not change the vector being
  // walked.
  for (const auto& [type, value] : std::exchange(_state->earlySteps, {}))
    UpDateNewMissionProgress(type, value);
  ReportStanding();
  MissionsUpdated.Raise();
}

void MissionsManager::ReportStanding() {
  // Without this test, `UpDateNewMissionProgress` could store the standing as early steps,
  // although `SetNewMission` reports it anyway when lists arrive.
  if (AllNewMission().empty()) return;
  const User::LocalProfile& player = App::UserProfile();
  UpDateNewMissionProgress(NewMissionType::NEWHASTANK,
                           static_cast<int>(player.Inventory().Items<TankItem>().size()));
  if (player.HasClan()) UpDateNewMissionProgress(NewMissionType::NEWADDCLAN, 0);
}

void MissionsManager::ReportNewMissions(const NewMissionsResultData& list, bool isSenior) {
  const std::string date = list.lastUpdate.ToString();
  const bool isNew =
      isSenior ? App::AnalySeniorNewMissions(date) : App::AnalyNormalNewMissions(date);
  for (const NewMissionState& mission : list.missions) {
    const std::string id = mission.missionId.ToString();
    if (isNew && !mission.rewardCollected) Analytics::SendMissionRefreshThinkingLogEvent(id);
    if (!MissionRules::IsReady(mission)) continue;
    Analytics::SendMissionCompletedThinkingLogEvent(id);
    const std::string key = "FinishMissionAnalytics" + id;
    // The key contains the mission's id, so that one senior mission reported today does not hold
    // back another.
    if (!isSenior || !DateTimeRecorder::CanShowEveryday(key)) continue;
    Analytics::FinishAdvancedMissionKochava();
    DateTimeRecorder::SaveEveryday(key);
  }
}

void MissionsManager::UpDateNewMissionProgress(NewMissionType type, int value) {
  const std::vector<NewMissionState> all = AllNewMission();
  // Empty lists alone do not make a step early: once the feed has data, the server has answered
  // and there is nothing to wait for.
  const bool isEarly = all.empty() && DailyMissionEnabled() && !_state->missions.HasData();
  if (isEarly && App::State() == App::AppState::Menus) _state->earlySteps.push_back({type, value});
  std::vector<UpdateMissions> updates;
  for (const NewMissionState& mission : all) {
    // One event can advance several missions. Those that it does not count for give no value, and
    // the rest go out in a single request.
    if (const auto progress = MissionRules::ProgressFor(mission, type, value))
      updates.push_back({mission.category, mission.missionId, *progress});
  }
  if (updates.empty()) return;
  // The held missions are not changed here. Their progress moves when the server's lists or a
  // claim's answer bring new figures.
  const auto request = App::GetMetagameHandlerClient().UpdateNewMission(updates);
  request->OnFinished(this, [this, updates](const Framework::Task<bool>& ended) {
    if (App::IsGoodAnswer(ended, {})) return;
    for (const UpdateMissions& report : updates) {
      // Notes the progress held when the request fails, as the base from which `SendLostProgress`
      // measures. A mission that is no longer held is dropped.
      if (const NewMissionState* mission = FindNewMission(report.missionId))
        _state->lostProgress.push_back({report, mission->progress});
    }
  });
}

// The pointer leads into the held list and is valid only until that list is replaced, so it must
// not be kept across a request.
const NewMissionState* MissionsManager::FindNewMission(UniqueId id) const {
  for (const auto& list : {normalMissions, seniorMissions}) {
    if (!list) continue;
    const auto found = std::ranges::find(list->missions, id, &NewMissionState::missionId);
    if (found != list->missions.end()) return &*found;
  }
  return nullptr;
}

// Repeats reports without an answer, unless the new lists show that the server has counted them.
void MissionsManager::SendLostProgress() {
  std::vector<UpdateMissions> missing;
  OrderedMap<UniqueId, int> arrived;
  for (const auto& [report, known] : std::exchange(_state->lostProgress, {})) {
    const NewMissionState* mission = FindNewMission(report.missionId);
    // A mission that has ended or is finished needs no repeat.
    if (!mission || MissionRules::IsFinished(*mission)) continue;
    int& counted = arrived[report.missionId];
    // A report of 0 still has to show as one step, or it would pass for counted when nothing has
    // moved.
    const int step = std::max(report.progress, 1);
    // Growth is used up report by report. Suppose reports of 2 and 3 were lost at progress 4 and
    // the new list says 6. The growth of 2 covers the first report, but 2 is less than 2 + 3, so
    // the second is sent again.
    if (mission->progress - known >= counted + step)
      counted += step;
    else
      missing.push_back(report);
  }
  if (!missing.empty()) App::GetMetagameHandlerClient().UpdateNewMission(missing);
}

void MissionsManager::UpdateNewMissions(const std::vector<NewMissionState>& missions) {
  for (const NewMissionState& update : missions) {
    const auto list = update.category == "normal"   ? normalMissions
                      : update.category == "senior" ? seniorMissions
                                                    : nullptr;
    if (!list) continue;
    const auto held =
        std::ranges::find(list->missions, update.missionId, &NewMissionState::missionId);
    // Updates change missions that are already held; an unknown one is not added.
    if (held == list->missions.end()) continue;
    // The held `trigger` survives the overwrite, and the one in the update is discarded.
    const int trigger = held->trigger;
    *held = update;
    held->trigger = trigger;
  }
}

bool MissionsManager::MissionIsFinish(const NewMissionState& mission) const {
  return MissionRules::IsFinished(mission);
}

bool MissionsManager::HasNewMissionToCollect() const {
  const std::vector<NewMissionState> all = AllNewMission();
  // Without new missions the answer is false, even if the weekly clan mission could be claimed.
  if (all.empty()) return false;
  const ClanMissionUIData* weekly = ClanMission();
  return std::ranges::any_of(all, MissionRules::IsReady) ||
         (weekly && weekly->mission && weekly->mission->CanClaim);
}

bool MissionsManager::NormalAllFinish(bool isRefresh) {
  return AllFinish(normalMissions, isRefresh, kNormal);
}
bool MissionsManager::SeniorAllFinish(bool isRefresh) {
  return AllFinish(seniorMissions, isRefresh, kSenior);
}

// A completion mission that the server does not advance is reported once, and not after each
// answer.
bool MissionsManager::AllFinish(const NewMissionList& list, bool report, int category) {
  if (!list) return false;
  // Completion missions are left out, because they advance only after the others are finished.
  // Waiting for them too would keep the report that advances them from being sent.
  const bool finished = std::ranges::all_of(list->missions, [](const NewMissionState& mission) {
    return MissionRules::IsCompletion(mission) || MissionRules::IsFinished(mission);
  });
  if (!finished || !report) return finished;
  bool isNews = false;
  for (const NewMissionState& mission : list->missions) {
    if (!MissionRules::IsCompletion(mission) || MissionRules::IsFinished(mission)) continue;
    const int* reported = _state->reportedCompletions.Find(mission.missionId);
    // The first sight of a completion mission is news, and so is a higher progress. At progress 0
    // it is reported once; a second answer with 0 stays silent, and one with 1 leads to a new
    // report.
    isNews = isNews || !reported || *reported < mission.progress;
    // Noted for each open completion mission, also when an earlier one was already news, as the
    // single report below stands for all of them.
    _state->reportedCompletions[mission.missionId] = mission.progress;
  }
  if (isNews) UpDateNewMissionProgress(NewMissionType::NEWCOMPLETE, category);
  return true;
}

bool MissionsManager::IsClaimNewMission() const { return App::IsClaiming(kNewMissionClaim); }

const LocalAnnex& MissionsManager::ClaimedRewards() const { return _state->claimedRewards; }

void MissionsManager::ClaimNewMission(const std::vector<ClaimMissions>& newMissions,
                                      bool isAllFinsh) {
  using Answer = std::shared_ptr<ClaimNewMissionsData>;
  // The claimed missions are captured by value, since the callbacks can run after the caller's
  // vector is gone. A failed claim also triggers `NewMissionsUpdated`, so that listeners can
  // redraw.
  App::Claim<Answer>(
      this,
      {.id = kNewMissionClaim,
       .request =
           [newMissions] { return App::GetMetagameHandlerClient().ClaimNewMission(newMissions); },
       .pay = [this, newMissions, isAllFinsh](
                  const Answer& answer) { OnNewMissionsClaimed(newMissions, *answer, isAllFinsh); },
       .failed = [this] { NeedUpdateNewMissionEvent = true; }});
}

// Books the rewards of the missions that the player has claimed, if the answer confirms that they
// were collected.
void MissionsManager::OnNewMissionsClaimed(const std::vector<ClaimMissions>& claimed,
                                           const ClaimNewMissionsData& answer, bool isAllFinsh) {
  // Emptied first, so that `ClaimedRewards` tells of this claim alone and does not add up over
  // several.
  LocalAnnex& rewards = _state->claimedRewards = {};
  for (const NewMissionState& mission : answer.missions) {
    // The answer may also list missions that were not part of this claim or are not collected, and
    // those must not be paid.
    if (mission.rewardCollected &&
        std::ranges::count(claimed, mission.missionId, &ClaimMissions::missionId) > 0)
      Utils::EmailAnnexMerge(rewards, MissionRewards::OfNewMission(mission.missionId));
  }
  User::LocalProfile& player = App::UserProfile();
  player.ApplyEmailAnnex(rewards, {}, false, false, {});
  for (const auto& chest : answer.chests) player.Reward(chest);
  if (rewards.tankShredCurrency > 0)
    Analytics::SendTankTokenChangeThinkingLogEvent("AddForMissions", rewards.tankShredCurrency);

  // The held missions are updated and the rewards booked before the event, so its handlers already
  // see the new state.
  UpdateNewMissions(answer.missions);
  NeedUpdateNewMissionEvent = true;
  _state->needToAskForMissions = true;  // Claims count for the daily steps.
  NewMissionsClaimed.Raise(answer.chests, isAllFinsh);
}
