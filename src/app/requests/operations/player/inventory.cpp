// The consumable inventory, which the server keeps, and two gifts.
#include "app/requests/records/consumables.h"
#include "app/session.h"
#include "commerce/store/purchase_state.h"
#include "metagame/records/mapping.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/local_profile.h"
#include "profile/records/gear_kinds.h"

using HandlerResponses::UserDrone;
using HandlerResponses::UserInventoryItem;
using HandlerResponses::UserProfile;

namespace {

// Gives null when the entry is not in the inventory, so whoever uses the result must allow for
// that.
std::shared_ptr<TimedGearItem> GearOf(UniqueId entryId) {
  const UserInventoryItem* entry = App::UserProfile().ConsumableInventory().Find(entryId);
  return entry ? CreateGearItem(*entry) : nullptr;
}

// As at the login, an entry of a type that this build does not know spoils nothing.
std::vector<UserInventoryItem> EntriesOf(const MetagameResponse& response) {
  // A missing or wrongly typed list throws, which keeps a bad answer from being taken for an empty
  // inventory.
  const Json& entries = response.body["inventoryItems"];
  if (!entries.IsArray())
    throw FormatError(fmt::format("The answer to {} lists no items", response.route));
  UserProfile record;
  // The items are wrapped in a profile that has nothing else, so they pass through the same reader
  // as a full profile. Calling value() turns a failed read into an exception instead of a partial
  // list.
  ReadUserProfile(record, Json::Object{{"inventoryItems", entries}}).value();
  // The explicit move is needed because a member of a local object is not moved by itself on
  // return.
  return std::move(record.inventoryItems);
}

}  // namespace

TaskPtr<bool> MetagameHandlerClient::GetInventory() {
  return CallOk({.route = "metagame.userHandler.getInventory"}, [](const Response& response) {
    App::IsRefreshInventory() = true;
    // The whole list is read before the inventory is touched, so an answer that throws leaves the
    // present entries in place. Check must precede Clear, since it compares against an inventory
    // that Clear would have emptied.
    const std::vector<UserInventoryItem> entries = EntriesOf(response);
    User::ConsumableInventory& inventory = App::UserProfile().ConsumableInventory();
    inventory.Check(entries);
    inventory.Clear();
    inventory.AddBulk(entries);
  });
}

TaskPtr<bool> MetagameHandlerClient::ConsumeInventoryItem(UniqueId entryId, UniqueId itemId) {
  // By the time of the answer, a refresh may have taken the entry away.
  auto conclude = [this, consumed = GearOf(entryId)](const Response& response) {
    UserProfile record;
    // After a refusal or an unreadable user the local inventory cannot be relied on, so it is
    // fetched anew. That fetch is only started, not awaited: the false comes back before the
    // entries are replaced.
    if (!response.succeeded || !ReadUserProfile(record, response.body["user"])) {
      GetInventory();
      return false;
    }
    CompleteDates(record);
    // The dates are completed first because this call carries the record into the profile. The
    // gear may be null if the entry was unknown when the request was made.
    ApplyConsumption(record, consumed.get(), App::UserProfile());
    return true;
  };
  // The names shift on the way: entryId is sent as itemId, and itemId as patternDecalDroneId.
  return CallWith<bool>({.route = "metagame.storeHandler.consumeInventoryItem",
                         .keys = {{"itemId", entryId}, {"patternDecalDroneId", itemId}}},
                        conclude);
}

Reply<UserDrone> MetagameHandlerClient::GiveFreeDrone() {
  return Call<UserDrone>({.route = "metagame.userHandler.getFreeDrone", .turn = Turn::Queued});
}

TaskPtr<bool> MetagameHandlerClient::FixedTankGiveReward() {
  return CallOk({.route = "metagame.userHandler.fixedTankGiveReward", .raises = true},
                [](const Response& response) {
                  // The profile takes the value that the server reports, rather than assuming true
                  // because the request succeeded.
                  App::UserProfile().SetFixedTankReward(response.Read<bool>("fixedTankGiveReward"));
                });
}
