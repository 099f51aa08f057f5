// The chest slots and the battle pack.
#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/game_data/store.h"
#include "metagame/records/store/battle_pack_rewards.h"
#include "metagame/records/store/orders.h"
#include "metagame/records/user/owned.h"
#include "metagame/session/metagame_handler_client.h"

using namespace HandlerResponses;

namespace {

// For a member that a successful answer may lack.
template <class Record>
std::shared_ptr<Record> ReadIfThere(const MetagameResponse& response, std::string_view member) {
  // The order matters: a failed answer is never searched, and the member is read after it was
  // found. Both misses end as null, so a caller that must tell them apart has to look at the
  // response itself.
  return response.succeeded && response.body.Find(member)
             ? response.Read<std::shared_ptr<Record>>(member)
             : nullptr;
}

}  // namespace

Reply<ChestSlots> MetagameHandlerClient::GetChestSlots() {
  return Call<ChestSlots>({.route = "metagame.metagameHandler.getUserSlots"});
}

// The slot is passed on without a range check. The answer holds the changed slot under "chest".
Reply<UserChestSlot> MetagameHandlerClient::StartOpeningChest(int slot) {
  return Call<UserChestSlot>({.route = "metagame.metagameHandler.startOpeningChest",
                              .keys = {{"slotIndex", slot}},
                              .member = "chest"});
}

// Expects "chestRewards" in the answer by way of member, whereas OpenChestEarlier allows for its
// absence.
Reply<ChestRewards> MetagameHandlerClient::OpenChest(int slot) {
  return Call<ChestRewards>({.route = "metagame.metagameHandler.openChest",
                             .keys = {{"slotIndex", slot}},
                             .raises = true,
                             .member = "chestRewards"});
}

Reply<ChestRewards> MetagameHandlerClient::OpenChestEarlier(int slot) {
  // Captures nothing, so it can run after this method has returned.
  const auto read = [](const Response& response) {
    auto rewards = ReadIfThere<ChestRewards>(response, "chestRewards");
    // A success without rewards is logged and still gives null. A failed answer also gives null
    // but isn't logged here.
    if (response.succeeded && !rewards)
      Log::Error("[OpenChestEarlierTask] success return, but no chestRewards.");
    return rewards;
  };
  return CallWith<std::shared_ptr<ChestRewards>>(
      {.route = "metagame.metagameHandler.openChestEarlier",
       .keys = {{"slotIndex", slot}},
       .raises = true},
      read);
}

// Null stands for a failed request as well as for a success without a "battlePack".
Reply<BattlePack> MetagameHandlerClient::GetBattlePack() {
  return CallWith<std::shared_ptr<BattlePack>>(
      {.route = "metagame.metagameHandler.getBattlePack"},
      [](const Response& response) { return ReadIfThere<BattlePack>(response, "battlePack"); });
}

// Names no member, unlike OpenChest.
Reply<BattlePackRewards> MetagameHandlerClient::OpenBattlePack() {
  return Call<BattlePackRewards>({.route = "metagame.metagameHandler.openBattlePack"});
}
