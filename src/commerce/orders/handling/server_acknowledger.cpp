/*
 * Sends the item's acknowledgement data to the server and writes the answer into the item, so that
 * a refusal turns into a fault of the order.
 */
#include "commerce/orders/handling/server_acknowledger.h"

#include "app/session.h"
#include "commerce/piggy_bank/piggy_bank_manager.h"
#include "data/packs/pack_item_data.h"
#include "metagame/session/metagame_handler_client.h"

LIVES_WITH_APPLICATION(ServerAcknowledger);

void ServerAcknowledger::Ack(const OrderPtr& order, IAckable& item) {
  // The captured order keeps `item` alive.
  App::GetMetagameHandlerClient()
      .Acknowledge(GetAckRequestData(item))
      ->OnFinished(this, [order, &item](auto& answer) {
        // A request without a result counts as a refusal, so the order faults then too.
        item.SetAcked(answer.ResultOr(false));
        if (!item.Acked()) order->Fault(OrderError::AckMismatch);
      });
}

Json ServerAcknowledger::GetAckRequestData(const IAckable& item) {
  const auto* pack = dynamic_cast<const PackItem*>(&item);
  if (!pack || pack->Category() != PackCategory::PiggyBank) return Json::Object{};
  return App::PiggyBankManager().GetAckRequestData();
}
