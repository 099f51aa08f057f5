// What the controllers of all kinds of offers share when they sell one.
#pragma once

#include <functional>
#include <memory>

#include "data/store/order.h"

class BuyablePackItem;

// Gets the order when it has been paid or has failed, even if the window that asked has gone.
using OfferResult = std::function<void(const OrderPtr&)>;

namespace App {

// Buys without a question, in the currency that the player has confirmed.
void BuyOfferedPack(std::shared_ptr<BuyablePackItem> item, Currency currency, OfferResult finished);
// Buys as the popup of a tier offer, a rank offer, a streak or the daily deal does.
void BuyAsOfferPopup(std::shared_ptr<BuyablePackItem> item, Currency currency,
                     OfferResult finished);
// Opens the chest that the server has pushed for an offer that was paid with money.
void DeliverChestIfPushReceived(const BuyablePackItem& item);

}  // namespace App
