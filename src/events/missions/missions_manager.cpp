// The manager's life: when it asks the server, and when it tells that something has changed.
#include "app/clock.h"
#include "app/menu_flags.h"
#include "app/menus/follow_profile.h"
#include "app/requests/missions.h"
#include "app/scenes.h"
#include "core/analytics/module.h"
#include "events/missions/missions_state.h"
#include "profile/local_profile.h"

LIVES_WITH_APPLICATION(MissionsManager);

MissionsManager::MissionsManager() : _state(std::make_unique<State>()) {}
MissionsManager::~MissionsManager() = default;

TaskPtr<MissionsManager::State::MissionsPtr> MissionsManager::State::Request() {
  return App::AskForNewMission();
}

// `OnMissionsFetched` dereferences `dailyMissions` and stores the unwrapped set without testing
// either, so an answer without a usable daily set has to be turned down here.
bool MissionsManager::State::IsWhole(const MissionsPtr& answer) {
  return answer->dailyMissions && MissionsSet::IsValid(*answer->dailyMissions);
}

// The missions must also be fetched again when the next phase of the weekly mission begins.
DateTime MissionsManager::State::EndOf(const MissionsPtr& answer) {
  const HandlerResponses::DailyMissions& daily = *answer->dailyMissions;
  // The earliest end wins. If the daily set ends at midnight and one list was last updated
  // yesterday at 15:00, the whole answer ends today at 15:00.
  DateTime end = MissionsSet(daily.lastUpdate, daily.utcOffset).Expiry();
  for (const auto& list : answer->newMissions) {
    if (list.lastUpdate.IsSet()) end = std::min(end, list.lastUpdate.AddDays(1));
  }
  if (!answer->clanMission) return end;
  // `TimeRemaining` is a span, so it is added to the server's present time before it can be
  // compared with the other ends.
  const auto weekly = App::MissionsManager().UnwrapClanMission(*answer->clanMission);
  return weekly ? std::min(end, App::ServerTime() + weekly->TimeRemaining()) : end;
}

void MissionsManager::OnCreated() {
  _state->missions.Changed.Bind(this, &MissionsManager::OnMissionsFetched);
  App::MenusLoaded().Bind(this, [this] { _state->needToAskForMissions = true; });
  App::ServerSyncDone().Bind(this, &MissionsManager::OnServerSyncDone);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ClanUpdated.Bind(this, [this] { _state->needToAskForMissions = true; });
    // Unlocking a tank asks for the main mission at once. It leaves the flag alone, so the daily
    // and new missions are not fetched again.
    profile.TankUnlocked.Bind(
        this, [this](const Def<TankData>&) { OnServerSyncDoneUpdateMainMission(); });
  });
  ClanMissionsUpdated.Bind(this, &MissionsManager::SendClan9PalaceMissionProccess);
  ClanMissionsClaimRankReward.Bind(this, &MissionsManager::ClanMissionsRankReward);
}

bool MissionsManager::HasMissions() const { return _state->missions.HasData(); }
void MissionsManager::OnServerSyncDone() { _state->needToAskForMissions = true; }
void MissionsManager::UpgateDoneMission() { OnServerSyncDone(); }

// All calls within one frame share one request.
void MissionsManager::OnFrame() {
  if (!DailyMissionEnabled()) return;
  WatchWeeklyMission();
  // Without a connection the flag stays set, and the request goes out in the first frame that has
  // one.
  if (_state->needToAskForMissions && App::IsMetagameConnected()) {
    // Cleared before the refresh, so that a wish for new missions that comes up during it is kept
    // for the next frame.
    _state->needToAskForMissions = false;
    _state->missions.Refresh();
    OnServerSyncDoneUpdateMainMission();
  }
  if (MightInvokeUpdatedEvent()) RaiseNewMissionsUpdated();
}

void MissionsManager::RaiseNewMissionsUpdated() {
  // Both flags are cleared before the event is raised. A handler that sets one again gets another
  // event in the next frame, and a handler that throws is not called again in every frame.
  NeedUpdateNewMissionEvent = _state->mightInvokeClanMissionUpdatedEvent = false;
  try {
    NewMissionsUpdated.Raise();
  } catch (...) {
    const std::string text =
        "[MissionsManager][NewMissionsUpdated] error: " + Fault::Current().ToString();
    Log::Error("{}", text);
    Guarded("Reporting an error of the missions", [&] { Analytics::LogEvent(text); });
  }
}

void MissionsManager::OnMissionsFetched() {
  const HandlerResponses::NewMissionsData& answer = *_state->missions.Data();
  StoreDailyMissions(MissionsSet::Unwrap(*answer.dailyMissions));
  // An answer without a clan mission leaves the held weekly mission as it is.
  if (answer.clanMission) SetWeeklyMission(UnwrapClanMission(*answer.clanMission));
  // The event is left to `OnFrame`, which raises it once however many changes have set the flag.
  NeedUpdateNewMissionEvent = true;
}

bool MissionsManager::IsAvailable() { return App::MissionsManager().DailyMissionEnabled(); }

bool MissionsManager::UserHasClan() const {
  return App::IsValid() && !App::UserProfile().ClanId().IsEmpty();
}

bool MissionsManager::MightInvokeUpdatedEvent() const {
  return NeedUpdateNewMissionEvent || _state->mightInvokeClanMissionUpdatedEvent;
}

bool MissionsManager::HasNewMissionData() const {
  return HasNewDailyMissionData || HasNewClanMissionData;
}

void MissionsManager::SetHasNewMissionData(bool isNew) {
  HasNewDailyMissionData = HasNewClanMissionData = isNew;
}

bool MissionsManager::CollectedEveryMission() const {
  return CollectedDailyMissions() && CollectedClanMission();
}
