#include "commerce/offers/offer_controllers.h"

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
