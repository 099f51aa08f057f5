#include "commerce/offers/offer_purchase.h"

#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "data/packs/buyable_pack_data.h"
#include "engine/base/pending.h"

void App::BuyOfferedPack(std::shared_ptr<BuyablePackItem> item, Currency currency,
                         OfferResult finished) {
  Purchase(&GetInstance(), {.item = std::move(item),
                            .currency = currency,
                            .ask = Ask::Never,
                            .source = "Offer",
                            .paid = finished,
                            .failed = finished});
}

void App::BuyAsOfferPopup(std::shared_ptr<BuyablePackItem> item, Currency currency,
                          OfferResult finished) {
  Pending("the user offers");  // Each popup also shows the rewards and refreshes its manager.
  BuyOfferedPack(std::move(item), currency, std::move(finished));
}

void App::DeliverChestIfPushReceived(const BuyablePackItem&) { Pending("the special offers"); }
