// Rewards that come day by day: the check-ins and Christmas.
#include "metagame/records/events/check_in.h"

#include "events/event_state.h"
#include "metagame/records/clans/clan_war.h"
#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/store/vip.h"
#include "metagame/session/metagame_handler_client.h"

namespace Clans = HandlerResponses::Clans;
namespace Metagame = HandlerResponses::Metagame;
using HandlerResponses::CheckInEvent;
using HandlerResponses::XmasEvent;
using HandlerResponses::XmasEventBigReward;
using HandlerResponses::Metagame::CheckInResult;
using HandlerResponses::Metagame::DailyCheckInResult;

namespace {

// The caller and `keep` share the one record.
template <class Record>
auto ReadAndKeep(void (*keep)(std::shared_ptr<Record>)) {
  // Taking a plain function pointer lets Record be deduced from the setter: App::SetCheckInResult
  // makes this a reader of CheckInResult. The pointer is captured by value because the reader
  // outlives this call.
  return [keep](const MetagameResponse& response) {
    const auto record = response.ReadRecord<Record>();
    // The record is kept before it is returned, so the stored state is already up to date when the
    // caller gets its reply.
    keep(record);
    return record;
  };
}

}  // namespace

Reply<CheckInEvent> MetagameHandlerClient::GetCheckInRewards() {
  return Call<CheckInEvent>({.route = "metagame.storeHandler.getCheckInRewards"});
}

// The chest is read as ClanWarRewards, the record that clan wars use for their own claim.
// ClaimXmasRewards does the same, so a change to that type reaches these two as well.
Reply<Clans::ClanWarRewards> MetagameHandlerClient::ClaimCheckInRewards() {
  return Call<Clans::ClanWarRewards>({.route = "metagame.userHandler.claimCheckInRewardChest"});
}

// More than a query: with `claimTodayReward` true, the same request also asks for today's reward.
// The time zone is a double, so a fractional one such as 5.5 can be sent, while
// GetDailyCheckinResponse takes whole numbers.
Reply<CheckInResult> MetagameHandlerClient::GetCheckinInfo(double timeZone, bool claimTodayReward) {
  return CallAndRead<CheckInResult>(
      {.route = "metagame.metagameHandler.getCheckinInfo",
       .keys = {{"claimTodayReward", claimTodayReward}, {"tz", timeZone}},
       .turn = Turn::Queued,
       .raises = true},
      ReadAndKeep(App::SetCheckInResult));
}

Reply<DailyCheckInResult> MetagameHandlerClient::GetDailyCheckinResponse(int timeZone,
                                                                         int fillCheckinIndex,
                                                                         bool claimTodayReward) {
  // Handles failed responses as well as good ones. A failure skips the setter, so the last daily
  // result stays stored while the caller gets null. The return type is written out because the two
  // returns, a shared pointer and nullptr, would otherwise give the lambda conflicting types.
  const auto conclude = [](const Response& response) -> std::shared_ptr<DailyCheckInResult> {
    // The first pair of brackets builds the reader and the second runs it at once on this
    // response.
    if (response.succeeded) return ReadAndKeep(App::SetDailyCheckInResult)(response);
    // The word logged is about the body and not the outcome: "True" means that the failed response
    // had a null body, "False" that it had something in it.
    Log::Info("<color=#00FF00>getDailyCheckinResponseTask task.Result is Fail :{}</color>",
              response.body.IsNull() ? "True" : "False");
    return nullptr;
  };
  // CallWith is used so that `conclude` gets to see the response and decide what a failure
  // returns.
  return CallWith<std::shared_ptr<DailyCheckInResult>>(
      {.route = "metagame.metagameHandler.getDailyCheckinResponse",
       .keys = {{"tz", timeZone},
                {"fillCheckinIndex", fillCheckinIndex},
                {"claimTodayReward", claimTodayReward}},
       .turn = Turn::Queued},
      conclude);
}

// The rewards go to the caller alone; unlike the two check-in results above, they aren't stored
// through a setter.
Reply<Metagame::ChestRewards> MetagameHandlerClient::GetDailyCheckinBigRewardResponse() {
  return Call<Metagame::ChestRewards>(
      {.route = "metagame.metagameHandler.getDailyCheckinBigRewardResponse", .turn = Turn::Queued});
}

Reply<XmasEvent> MetagameHandlerClient::GetXmasEvent() {
  return Call<XmasEvent>({.route = "metagame.storeHandler.getXmasEvent"});
}

// The big reward has its own route and record. The event's chests are claimed through
// ClaimXmasRewards, on the user handler.
Reply<XmasEventBigReward> MetagameHandlerClient::CollectXmasBigReward() {
  return Call<XmasEventBigReward>({.route = "metagame.storeHandler.xmasEventCollectBigReward"});
}

Reply<Clans::ClanWarRewards> MetagameHandlerClient::ClaimXmasRewards() {
  return Call<Clans::ClanWarRewards>({.route = "metagame.userHandler.claimXmasEventChest"});
}
