/*
 * Answers questions about full-level tank offers with fixed values: no notification, no offers, no
 * display date and one purchase for a pack. Each method also reports the feature through Pending.
 * Only BuyOffer passes work on, to the general purchase of offered packs.
 */
#include "commerce/offers/offer_controllers.h"

#include "data/packs/pack_item_data.h"
#include "data/packs/remote_offer_data.h"
#include "engine/base/pending.h"

LIVES_WITH_GARAGE(FullLevelTankController);

bool FullLevelTankController::HasNotifition() const {
  Pending("the full-level tank offers");
  return false;
}

void FullLevelTankController::TryTriggerOffers() { Pending("the full-level tank offers"); }

std::vector<User::OfferPackLocalData> FullLevelTankController::OtherTankFullLevelPackTrigger()
    const {
  Pending("the full-level tank offers");
  return {};
}

std::optional<DateTime> FullLevelTankController::CanDisplay(const User::OfferPackLocalData&) const {
  Pending("the full-level tank offers");
  return {};
}

void FullLevelTankController::SetAlreadyViewed(UniqueId) { Pending("the full-level tank offers"); }

int FullLevelTankController::GetBuyableMaxPurchases(const PackItemData&) const {
  Pending("the full-level tank offers");
  return 1;
}

int FullLevelTankController::GetBuyableRemainingPurchases(const PackItemData&) const {
  Pending("the full-level tank offers");
  return 1;
}

// Creates a new item from the pack for this purchase, so pack must not be null. The callback is
// moved on to App::BuyOfferedPack, and the unnamed last argument has no effect.
void FullLevelTankController::BuyOffer(const Def<PackItemData>& pack, Currency currency,
                                       OfferResult finished, bool) {
  Pending("the full-level tank offers");  // It also completes the tank and presents it.
  App::BuyOfferedPack(pack->CreatePackItem(), currency, std::move(finished));
}
