// The chest slots and the battle pack.
#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/game_data/store.h"
#include "metagame/records/store/battle_pack_rewards.h"
#include "metagame/records/store/orders.h"
#include "metagame/records/user/owned.h"
#include "metagame/session/metagame_handler_client.h"

using HandlerResponses::BattlePack;
using HandlerResponses::BattlePackRewards;
using HandlerResponses::ChestRewards;
using HandlerResponses::ChestSlots;
using HandlerResponses::UserChestSlot;

Reply<ChestSlots> MetagameHandlerClient::GetChestSlots() {
  return Call<ChestSlots>({.route = "metagame.metagameHandler.getUserSlots"});
}

// The chest is read from the answer's "chest" member. The slot index goes out as given, with no
// check of its range here.
Reply<UserChestSlot> MetagameHandlerClient::StartOpeningChest(int slot) {
  return Call<UserChestSlot>({.route = "metagame.metagameHandler.startOpeningChest",
                              .keys = {{"slotIndex", slot}},
                              .member = "chest"});
}

// Opens a chest without a price. The rewards come under the same member as in OpenChestEarlier,
// but there the member is read by hand so that its absence can be logged.
Reply<ChestRewards> MetagameHandlerClient::OpenChest(int slot) {
  return Call<ChestRewards>({.route = "metagame.metagameHandler.openChest",
                             .keys = {{"slotIndex", slot}},
                             .raises = true,
                             .member = "chestRewards"});
}

// The price falls by the second, so the request tells which one the player has agreed to.
Reply<ChestRewards> MetagameHandlerClient::OpenChestEarlier(int slot, int cost) {
  // An answer without chestRewards is logged and handed on as null. The caller must therefore
  // check the pointer even when the server reported success.
  const auto read = [](const Response& response) {
    auto rewards = response.ReadIfThere<ChestRewards>("chestRewards");
    if (!rewards) Log::Error("[OpenChestEarlierTask] success return, but no chestRewards.");
    return rewards;
  };
  return CallAndRead<ChestRewards>({.route = "metagame.metagameHandler.openChestEarlier",
                                    .keys = {{"slotIndex", slot}, {"cost", cost}},
                                    .raises = true},
                                   read);
}

Reply<BattlePack> MetagameHandlerClient::GetBattlePack() {
  // A missing battlePack gives null with no error logged, unlike missing rewards in
  // OpenChestEarlier. Callers have to take null as a possible answer.
  return CallAndRead<BattlePack>(
      {.route = "metagame.metagameHandler.getBattlePack"},
      [](const Response& response) { return response.ReadIfThere<BattlePack>("battlePack"); });
}

Reply<BattlePackRewards> MetagameHandlerClient::OpenBattlePack() {
  // Runs once the request has ended, so its line is logged after the route was called, and for a
  // refusal as well.
  const auto conclude = [](const Response& response) {
    Log::Info("[Battle Pack] Calling route to open pack");
    // No member is named, so the rewards are read from the top of the answer. A refusal gives
    // null.
    return response.succeeded ? response.ReadRecord<BattlePackRewards>() : nullptr;
  };
  return CallWith<std::shared_ptr<BattlePackRewards>>(
      {.route = "metagame.metagameHandler.openBattlePack"}, conclude);
}
