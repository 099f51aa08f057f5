// The player's missions: daily, by category, and the main one.
#include "metagame/records/events/missions.h"

#include "app/services.h"
#include "core/server_clock.h"
#include "engine/world/world.h"
#include "events/missions/missions_manager.h"
#include "metagame/records/clans/clan_missions.h"
#include "metagame/session/metagame_handler_client.h"

using HandlerResponses::ClaimMissions;
using HandlerResponses::ClaimNewMissionsData;
using HandlerResponses::DailyMissions;
using HandlerResponses::MainMissionResult;
using HandlerResponses::Missions;
using HandlerResponses::NewMissionsData;
using HandlerResponses::UpdateMissions;
using HandlerResponses::UpdateNewMissionsData;

namespace {

// Works on whichever record has a `serverTimeOffset`, which is how the daily and the clan missions
// share it. The offset is copied as the answer is handled, so a later change of the server clock
// doesn't reach records stamped earlier.
void Stamp(auto& missions) { missions.serverTimeOffset = Service<ServerClock>().Offset(); }

// Either may be missing: a player without a clan has no clan mission.
void StampBoth(Missions& missions) {
  if (missions.dailyMissions) Stamp(*missions.dailyMissions);
  if (missions.clanMission) Stamp(*missions.clanMission);
}

// Read when the request's turn has come: the one before it may have changed the clan.
void AddAsker(Json& body, const MetagameUser& user, double timeZone) {
  body.Set("publicId", user.PublicId());
  body.Set("tz", timeZone);
  // Without a clan the key is left out altogether instead of being sent empty.
  if (!user.ClanId().IsEmpty()) body.Set("clanId", user.ClanId());
}

// Brings the manager up to date after UpdateNewMission. The processed missions are merged first
// and the event flag is set last, so whoever acts on the flag finds the new progress in place.
void MergeUpdates(const MetagameResponse& response) {
  MissionsManager& manager = App::MissionsManager();
  manager.UpdateNewMissions(response.Read<UpdateNewMissionsData>().processMissions);
  manager.SeniorAllFinish(true);
  manager.NormalAllFinish(true);
  manager.NeedUpdateNewMissionEvent = true;
}

// Shared by the three main mission requests, so fetching, updating and claiming each replace the
// mission the manager holds.
void KeepMainMission(MainMissionResult& result) {
  App::MissionsManager().SetMainMission(result.missions);
}

}  // namespace

// The time zone is fixed at the call, but the ids are added by `late` when the request's turn
// comes. The lambda holds `this`, so the client has to stay alive while the request waits.
Reply<Missions> MetagameHandlerClient::AskForMissions(double timeZone) {
  const auto late = [this, timeZone](Json& body) {
    AddAsker(body, Asker(), timeZone);
    return true;
  };
  return Call<Missions>({.route = "metagame.metagameHandler.getMissions",
                         .turn = Turn::QueuedFirst,
                         .raises = true,
                         .late = late},
                        StampBoth);
}

// Asks the same route as AskForMissions but reads a larger record, which StampBoth still accepts
// as Missions. It also stores the new missions in the manager, which AskForMissions doesn't do.
Reply<NewMissionsData> MetagameHandlerClient::AskForNewMissions(double timeZone) {
  const auto late = [this, timeZone](Json& body) {
    AddAsker(body, Asker(), timeZone);
    // The connection is checked when the turn comes, not when the method is called, since it may
    // have dropped while the request waited. AskForMissions returns true here and makes no such
    // check.
    return IsConnected();
  };
  // The offsets are stamped before the new missions are handed to the manager.
  const auto apply = [](NewMissionsData& missions) {
    StampBoth(missions);
    App::MissionsManager().SetNewMission(missions.newMissions);
  };
  return Call<NewMissionsData>({.route = "metagame.metagameHandler.getMissions",
                                .turn = Turn::Queued,
                                .raises = true,
                                .late = late},
                               apply);
}

// The hard currency is read while the request is built, unlike the ids that `late` adds at the
// request's turn. Stamp is a template, so its type has to be spelled out to pass it as a handler.
Reply<DailyMissions> MetagameHandlerClient::CollectDailyMissionReward(UniqueId missionId) {
  return Call<DailyMissions>(
      {.route = "metagame.metagameHandler.claimDailyMissionReward",
       .keys = {{"dmId", missionId}, {"hardCurrency", Asker().HardCurrency()}},
       .turn = Turn::Queued,
       .raises = true},
      Stamp<DailyMissions>);
}

// The caller learns just whether it worked; the changed missions go to the manager through
// MergeUpdates.
TaskPtr<bool> MetagameHandlerClient::UpdateNewMission(const std::vector<UpdateMissions>& updates) {
  return CallOk({.route = "metagame.metagameHandler.updateNewMission",
                 .keys = {{"updateMissions", WriteJson(updates)}},
                 .turn = Turn::Queued,
                 .raises = true},
                MergeUpdates);
}

// The claimed data goes back to the caller, and the manager isn't touched here as it is after
// UpdateNewMission.
Reply<ClaimNewMissionsData> MetagameHandlerClient::ClaimNewMission(
    const std::vector<ClaimMissions>& claims) {
  return Call<ClaimNewMissionsData>({.route = "metagame.metagameHandler.claimNewMission",
                                     .keys = {{"claimMissions", WriteJson(claims)}},
                                     .raises = true});
}

Reply<MainMissionResult> MetagameHandlerClient::GetMainMissionTask() {
  return Call<MainMissionResult>({.route = "metagame.userHandler.getMainMission"}, KeepMainMission);
}

// The mission kept afterwards is the one in the answer, not one worked out from `progress`, so the
// server has the last word.
Reply<MainMissionResult> MetagameHandlerClient::UpdateMainMission(UniqueId missionId,
                                                                  int progress) {
  return Call<MainMissionResult>({.route = "metagame.userHandler.updateMainMission",
                                  .keys = {{"missionId", missionId}, {"progress", progress}},
                                  .raises = true},
                                 KeepMainMission);
}

Reply<MainMissionResult> MetagameHandlerClient::ClaimMainMission(UniqueId missionId) {
  return Call<MainMissionResult>(
      {.route = "metagame.userHandler.claimMainMission",
       .keys = {{"missionId", missionId}},
       .raises = true},
      [](MainMissionResult& result) {
        // The chest's rewards are set first, so the manager already holds them when the claimed
        // mission is replaced by the one in the answer.
        App::MissionsManager().SetMainChestRewards(result.rewards.chestRewards);
        KeepMainMission(result);
      });
}
