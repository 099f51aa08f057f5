// The main mission, one at a time. The server counts it and hands out the next one.
#include "app/catalogue.h"
#include "events/missions/missions_state.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"

const HandlerResponses::MainMissionState* MissionsManager::MainMission() const {
  return _state->mainMission ? &*_state->mainMission : nullptr;
}

const Def<MainMissionData>& MissionsManager::MainMissionDefinition() const {
  return _state->mainMissionData;
}

void MissionsManager::SetMainMission(
    const std::optional<HandlerResponses::MainMissionState>& mission) {
  _state->mainMission = mission;
  _state->mainMissionData = mission ? App::MainMissions().Get(mission->missionId) : nullptr;
  MainMissionsUpdated.Raise();
  CheckMainMissionStatus();
}

void MissionsManager::OnServerSyncDoneUpdateMainMission() {
  if (DailyMissionEnabled()) App::GetMetagameHandlerClient().GetMainMissionTask();
}

// The next mission follows this call, so the definition is still the claimed one's.
void MissionsManager::SetMainChestRewards(const Chests& rewards) {
  const Def<MainMissionData>& claimed = _state->mainMissionData;
  if (claimed && claimed->MissionType() != MainMissionType::ALL)
    App::UserProfile().ApplyEmailAnnex(claimed->Reward(), rewards, false, false,
                                       "ClainMainMissionReward");
  ClaimMainMissionRewards.Raise(rewards);
}
