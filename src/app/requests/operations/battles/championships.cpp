// Championships, and the bounty war, which is a championship with a store of its own.
#include "metagame/records/competition/bounty_war.h"
#include "metagame/records/competition/championship_entry.h"
#include "metagame/session/metagame_handler_client.h"

using HandlerResponses::ActiveChampionships;
using HandlerResponses::BountyItemType;
using HandlerResponses::ChampionshipClaimResult;
using HandlerResponses::ChampionshipEntry;
using HandlerResponses::ChampionshipExtendBattleInfo;

namespace {

// Like `Call`, but a refusal is also logged as an error. A missing answer is not.
template <class Record>
Reply<Record> CallOrLog(MetagameHandlerClient& client, MetagameRequest request, const char* error) {
  // The member is taken out of the request here because the request itself is moved away below.
  // `error` is kept as a bare pointer until the answer arrives, so pass a string literal or
  // something that lives as long.
  auto conclude = [member = request.member, error](const MetagameResponse& response) {
    if (!response.succeeded && !response.body.IsNull()) Log::Error("{}", error);
    // Both a refusal and a missing answer end as null, so callers have to test the record before
    // they use it.
    return response.succeeded ? response.ReadRecord<Record>(member) : nullptr;
  };
  return client.CallWith<std::shared_ptr<Record>>(std::move(request), std::move(conclude));
}

// The numbers go out as given, with no check of their range. The two key names are shared by all
// three QA operations below.
Json::Object TestSchedule(int roundDuration, int intervalDuration) {
  return {{"roundDuration", roundDuration}, {"intervalDuration", intervalDuration}};
}

}  // namespace

Reply<ActiveChampionships> MetagameHandlerClient::GetActiveChampionships() {
  // No `member` is named here, whereas `GetPlayerChampionshipEntry` has its list read from one.
  return CallOrLog<ActiveChampionships>(
      *this, {.route = "metagame.championshipHandler.getActiveChampionships", .turn = Turn::Queued},
      "Failed to load championships");
}

Reply<ChampionshipEntry> MetagameHandlerClient::SignUpPlayerInChampionship(
    UniqueId championshipId) {
  // Sets no turn, so the default of the request applies, as it does for the QA operations at the
  // end.
  return CallOrLog<ChampionshipEntry>(*this,
                                      {.route = "metagame.championshipHandler.signUp",
                                       .keys = {{"championshipId", championshipId}}},
                                      "Failed to sign up");
}

Reply<std::vector<ChampionshipEntry>> MetagameHandlerClient::GetPlayerChampionshipEntry() {
  // The spelling of `playerEntrys` has to match the server's answer letter by letter. A null
  // record means that the request failed, so test for that before asking whether the list is
  // empty.
  return CallOrLog<std::vector<ChampionshipEntry>>(
      *this,
      {.route = "metagame.championshipHandler.getActiveChampionshipEntry",
       .turn = Turn::Queued,
       .member = "playerEntrys"},
      "Failed to get championship entry");
}

Reply<ChampionshipClaimResult> MetagameHandlerClient::ClaimChampionshipRewards(
    UniqueId championshipId) {
  // Goes through `Call` and not `CallOrLog`, so a refusal gets no error text from here and the
  // caller has to deal with the null record.
  return Call<ChampionshipClaimResult>({.route = "metagame.championshipHandler.claimRewards",
                                        .keys = {{"championshipId", championshipId}},
                                        .turn = Turn::Queued,
                                        .member = "reward"});
}

// Sends no championship id, unlike signing up and claiming, so the caller cannot choose one here.
// Joining, leaving and the bounty war operations use `QueuedFirst`, while the two getters and the
// claim use `Queued`.
TaskPtr<bool> MetagameHandlerClient::JoinChampionship() {
  return CallOk(
      {.route = "metagame.championshipHandler.joinChampionship", .turn = Turn::QueuedFirst});
}

TaskPtr<bool> MetagameHandlerClient::LeaveChampionship() {
  return CallOk(
      {.route = "metagame.championshipHandler.leaveChampionship", .turn = Turn::QueuedFirst});
}

Reply<ChampionshipExtendBattleInfo> MetagameHandlerClient::BountyWarBuySuit(UniqueId championshipId,
                                                                            UniqueId suitId) {
  // What the client calls a suit is a pack to the server, so `suitId` travels as `packId`. The
  // three bounty war operations answer with the same kind of record, so a caller can handle their
  // results in one way.
  return Call<ChampionshipExtendBattleInfo>(
      {.route = "metagame.championshipHandler.buyPack",
       .keys = {{"championshipId", championshipId}, {"packId", suitId}},
       .turn = Turn::QueuedFirst});
}

Reply<ChampionshipExtendBattleInfo> MetagameHandlerClient::SetEquipSuitIds(BountyItemType type,
                                                                           UniqueId championshipId,
                                                                           const Ids& suitIds) {
  // The suits travel as `itemIds`, and `type` goes with them to say what kind of item is meant.
  // The list is sent as it stands, even when it is empty.
  return Call<ChampionshipExtendBattleInfo>(
      {.route = "metagame.championshipHandler.setEquipItemIds",
       .keys = {{"type", type}, {"championshipId", championshipId}, {"itemIds", suitIds}},
       .turn = Turn::QueuedFirst});
}

Reply<ChampionshipExtendBattleInfo> MetagameHandlerClient::SetIsDouble(UniqueId championshipId,
                                                                       bool isDouble) {
  // Sends the wanted state and not a toggle, so a repeated call asks for the same state again.
  return Call<ChampionshipExtendBattleInfo>(
      {.route = "metagame.championshipHandler.setIsDouble",
       .keys = {{"championshipId", championshipId}, {"isDouble", isDouble}},
       .turn = Turn::QueuedFirst});
}

// The three QA operations differ in their route alone. Both parameters are plain integers, so
// swapping the round and the interval still compiles. Keep the order the same here, in
// `TestSchedule` and at the callers.
TaskPtr<bool> MetagameHandlerClient::ActivateQAChampionshipBattleRoyale(int roundDuration,
                                                                        int intervalDuration) {
  return CallOk({.route = "metagame.championshipHandler.activateQAChampionshipBattleRoyale",
                 .keys = TestSchedule(roundDuration, intervalDuration)});
}

TaskPtr<bool> MetagameHandlerClient::ActivateQAChampionshipFreeForAll(int roundDuration,
                                                                      int intervalDuration) {
  return CallOk({.route = "metagame.championshipHandler.activateQAChampionshipFreeForAll",
                 .keys = TestSchedule(roundDuration, intervalDuration)});
}

TaskPtr<bool> MetagameHandlerClient::ActivateQAChampionshipBountyWar(int roundDuration,
                                                                     int intervalDuration) {
  return CallOk({.route = "metagame.championshipHandler.activateQAChampionshipBountyWar",
                 .keys = TestSchedule(roundDuration, intervalDuration)});
}
