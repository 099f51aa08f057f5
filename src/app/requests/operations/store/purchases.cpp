// Reports of what the player has bought. The profile has paid already, and the server is told the
// balances as they are at the call.
#include "app/clock.h"
#include "app/requests/operations/store/part_items.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/personal/first_purchase_claim.h"
#include "commerce/store/purchase_state.h"
#include "core/analytics/events/commerce/store.h"
#include "data/activity/activity.h"
#include "data/packs/buyable_pack_data.h"
#include "data/store/iap_id.h"
#include "garage/upgrades/part_upgrade_item_manager.h"
#include "metagame/records/store/orders.h"
#include "metagame/records/store/powerup_shop.h"
#include "metagame/session/metagame_handler_client.h"
#include "metagame/session/request_queue.h"
#include "profile/local_profile.h"

using HandlerResponses::Order;

// Holds what BuyItem needs for any kind of item. Most callers fill it by position, as in {"tank",
// id, currency}, so reordering the fields would change what they send. The rest then stay at their
// defaults: empty ids, a null pack and a count of 1. The type is only a view and is read again
// after the answer, so it must point at text that lives on, such as the literals used below.
struct MetagameHandlerClient::Purchase {
  std::string_view type;
  UniqueId itemId;
  Currency currency;
  // Counts only when the currency is FreeIap; see discounted in BuyItem.
  UniqueId fullPricePackId;
  // Null for anything but a pack. AfterPurchase takes that as the sign to skip the pack's
  // analytics and the first recharge.
  std::shared_ptr<BuyablePackItem> pack;
  UniqueId tokenId;
  int count = 1;
};

namespace {

// Only points and hard currency have an event; other currencies send nothing. The point balance is
// read when the answer is handled, so it may differ from the balance at the call. The first event
// names the id that was bought, the second the pack's own id.
void ReportPack(const BuyablePackItem& pack, UniqueId id, Currency currency) {
  if (currency == Currency::PointCurrency) {
    Analytics::SendPointCurrencyPaySuccess(App::UserProfile().PointCurrency(),
                                           pack.StoreInfo().PointCurrency().Value(), id.ToString());
  } else if (currency == Currency::Hard) {
    Analytics::BuyPackUseHardThinkingLOgEvent(pack.UniqueId().ToString(),
                                              pack.StoreInfo().HardCurrency().Value());
  }
}

// If no answer came, this is not a refusal: the server may have sold the item.
void NoteRefusal(const MetagameResponse& response) {
  // This only sets the flag and never clears it, so a later success does not wipe out an earlier
  // refusal.
  if (!response.succeeded && !response.body.IsNull()) App::PurchaseWasRefused() = true;
}

void NoteFirstRechargePack(const BuyablePackItem& pack) {
  User::LocalProfile& profile = App::UserProfile();
  // Only the first recharge counts, so a time that is already set ends it here. So does any pack
  // other than the one the current activity names for the bonus.
  if (profile.FirstPackRechargeTime().IsSet() ||
      pack.UniqueId() != IdOf(User::Activity::Current().newFirstRechargeBonus.buyPack))
    return;
  // Set before the event is raised, so that listeners who read the profile find the new time.
  profile.SetFirstPackRechargeTime(App::ServerTime());
  App::FirstPayRewardsChanged().Raise();
}

}  // namespace

