// The lucky wheel, which the server calls "gashapon".
#include "app/services.h"
#include "data/missions/new_mission_data.h"
#include "events/missions/missions_manager.h"
#include "metagame/records/events/gashapon.h"
#include "metagame/session/metagame_handler_client.h"

using HandlerResponses::GashaponMetadata;
using HandlerResponses::GashaponResult;

Reply<GashaponMetadata> MetagameHandlerClient::GetGashaponMetadata() {
  return Call<GashaponMetadata>(
      {.route = "metagame.gashaponHandler.getMetadata", .turn = Turn::QueuedFirst});
}

// Draws from the wheel for the given type. It is the one request in this file that sets no turn,
// and the one that touches the missions when its answer is read.
Reply<GashaponResult> MetagameHandlerClient::GetGashapon(std::string_view type) {
  return CallAndRead<GashaponResult>(
      {.route = "metagame.gashaponHandler.gashapon", .keys = {{"type", type}}, .raises = true},
      [](const Response& response) {
        // Mission progress is reported before the record is read, so it doesn't depend on what was
        // drawn.
        App::MissionsManager().UpDateNewMissionProgress(NewMissionType::NEWADDTOWER, 0);
        return response.ReadRecord<GashaponResult>();
      });
}

// Returns the same record type as a draw, so a caller can show both in one way. Claiming a chest
// reports no mission progress.
Reply<GashaponResult> MetagameHandlerClient::GashaponClaimChest(int target) {
  return Call<GashaponResult>({.route = "metagame.gashaponHandler.claimChest",
                               .keys = {{"target", target}},
                               .turn = Turn::QueuedFirst,
                               .raises = true});
}

// Carries no keys: there is no channel to choose. LeaveGashaponBroadcast is its counterpart and
// differs in the route alone.
TaskPtr<bool> MetagameHandlerClient::JoinGashaponBroadcast() {
  return CallOk({.route = "metagame.gashaponHandler.joinBroadcast",
                 .turn = Turn::QueuedFirst,
                 .raises = true});
}

TaskPtr<bool> MetagameHandlerClient::LeaveGashaponBroadcast() {
  return CallOk({.route = "metagame.gashaponHandler.leaveBroadcast",
                 .turn = Turn::QueuedFirst,
                 .raises = true});
}
