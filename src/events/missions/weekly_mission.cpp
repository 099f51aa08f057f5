// The clan's weekly mission, and what its members have done for it.
#include "app/catalogue.h"
#include "app/menus/claim.h"
#include "app/requests/missions.h"
#include "core/analytics/events/clans.h"
#include "data/clans/player_clan_data.h"
#include "events/missions/missions_state.h"
#include "garage/rewards/claims/reward_display.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/amounts.h"
#include "profile/local_profile.h"

using HandlerResponses::ClanContribution;
using HandlerResponses::ClanMissions;

namespace {

// Counts the first request too, so at most two repeats follow it.
constexpr int kWeeklyClaimAttempts = 3;
// In seconds, and multiplied by the number of the attempt: 2 after the first request and 4 after
// the second. After the third there is no further pause and the claim ends.
constexpr float kFirstWeeklyPause = 2;
constexpr std::string_view kWeeklyClaim = "weekly clan mission";

}  // namespace

// Null without a clan. Callers must test the pointer, and then its mission as well, before they
// use either.
const ClanMissionUIData* MissionsManager::ClanMission() const {
  return UserHasClan() ? _state->weekly.NextUITransitionData() : nullptr;
}

// Joins the server's record with the catalogue's definition of the same mission. Null means that
// there is no clan, that the record holds no mission or that the catalogue does not know its id.
// SetWeeklyMission tests for such a null.
std::shared_ptr<ClanMissionItem> MissionsManager::UnwrapClanMission(
    const ClanMissions& record) const {
  if (!UserHasClan() || !record.mission) return nullptr;
  const auto data = App::ClanMissions().Get(record.mission->missionId);
  if (!data) return nullptr;
  const auto item = data->CreateItem(record);
  item->ServerTimeOffset = record.serverTimeOffset;
  return item;
}

bool MissionsManager::IsValidClanMissionWrapper(const ClanMissions* record) const {
  return !UserHasClan() || (record && record->mission);
}

void MissionsManager::SetWeeklyMission(const std::shared_ptr<ClanMissionItem>& mission) {
  // The gems of the last week have just been sent by mail, which tells the player of them.
  const auto& last = _state->weekly.CurrentItem();
  // The mails are asked for just when the old reward could be claimed, was not collected and
  // belongs to an earlier assignment. This must be tested before SetCurrentMission puts the new
  // mission in place of the old one. After a claim, ClaimClanMission has already marked the reward
  // as collected, so no request follows.
  if (last && last->CanClaim && !last->RewardCollected && mission &&
      mission->LastAssignmentDate > last->LastAssignmentDate)
    App::GetMetagameHandlerClient().GetUserEmails()->OnFinished(this, [](auto&) {});
  _state->weekly.SetCurrentMission(mission, HasNewClanMissionData,
                                   _state->mightInvokeClanMissionUpdatedEvent,
                                   HasNewDailyMissionData);
  // Starts from the new mission's own phase, so that WatchWeeklyMission does not take the change
  // of mission for the end of a phase.
  _state->wasContributionTime = mission && mission->IsContributionTime();
}

// Notes when a phase of the mission ends, because this changes how the next mission is displayed.
// The feed fetches that mission.
void MissionsManager::WatchWeeklyMission() {
  const auto& mission = _state->weekly.CurrentItem();
  if (!mission) return;
  const bool contributes = mission->IsContributionTime();
  // The exchange stands on the left of the || and so runs each time this line is reached, which
  // keeps the stored phase current even if the time has run out as well. A change of phase is
  // noticed once, while a negative remaining time sets the flag again at each call.
  if (std::exchange(_state->wasContributionTime, contributes) != contributes ||
      mission->TimeRemaining() < TimeSpan::Zero())
    _state->weekly.GrindOrClaimEnd = true;
}

TimeSpan MissionsManager::ClanMissionTimeRemaining() const {
  const auto& mission = _state->weekly.CurrentItem();
  // A mission that is five seconds overdue gives zero, as does having no mission.
  return mission ? std::max(mission->TimeRemaining(), TimeSpan::Zero()) : TimeSpan::Zero();
}