Reply<Order> MetagameHandlerClient::BuyItem(Purchase purchase) {
  const IUser& user = Asker();
  // Chooses whose open condition is sent. For item A with full-price pack B, FreeIap sends the
  // condition of B, while any other currency, or an empty B, sends that of A. The itemId is A in
  // both cases.
  const bool discounted =
      purchase.currency == Currency::FreeIap && !purchase.fullPricePackId.IsEmpty();
  // The count goes out as text, so 3 becomes "3", and items that are not packs send "1".
  Request request{
      .route = "metagame.storeHandler.buyItem",
      .keys = {{"type", purchase.type},
               {"itemId", purchase.itemId},
               {"softCurrency", user.SoftCurrency()},
               {"hardCurrency", user.HardCurrency()},
               {"techPoints", user.TechPoints()},
               {"equippedTankTechPoints", user.EquippedTankTechPoints()},
               {"equippedTankId", user.EquippedTankId()},
               {"currencyType", GetCurrencyString(purchase.currency)},
               {"openCondition",
                user.GetDiscountOpenCondition(
                    purchase.type, discounted ? purchase.fullPricePackId : purchase.itemId)},
               {"packNum", std::to_string(purchase.count)}},
      .turn = Turn::Queued,
      .raises = true};
  if (!purchase.tokenId.IsEmpty()) request.keys.push_back({"tokenId", purchase.tokenId});
  // The purchase has its own copy of the card's id, so the choice can be cleared as soon as the
  // keys are built. A next purchase then does not pick up the same card.
  App::PartUpgradeItemManager().ResetCurrentUsePartItemType();

  // The callback uses this, so the client must still be there when the answer comes. The purchase
  // is copied in, which also keeps the pack alive.
  return CallWith<std::shared_ptr<Order>>(
      std::move(request), [this, purchase](const Response& response) {
        App::TankPartsUpdateClickCooling() = true;
        NoteRefusal(response);
        // Runs before the order is handed over, so by the time the caller sees the order, the
        // inventory has been asked for and a used card has been removed.
        if (response.succeeded) AfterPurchase(purchase);
        return response.succeeded ? response.Read<std::shared_ptr<Order>>() : nullptr;
      });
}

void MetagameHandlerClient::AfterPurchase(const Purchase& purchase) {
  if (purchase.pack && !purchase.itemId.IsEmpty())
    ReportPack(*purchase.pack, purchase.itemId, purchase.currency);
  // Only these two types skip the inventory; commander upgrades still fetch it. The returned task
  // is dropped, so nothing here waits for the inventory or learns whether it came.
  if (purchase.type != "upgrade" && purchase.type != "techUpgrade") GetInventory();
  // Only packs paid for with points get here. The recharge time is noted first, so those who
  // listen to the event already see it in the profile.
  if (purchase.pack && purchase.currency == Currency::PointCurrency) {
    NoteFirstRechargePack(*purchase.pack);
    PointBuySuccedd.Raise("");
  }
  if (!purchase.tokenId.IsEmpty()) UseUpPartItem(purchase.tokenId);
}

// This and the short methods below differ only in the type they pass. That text is sent to the
// server as it stands, and AfterPurchase compares against it too.
Reply<Order> MetagameHandlerClient::BuyTank(UniqueId id, Currency currency) {
  return BuyItem({"tank", id, currency});
}

Reply<Order> MetagameHandlerClient::BuyDecal(UniqueId id, Currency currency) {
  return BuyItem({"decal", id, currency});
}

Reply<Order> MetagameHandlerClient::BuyPattern(UniqueId id, Currency currency) {
  return BuyItem({"pattern", id, currency});
}

Reply<Order> MetagameHandlerClient::BuyDrone(UniqueId id, Currency currency) {
  return BuyItem({"drone", id, currency});
}

Reply<Order> MetagameHandlerClient::BuyTrail(UniqueId id, Currency currency) {
  return BuyItem({"trail", id, currency});
}

// One of the two types that AfterPurchase knows by name. If the text changed in only one place,
// each tech upgrade would fetch the inventory as well.
Reply<Order> MetagameHandlerClient::BuyTechUpgrade(UniqueId id, Currency currency) {
  return BuyItem({"techUpgrade", id, currency});
}

Reply<Order> MetagameHandlerClient::BuyCommanderUpstar(UniqueId id, Currency currency) {
  return BuyItem({"commanderUpstar", id, currency});
}

Reply<Order> MetagameHandlerClient::BuyCommanderUpgrade(UniqueId id, Currency currency) {
  return BuyItem({"commanderUpgrade", id, currency});
}

