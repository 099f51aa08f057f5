// Claiming an order whose delivery took time, and shortening that time.
#include "app/requests/operations/store/part_items.h"
#include "app/services.h"
#include "commerce/store/purchase_state.h"
#include "core/analytics/events/progression.h"
#include "data/missions/new_mission_data.h"
#include "data/store/order.h"
#include "data/tanks/tank_upgrades.h"
#include "events/missions/missions_manager.h"
#include "garage/upgrades/part_upgrade_item_manager.h"
#include "metagame/records/store/orders.h"
#include "metagame/session/metagame_handler_client.h"

namespace {

// Goes by the run-time type of what the order buys, so a class derived from Kind counts too. An
// order of another kind, or one whose Buyable is null, gives false, since dynamic_cast yields null
// for both.
template <class Kind>
bool IsFor(const StoreOrder& order) {
  return dynamic_cast<const Kind*>(order.Buyable().get());
}

// The order gets its id from the answer to its purchase, which may still be ahead in the queue. One
// whose purchase has failed has none, and nothing is sent for it.
bool NameOrder(Json& body, const StoreOrder& order) {
  if (order.UniqueId().IsEmpty()) return false;
  // Only orders for part upgrades name a type. For others the body gets just the orderId.
  if (IsFor<BuyablePartUpgrade>(order)) body.Set("type", "xspeed");
  body.Set("orderId", order.UniqueId());
  return true;
}

}  // namespace

// Takes one card on each call, so calling it twice for one answer would take two. The claims below
// and AfterPurchase in purchases.cpp call it only after a success.
void UseUpPartItem(UniqueId tokenId) {
  PartUpgradeItemManager& items = App::PartUpgradeItemManager();
  items.RemovePartItemForInventory(tokenId, 1);
  items.UseItemArticleBlackTip(tokenId);
  items.ClosePartItemPop();
  Analytics::UsePartItemThinkingLogEvent(tokenId);
}

// Moves the missions on once a claim has succeeded. Each test stands alone, with no else, so an
// item that is of two of these kinds counts for both.
void MetagameHandlerClient::StoreItemForMission(const StoreOrder& order) {
  if (IsFor<BuyableTechTreeUpgrade>(order))
    App::MissionsManager().UpDateNewMissionProgress(NewMissionType::NEWUPGRADETECH, 0);
  if (IsFor<BuyablePartUpgrade>(order))
    App::MissionsManager().UpDateNewMissionProgress(NewMissionType::NEWUPGRADETANK, 0);
  // The server has counted the upgrade for the main mission.
  if (IsFor<BuyableTankUpgrade>(order)) App::MissionsManager().OnServerSyncDoneUpdateMainMission();
}

TaskPtr<bool> MetagameHandlerClient::ClaimOrder(OrderPtr order, DateTime claimedAt,
                                                std::function<void(StoreOrder&)> beginClaim) {
  // The chosen card is read now and kept by value. The choice may change while the request waits
  // in the queue, and the callback below resets it.
  const UniqueId tokenId = App::PartUpgradeItemManager().TypeGetId();
  // The claim time and the balance are fixed at the call. Only what depends on the purchase's
  // answer is left to the late step.
  Request request{
      .route = "metagame.storeHandler.claimItem",
      .keys = {{"timestamp", ToServerTime(claimedAt)}, {"hardCurrency", Asker().HardCurrency()}},
      .turn = Turn::Queued,
      .raises = true};
  if (!tokenId.IsEmpty()) request.keys.push_back({"tokenId", tokenId});
  // beginClaim runs when the request's turn comes, and only after the order has its id. An order
  // whose purchase failed therefore never begins its claim. The captured pointer keeps the order
  // alive until then.
  request.late = [order, beginClaim = std::move(beginClaim)](Json& body) {
    if (!NameOrder(body, *order)) return false;
    if (beginClaim) beginClaim(*order);
    return true;
  };

  // The click cooling and the reset of the chosen card follow a refusal as well as a success.
  // Missions move and the card is used up only on success, and the card only if one was chosen at
  // the call.
  return CallWith<bool>(std::move(request), [order, tokenId](const Response& response) {
    App::TankPartsClaimClickCooling() = true;
    if (response.succeeded) StoreItemForMission(*order);
    if (response.succeeded && !tokenId.IsEmpty()) UseUpPartItem(tokenId);
    App::PartUpgradeItemManager().ResetCurrentUsePartItemType();
    return response.succeeded;
  });
}

TaskPtr<bool> MetagameHandlerClient::ClaimOrderForPartItem(UniqueId tokenId, OrderPtr order) {
  // The card comes as an argument here, so the manager's choice can be cleared at once. ClaimOrder
  // reads that choice and clears it only with the answer.
  App::PartUpgradeItemManager().ResetCurrentUsePartItemType();
  Request request{.route = "metagame.storeHandler.useTokenBenefits",
                  .keys = {{"tokenId", tokenId}},
                  .turn = Turn::Queued,
                  .raises = true,
                  .late = [order](Json& body) { return NameOrder(body, *order); }};

  return CallWith<bool>(std::move(request), [order, tokenId](const Response& response) {
    App::TankPartsClaimClickCooling() = true;
    if (!response.succeeded) return false;
    if (const auto times = FromJson<HandlerResponses::OrderDataInfo>(response.body)) {
      // Each time is replaced only if the answer has it. With deliverTime alone, the order gets a
      // new delivery time and keeps its old deliverTimeNoVip.
      if (times->deliverTimeNoVip) order->SetDeliverTimeNoVip(times->deliverTimeNoVip);
      if (times->deliverTime) order->SetDeliverTime(times->deliverTime);
      StoreItemForMission(*order);
    }
    // Outside the test above, because the server has accepted the card whether or not the new
    // times could be read.
    UseUpPartItem(tokenId);
    return true;
  });
}
