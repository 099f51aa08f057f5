#include "commerce/offers/offer_controllers.h"

#include "data/packs/pack_item_data.h"
#include "data/packs/remote_offer_data.h"
#include "engine/base/pending.h"

LIVES_WITH_GARAGE(FullLevelTankController);
LIVES_WITH_GARAGE(SpecialOfferController);
LIVES_WITH_GARAGE(DoubleActivityController);

bool FullLevelTankController::HasNotifition() const {
  Pending("the full-level tank offers");
  return false;
}

bool SpecialOfferController::HasTankOfferNotifition() const {
  Pending("the special offers");
  return false;
}

void SpecialOfferController::TryEnqueueVIPOfferPopup() { Pending("the special offers"); }

void DoubleActivityController::ClickStoreButton() { Pending("the double promotions"); }

void FullLevelTankController::TryTriggerOffers() { Pending("the full-level tank offers"); }

bool DoubleActivityController::HasHardSoftNotifition() const {
  Pending("the double promotions");
  return false;
}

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

void SpecialOfferController::SaveTankOfferShowed(UniqueId) { Pending("the special offers"); }

void SpecialOfferController::ClaimOfferReward(const HandlerResponses::SpecialRemoteOffer&,
                                              Claimed) {
  Pending("the special offers");
}

int FullLevelTankController::GetBuyableMaxPurchases(const PackItemData&) const {
  Pending("the full-level tank offers");
  return 1;
}

int FullLevelTankController::GetBuyableRemainingPurchases(const PackItemData&) const {
  Pending("the full-level tank offers");
  return 1;
}

void FullLevelTankController::BuyOffer(const Def<PackItemData>& pack, Currency currency,
                                       OfferResult finished, bool) {
  Pending("the full-level tank offers");  // It also completes the tank and presents it.
  App::BuyOfferedPack(pack->CreatePackItem(), currency, std::move(finished));
}

void SpecialOfferController::BuyOffer(std::shared_ptr<RemoteOfferItem> item, Currency currency,
                                      OfferResult finished) {
  Pending("the special offers");  // It also reports the purchase and shows its toast.
  App::BuyOfferedPack(std::move(item), currency, std::move(finished));
}

void SpecialOfferController::BuyTankOffer(std::shared_ptr<RemoteOfferItem> item, Currency currency,
                                          OfferResult finished) {
  Pending("the special offers");  // It also shows the offer's contents.
  App::BuyOfferedPack(std::move(item), currency, std::move(finished));
}
