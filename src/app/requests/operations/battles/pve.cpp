// The commanders' campaigns.
#include "metagame/records/events/pve.h"

#include "app/requests/operations/optional_keys.h"
#include "metagame/session/metagame_handler_client.h"

namespace Pve = HandlerResponses::Pve;

// Needs no commander, unlike the other requests of the campaigns, because it asks for the metadata
// as a whole.
Reply<Pve::PveConfig> MetagameHandlerClient::GetPveConfigTask() {
  return Call<Pve::PveConfig>({.route = "metagame.pveHandler.getMetadata"});
}

Reply<Pve::PveInfo> MetagameHandlerClient::GetPveInfoTask(UniqueId commanderId) {
  return Call<Pve::PveInfo>(
      {.route = "metagame.pveHandler.getUserPveInfo", .keys = {{"commanderId", commanderId}}});
}

// The answer is read as a map from texts to numbers, not as a record, hence the reader passed
// along.
Reply<TextMap<int>> MetagameHandlerClient::BuyPveTimes(UniqueId commanderId) {
  return CallAndRead<TextMap<int>>(
      {.route = "metagame.pveHandler.buyTimes", .keys = {{"commanderId", commanderId}}},
      &Response::ReadMap<int>);
}

// Tier 3 therefore goes out as "3", while CompleteAllStagesPlease sends its tier as a number.
Reply<TextMap<bool>> MetagameHandlerClient::ClaimTierChest(UniqueId commanderId, int tier) {
  // This route takes the tier as a text.
  return CallAndRead<TextMap<bool>>(
      {.route = "metagame.pveHandler.claimTierReward",
       .keys = {{"commanderId", commanderId}, {"tier", std::to_string(tier)}}},
      &Response::ReadMap<bool>);
}

// Zero or less means that no tier or star was chosen. With tier 2 and star 0, the tier goes in as
// the number 2 and the star as null, which is why the keys pass through Given.
Reply<Pve::PveInfo> MetagameHandlerClient::CompleteAllStagesPlease(UniqueId commanderId, int tier,
                                                                   int star) {
  return Call<Pve::PveInfo>({.route = "metagame.pveHandler.completeAllStagesPlease",
                             .keys = Given({{"commanderId", commanderId},
                                            {"tier", tier > 0 ? Json(tier) : Json()},
                                            {"star", star > 0 ? Json(star) : Json()}})});
}
