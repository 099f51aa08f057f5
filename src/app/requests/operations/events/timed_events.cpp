// The timed events, the new player's victory gift, and the points war.
#include "metagame/records/events/timed_events.h"

#include "app/requests/operations/optional_keys.h"
#include "app/session.h"
#include "events/event_state.h"
#include "metagame/records/events/integral_war.h"
#include "metagame/records/game_data/activity.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"

namespace Metagame = HandlerResponses::Metagame;
using HandlerResponses::IntegralWarServerData;
using HandlerResponses::NoviceRewardContent;

Reply<Metagame::EventContent> MetagameHandlerClient::GetEvents() {
  // The stored events are cleared before the failure is raised, so it is raised here.
  const auto conclude = [this](const Response& response) {
    // A failed response gives null here, which is then both stored and returned, so old events
    // don't outlast a failed refresh.
    const auto events =
        response.succeeded ? response.ReadRecord<Metagame::EventContent>() : nullptr;
    App::SetEventContent(events);
    // Raised by hand with the route, which is why the lambda captures `this` and why the request
    // below leaves `raises` unset.
    if (!response.succeeded) ProfileUpdateFailed.Raise(response.route);
    return events;
  };
  return CallWith<std::shared_ptr<Metagame::EventContent>>(
      {.route = "metagame.eventHandler.getEvents", .turn = Turn::Queued}, conclude);
}

// Returns the result without changing the stored events; GetEvents is what refreshes those.
Reply<Metagame::EventResult> MetagameHandlerClient::ClaimEventReward(UniqueId eventId) {
  return Call<Metagame::EventResult>({.route = "metagame.eventHandler.claimEventReward",
                                      .keys = {{"eventId", eventId}},
                                      .turn = Turn::Queued,
                                      .raises = true});
}

// Asked without a user key, so the request doesn't say who is asking. The record is read from
// `activity`.
Reply<Metagame::Activity> MetagameHandlerClient::GetActiveTime() {
  return Call<Metagame::Activity>({.route = "metagame.eventHandler.getActivityTime",
                                   .user = UserKey::None,
                                   .turn = Turn::QueuedFirst,
                                   .member = "activity"});
}

// The id is optional, and zero counts as a real one: 0 is passed on as 0, while -1 becomes a null
// Json for Given. A failed claim overwrites the stored content with null, and unlike GetEvents it
// raises nothing.
Reply<NoviceRewardContent> MetagameHandlerClient::ClaimNoviceReward(int id) {
  const auto conclude = [](const Response& response) {
    const auto content = response.succeeded ? response.ReadRecord<NoviceRewardContent>() : nullptr;
    App::SetNoviceRewardContent(content);
    return content;
  };
  return CallWith<std::shared_ptr<NoviceRewardContent>>(
      {.route = "metagame.userHandler.claimNoviceReward",
       .keys = Given({{"id", id >= 0 ? Json(id) : Json()}}),
       .turn = Turn::Queued},
      conclude);
}

// Once the server agrees, one lost battle is turned into a won one in the local profile, so the
// new figures show without fetching the profile again.
TaskPtr<bool> MetagameHandlerClient::AddNoviceRewardTotalBattles() {
  const auto countAsWin = [](const Response& response) {
    Log::Info("{}", response.route);
    // Returning the void result of the log call ends the handler here, so a false `status` leaves
    // the stats alone.
    if (!response.Read<bool>("status")) return Log::Info("{} result:False", response.route);
    ::User::BattleStats stats = App::UserProfile().Stats();
    // Both counters move together to keep the total the same: 10 wins and 5 losses become 11 and
    // 4, still 15 battles.
    ++stats.Wins;
    --stats.Loses;
    // The stats were changed on a copy, so without this call the profile would keep its old
    // numbers.
    App::UserProfile().SetStats(stats);
  };
  return CallOk({.route = "metagame.userHandler.addNoviceRewardTotalBattles", .turn = Turn::Queued},
                countAsWin);
}

Reply<IntegralWarServerData> MetagameHandlerClient::GetIntegralWarPlayerDataTask(UniqueId modeId) {
  return Call<IntegralWarServerData>(
      {.route = "metagame.userHandler.getIntegralWar", .keys = {{"modeId", modeId}}});
}

// Answers with the same record as GetIntegralWarPlayerDataTask, so the caller gets the war data
// after buying without a second request.
Reply<IntegralWarServerData> MetagameHandlerClient::BuyIntegralWarBattleCountTask(UniqueId modeId) {
  return Call<IntegralWarServerData>(
      {.route = "metagame.userHandler.buyIntegralWar", .keys = {{"modeId", modeId}}});
}