bool MissionsManager::IsClanMissionContributionTime() const {
  const auto& mission = _state->weekly.CurrentItem();
  return mission && mission->IsContributionTime();
}

bool MissionsManager::CollectedClanMission() const {
  const ClanMissionUIData* shown = ClanMission();
  // True also when there is no mission to show, so the result means that nothing is left to
  // collect, not that a reward was paid.
  return !shown || !shown->mission || shown->mission->Collected();
}

void MissionsManager::CollectClanMissionReward(Ref<DailyMissionReward> place) {
  // The count starts at 1, because both the limit and the length of the pauses are worked out from
  // it.
  ClaimWeeklyMission(place, 1);
}

// If the server refuses, the claim ends. If the answer is unclear, the request is repeated.
void MissionsManager::ClaimWeeklyMission(const Ref<DailyMissionReward>& place, int attempt) {
  using Answer = std::shared_ptr<ClanMissions>;
  // Drops a repeat that still waits from an earlier press, so that two series of attempts do not
  // run side by side.
  CancelInvoke(kWeeklyClaim);
  const auto pay = [this, place, attempt](const Answer& answer) {
    // A copy and not a reference, because SetWeeklyMission installs another mission before the
    // reward is shown. It is not null in the branch that pays, since ClaimClanMission returns
    // false without a current mission.
    const auto mission = _state->weekly.CurrentItem();
    if (IsValidClanMissionWrapper(answer.get()) && ClaimClanMission(*answer)) {
      SetWeeklyMission(UnwrapClanMission(*answer));
      LocalAnnex reward;
      reward.hardCurrency = mission->GetReward();
      App::ShowCollected(reward, {}, place);
    } else if (attempt < kWeeklyClaimAttempts) {
      Invoke(kWeeklyClaim, kFirstWeeklyPause * static_cast<float>(attempt),
             [this, place, attempt] { ClaimWeeklyMission(place, attempt + 1); });
    }
    // Set after a paid answer and an unpaid one alike, and by the failed handler too.
    _state->mightInvokeClanMissionUpdatedEvent = true;
  };
  App::Claim<Answer>(this,
                     {.id = std::string(kWeeklyClaim),
                      .request = [] { return App::CollectClanMissionReward(); },
                      .pay = pay,
                      .failed = [this] { _state->mightInvokeClanMissionUpdatedEvent = true; }});
}

// Books the gems in the local profile, at most once for a mission: RewardCollected, which is set
// here, turns away a second answer. If it returns false, the profile is untouched and
// ClaimWeeklyMission asks again while attempts are left.
bool MissionsManager::ClaimClanMission(const ClanMissions& record) {
  const auto& mission = _state->weekly.CurrentItem();
  if (!mission || mission->RewardCollected || !record.claimed) return false;
  User::LocalProfile& player = App::UserProfile();
  player.SetHardCurrency(User::SaturatingAdd(player.HardCurrency(), mission->GetReward()));
  mission->RewardCollected = true;
  Analytics::ClainClanMission(*mission);
  _state->mightInvokeClanMissionUpdatedEvent = true;
  return true;
}

// The event is raised even if the request fails, because windows wait for it.
void MissionsManager::OnNeedContributions() {
  if (!UserHasClan()) return UpdatedClanContributions.Raise();
  App::GetClanMissionContribution()->OnFinished(this, [this](auto& request) {
    if (const auto answer = request.ResultOr(nullptr))
      SetContributions(*answer);
    else
      UpdatedClanContributions.Raise();
  });
}

void MissionsManager::SetContributions(const ClanContribution& contributions) {
  const auto& clans = App::UserProfile().PlayerClan();
  // The clan may be gone by the time the answer arrives. Then nothing is stored, but the event
  // below is still raised.
  if (clans && clans->Clan) {
    for (PlayerClanMember& member : clans->Clan->members)
      member.missionContribution = contributions.contributions.ValueOr(member.publicId);
    // The owner's contribution is kept in a field of its own beside the list of members, so it is
    // looked up separately.
    clans->Clan->ownerMissionContribution =
        contributions.contributions.ValueOr(clans->Clan->ownerPublicID);
  }
  UpdatedClanContributions.Raise();
}
