// Turns orders, buyables and offers into the plain records that the analytics events take.
#pragma once

#include "core/analytics/events/commerce/offers.h"
#include "core/analytics/events/commerce/store.h"
#include "data/store/order.h"

namespace HandlerResponses {
struct ChestRewards;
struct OfferStreakFinalPrize;
struct UserOfferMetadata;
}  // namespace HandlerResponses

namespace Analytics {

Goods GoodsOf(const IBuyable& buyable);
Goods GoodsOf(const StoreOrder& order);
TierOffer TierOfferOf(const HandlerResponses::UserOfferMetadata& offer);
Chest ChestOf(const HandlerResponses::ChestRewards& rewards);
StreakPrize StreakPrizeOf(const HandlerResponses::OfferStreakFinalPrize& prize);
// `items` are the rows of the currency alert; a row may be null.
PackAlert PackAlertOf(const std::vector<std::shared_ptr<IBuyable>>& items, Currency currency,
                      int desiredObjectCost, Text source);

// A purchase has ended. No event carries the reason of a failure; it is only logged.
void ItemPurchased(const StoreOrder& order, bool successful, Text failedReason = {});
void ItemPurchased(const IBuyable& item, Currency currency, bool successful,
                   Text failedReason = {});
// The same in the item's default currency.
void ItemPurchased(const IBuyable& item, bool successful, Text failedReason = {});

}  // namespace Analytics
