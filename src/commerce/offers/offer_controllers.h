// The garage's controllers that announce offers.
#pragma once

#include "app/managers.h"
#include "commerce/offers/offer_purchase.h"
#include "data/activity/feature_records.h"
#include "metagame/records/fwd.h"

class RemoteOfferItem;

// The offers of a tank with all its upgrades.
class FullLevelTankController final : public Component {
 public:
  bool HasNotifition() const;
  void TryTriggerOffers();
  std::vector<User::OfferPackLocalData> OtherTankFullLevelPackTrigger() const;
  // When the offer started; none if it cannot be shown.
  std::optional<DateTime> CanDisplay(const User::OfferPackLocalData& offer) const;
  void SetAlreadyViewed(UniqueId pack);
  int GetBuyableMaxPurchases(const PackItemData& pack) const;
  int GetBuyableRemainingPurchases(const PackItemData& pack) const;
  // With `closeScreen`, a successful purchase also closes the offer's popup.
  void BuyOffer(const Def<PackItemData>& pack, Currency currency, OfferResult finished,
                bool closeScreen);

  // True while a tank that the player has just received is on display.
  bool NewTankDisplay = false;
  Event<> OffersRefreshed;
};

// The popups and marks of the special offers.
class SpecialOfferController final : public Component {
 public:
  bool HasTankOfferNotifition() const;
  void TryEnqueueVIPOfferPopup();
  void SaveTankOfferShowed(UniqueId offer);
  // Both buy without a question, in the currency that the player has confirmed.
  void BuyOffer(std::shared_ptr<RemoteOfferItem> item, Currency currency, OfferResult finished);
  void BuyTankOffer(std::shared_ptr<RemoteOfferItem> item, Currency currency, OfferResult finished);
  // Ignored while a claim is running. `VipOfferUpdated` follows a claim of the VIP offer.
  using Claimed = std::function<void(const std::vector<HandlerResponses::ChestRewards>&)>;
  void ClaimOfferReward(const HandlerResponses::SpecialRemoteOffer& offer, Claimed claimed);

  Event<> VipOfferUpdated;
};

// The promotions that double what a pack gives.
class DoubleActivityController final : public Component {
 public:
  // Notes that the player has entered the store during the running promotions.
  void ClickStoreButton();
  // Whether the player has yet to look at the promotions of coins and gems.
  bool HasHardSoftNotifition() const;

  // Each tells whether its promotion is running now.
  Event<bool> HardDoubleChanged, SoftDoubleChanged, AmmoDoubleChanged, ChestDoubleChanged;
};
