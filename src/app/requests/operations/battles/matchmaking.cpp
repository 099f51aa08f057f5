// Asks for a battle room. The routes use different keys for the player's id and energy.
#include "app/requests/operations/optional_keys.h"
#include "app/requests/operations/required_answer.h"
#include "app/services.h"
#include "events/pve/commander_replica_manager.h"
#include "metagame/session/metagame_handler_client.h"
#include "metagame/session/request_queue.h"
#include "metagame/session/room_info.h"

// FindRoom compares the route of each request with this constant to decide whether retries are
// kept, and FindBountyWarMatch sends it, so both must go on using the same text.
constexpr char kJoinBountyWarRoute[] = "metagame.championshipHandler.joinRoomServer";

// The six finders below hand their requests over here, where the rules for retries, turns and
// optional keys are applied in one place before the call goes out.
TaskPtr<AsyncRoomResponse> MetagameHandlerClient::FindRoom(Request request) {
  // A second try would go out just as the search gives up, and book a battle that nobody awaits.
  // Only the search of the bounty war waits long enough for one.
  if (request.route != kJoinBountyWarRoute) request.retries = 0;
  // A turn that the finder chose is kept: FindTeamMatch stays Queued, while a request still marked
  // Free gets its turn from AfterChanges.
  if (request.turn == Turn::Free) request.turn = RequestQueue::AfterChanges();
  // Because this is done here, a finder can wrap a value that may be empty in OrNull without
  // calling Given itself.
  request.keys = Given(std::move(request.keys));
  return CallWith<AsyncRoomResponse>(
      std::move(request), [](const Response& response) -> AsyncRoomResponse {
        RequireAnswer(response);
        // A failed request fills in just the error, with a general one when none can be read from
        // the answer. Jid and Success keep their defaults.
        if (!response.succeeded)
          return {.Error = response.DeserializeError().value_or(HandlerResponses::Error())};
        // The success in the body is separate from response.succeeded: a request can succeed and
        // still bring false here, and then no Error is set.
        return {.Jid = response.body["jid"].AsString(),
                .Success = response.body["success"].AsBool()};
      });
}

// The map, region and commander may be empty, but the mode is sent as it is. Of the finders, this
// one alone sets raises.
TaskPtr<AsyncRoomResponse> MetagameHandlerClient::FindMatch(UniqueId modeId, UniqueId mapId) {
  return FindRoom({.route = "metagame.metagameHandler.getRoomServer",
                   .keys = {{"modeId", modeId},
                            {"mapId", OrNull(mapId)},
                            {"energy", Asker().Energy()},
                            {"region", OrNull(ChosenRegion)},
                            {"commanderId", OrNull(App::CommanderReplicaManager().CommanderId)}},
                   .user = UserKey::Uid,
                   .raises = true});
}

TaskPtr<AsyncRoomResponse> MetagameHandlerClient::FindPartyMatch(UniqueId partyId,
                                                                 UniqueId clanId) {
  return FindRoom({.route = "metagame.battleHandler.getRoomServer",
                   .keys = {{"partyId", partyId},
                            {"clanId", clanId},
                            {"expectedEnergy", Asker().Energy()},
                            {"region", OrNull(ChosenRegion)}}});
}

// Sets its own turn, which FindRoom therefore leaves alone.
TaskPtr<AsyncRoomResponse> MetagameHandlerClient::FindTeamMatch(UniqueId teamId) {
  return FindRoom({.route = "metagame.teamHandler.getRoomServer",
                   .keys = {{"teamId", teamId},
                            {"expectedEnergy", Asker().Energy()},
                            {"region", OrNull(ChosenRegion)}},
                   .turn = Turn::Queued});
}

TaskPtr<AsyncRoomResponse> MetagameHandlerClient::FindTournamentMatch(UniqueId tournamentId) {
  return FindRoom({.route = "metagame.tournamentHandler.getRoomServer",
                   .keys = {{"tournamentId", tournamentId},
                            {"expectedEnergy", Asker().Energy()},
                            {"region", OrNull(ChosenRegion)}},
                   .user = UserKey::Uid});
}

// Unlike the searches for a party, team or tournament, this one sends no energy.
TaskPtr<AsyncRoomResponse> MetagameHandlerClient::FindChampionshipMatch(UniqueId championshipId) {
  return FindRoom({.route = "metagame.championshipHandler.getRoomServer",
                   .keys = {{"region", OrNull(ChosenRegion)}, {"championshipId", championshipId}}});
}

// The shared constant as route is what lets this search keep its retries in FindRoom.
TaskPtr<AsyncRoomResponse> MetagameHandlerClient::FindBountyWarMatch(UniqueId championshipId) {
  return FindRoom({.route = kJoinBountyWarRoute,
                   .keys = {{"championshipId", championshipId}, {"region", OrNull(ChosenRegion)}}});
}

Reply<TextMap<std::vector<std::string>>> MetagameHandlerClient::GetRoomServerIps() {
  return CallAndRead<TextMap<std::vector<std::string>>>(
      {.route = "metagame.metagameHandler.getRoomAvailableRegions", .user = UserKey::None},
      &Response::ReadMap<std::vector<std::string>>);
}