Reply<Order> MetagameHandlerClient::BuyTankUpgrade(UniqueId id, Currency currency,
                                                   UniqueId tokenId) {
  // Named fields are used here to pass over the pack's fields and reach tokenId. An empty tokenId
  // means no card: the key is then not sent, and nothing is taken from the inventory.
  return BuyItem({.type = "upgrade", .itemId = id, .currency = currency, .tokenId = tokenId});
}

Reply<Order> MetagameHandlerClient::BuyPack(UniqueId id, Currency currency,
                                            UniqueId fullPricePackId,
                                            std::shared_ptr<BuyablePackItem> pack, int count) {
  // The empty braces stand in the place of tokenId, as a pack is bought without a card. Without
  // them the count would land in the wrong field.
  return BuyItem({"pack", id, currency, fullPricePackId, std::move(pack), {}, count});
}

TaskPtr<bool> MetagameHandlerClient::Acknowledge(const Json& ackData) {
  // The type is the one entry that must be there. Data that is no object fails the same test, and
  // the warning then tells which of the two it was.
  if (!ackData.Contains("type")) {
    Log::Warning("{}", ackData.IsObject()
                           ? "Acknowledge ackData should have a type entry"
                           : "Acknowledge task should receive non null IDictionary parameters");
    // Nothing has been queued at this point. The caller gets a finished task holding false, not an
    // exception.
    return Framework::CompletedTask(false);
  }
  // The entries are added in the late step, when the body already has its other members and a
  // clash can be seen. The data is copied in, as the caller's object may be gone by then.
  auto addEntries = [ackData](Json& body) {
    for (const auto& [key, value] : ackData.Members()) {
      // An entry may not replace what the body holds already. The error is raised when the
      // request's turn comes, so it does not come out of the call to Acknowledge itself.
      if (body.Contains(key))
        throw ArgumentError(fmt::format("The message has a \"{}\" already", key));
      body.Set(key, value);
    }
    return true;
  };
  return CallOk(
      {.route = "metagame.metagameHandler.serverAck", .turn = Turn::Queued, .late = addEntries});
}

TaskPtr<bool> MetagameHandlerClient::SendPurchaseInfoToServer(UniqueId playerId, UniqueId buyableId,
                                                              const IapId& product) {
  return CallOk(
      {.route = "metagame.storeHandler.savePurchaseInfo",
       .keys = {
           {"playerId", playerId}, {"buyableId", buyableId}, {"iapPackId", product.ToString()}}});
}

TaskPtr<bool> MetagameHandlerClient::WillRestorePurchases() {
  return CallOk({.route = "metagame.storeHandler.willRestorePurchases"});
}

TaskPtr<bool> MetagameHandlerClient::GetIsNotSubscriptionOrder() {
  return CallOk({.route = "metagame.storeHandler.getIsNotSubscriptionOrder"},
                [](const Response& response) {
                  // The sense is turned round: isSubscription true means that the free trial is no
                  // longer open, and false means that it is.
                  App::UserProfile().SetHasVipFreeTrial(!response.Read<bool>("isSubscription"));
                });
}

// The answer knows of all that the player has bought before the call.
Reply<HandlerResponses::PowerupShop> MetagameHandlerClient::GetPowerupShop() {
  // The turn is worked out on each call, since it depends on the changes made up to that moment.
  return Call<HandlerResponses::PowerupShop>(
      {.route = "metagame.storeHandler.getPowerupShop", .turn = RequestQueue::AfterChanges()});
}

// Does not go through BuyItem, so no balances are sent, the inventory is not fetched again and no
// order comes back. What the two share is NoteRefusal, which leaves a lost answer unmarked.
TaskPtr<bool> MetagameHandlerClient::BuyPowerup(UniqueId powerupId) {
  return CallWith<bool>({.route = "metagame.storeHandler.buyPowerup",
                         .keys = {{"powerupId", powerupId}},
                         .turn = Turn::Queued},
                        [](const Response& response) {
                          NoteRefusal(response);
                          return response.succeeded;
                        });
}
