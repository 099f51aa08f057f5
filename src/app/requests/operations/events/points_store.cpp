// The store of the points war: its lottery and its missions.
#include "app/requests/operations/required_answer.h"
#include "metagame/records/events/integral_shop.h"
#include "metagame/session/metagame_handler_client.h"

using HandlerResponses::IntegralPassMission;
using HandlerResponses::IntegralShopMetadata;
using HandlerResponses::IntegralShopRestResult;
using HandlerResponses::IntegralShopResult;

// A plain read of the shop's data: unlike the two requests below, it doesn't set `raises`.
Reply<IntegralShopMetadata> MetagameHandlerClient::GetIntegralShopMetadata() {
  return Call<IntegralShopMetadata>(
      {.route = "metagame.integralStoreHandler.getMetadata", .turn = Turn::QueuedFirst});
}

// The draws go out as one request: 10 times sends a `lotteryNum` of 10, not ten calls. The number
// isn't checked here, so zero is sent as well.
Reply<IntegralShopResult> MetagameHandlerClient::GetIntegralShopLottery(int times) {
  return Call<IntegralShopResult>({.route = "metagame.integralStoreHandler.lottery",
                                   .keys = {{"lotteryNum", times}},
                                   .turn = Turn::QueuedFirst,
                                   .raises = true});
}

// The name reads like a query, but the route is `buyResetlottery`, which makes it a purchase.
// Don't call it just to refresh a display.
Reply<IntegralShopRestResult> MetagameHandlerClient::GetIntegralShopRestTimes() {
  return Call<IntegralShopRestResult>({.route = "metagame.integralStoreHandler.buyResetlottery",
                                       .turn = Turn::QueuedFirst,
                                       .raises = true});
}

// Sends the mission's type and a number as `type` and `num`, and returns the pass mission from the
// answer. The reader is passed explicitly because the record is read with ReadAnswer, which Call
// wouldn't use by itself.
Reply<IntegralPassMission> MetagameHandlerClient::SynchronousMissionProgress(std::string_view type,
                                                                             int amount) {
  return CallWith<std::shared_ptr<IntegralPassMission>>(
      {.route = "metagame.integralStoreHandler.setPassMission",
       .keys = {{"type", type}, {"num", amount}},
       .turn = Turn::QueuedFirst},
      [](const Response& response) { return ReadAnswer<IntegralPassMission>(response); });
}
