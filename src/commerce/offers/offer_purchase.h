// What the controllers of all kinds of offers share when they sell one. The order books the whole
// pack, whether or not the offer's window is still open.
#pragma once

#include <functional>
#include <memory>
#include <span>

#include "data/store/order.h"
#include "metagame/records/fwd.h"

class BuyablePackItem;
class RemoteOfferData;

// Gets the order when it has been paid or has failed, even if the window that asked has gone.
using OfferResult = std::function<void(const OrderPtr&)>;

namespace App {

// Whether the order has been paid. An `OfferResult` also gets those that have failed.
inline bool WasPaid(const OrderPtr& order) { return !order->IsFaulted() && !order->IsCancelled(); }

// Buys without a question, in the currency that the player has confirmed.
void BuyOfferedPack(std::shared_ptr<BuyablePackItem> item, Currency currency, OfferResult finished);
// Buys as the popup of a tier offer, a rank offer, a streak or the daily deal does.
void BuyAsOfferPopup(std::shared_ptr<BuyablePackItem> item, Currency currency,
                     OfferResult finished);

// Shows what a remote offer has brought, with the contents of its chests, on one page, and then its
// tank. `SendPack` and `OrderHandler` call it once for each purchase; it books nothing.
void ShowOfferPrizes(const RemoteOfferData& offer,
                     std::span<const HandlerResponses::ChestRewards> chests);
// The same after a payment with real money, for which the server has pushed the chests.
void ShowPaidOffer(const RemoteOfferData& offer);
// Opens the chest that the server has pushed for a store pack that an offer has sold for money.
void DeliverChestIfPushReceived(const BuyablePackItem& item);

}  // namespace App
