// The garage's controllers that announce offers.
#pragma once

#include <vector>

#include "app/managers.h"
#include "commerce/offers/offer_purchase.h"
#include "commerce/offers/personal/full_level_tank_controller.h"
#include "commerce/offers/popups/offer_popups.h"
#include "core/definitions/def.h"
#include "data/activity/feature_records.h"
#include "metagame/records/fwd.h"

class RemoteOfferData;
class RemoteOfferItem;

// Sells the remote offers and the tank offers, and has their popups come by themselves.
class SpecialOfferController final : public Component {
 public:
  struct Config {
    // From how many battles on an offer's popup opens by itself, and after how many minutes it
    // opens again.
    int MinBattlesToAutoShow = 10, MinutesIntervalToAutoShow = 360;
    FIELDS(MinBattlesToAutoShow, MinutesIntervalToAutoShow)
  };
  static Config GetConfig();

  // What can be bought now, by priority. A lack of gems does not hide a remote offer.
  std::vector<Def<RemoteOfferData>> OffersOnSale() const;
  std::vector<Def<RemoteOfferData>> TankOffersOnSale() const;
  static bool CanAutoShowOffer(const RemoteOfferItem& item);
  static bool CanAutoShowTankOffer(const RemoteOfferItem& item);

  // The red dots of the tank offers.
  bool HasTankOfferNotifition() const;
  void SaveTankOfferShowed(UniqueId offer);
  static bool TankOfferShowed(UniqueId offer);

  // These buy an offer without asking the player again, in the currency that he has confirmed.
  void BuyOffer(std::shared_ptr<RemoteOfferItem> item, Currency currency, OfferResult finished);
  void BuyTankOffer(std::shared_ptr<RemoteOfferItem> item, Currency currency, OfferResult finished);

  Event<const RemoteOfferItem&> OfferBought, TankOfferBought;
  // Raised with each offer on sale, when it has come and when its remaining purchases may have
  // changed.
  Event<UniqueId> OfferPopupUpdated, TankOfferPopupUpdated;

 private:
  void OnCreated() override;
  // Each queues the popup of every offer that may show itself now.
  void Refresh();
  void TankOfferRefresh();

  OfferPopups _popups, _tankPopups;
};

// The popups of the running discounts and of the members' gift, and the claims of offers' rewards.
class SpecialRemoteOfferController final : public Component {
 public:
  static constexpr int VIPOfferLoginPopupMaxMun = 3;

  void TryEnqueueVIPOfferPopup();
  // Books and shows the reward, even if the window that asked has gone. The same claim is ignored
  // while it runs.
  void ClaimOfferReward(const HandlerResponses::SpecialRemoteOffer& offer,
                        std::function<void(bool claimed)> ended);

  Event<> VipOfferUpdated;
  // Raised with each discount that runs.
  Event<UniqueId> OfferPopupUpdated;

 private:
  void OnCreated() override;
  // Queues the popup of each discount, once a day.
  void Refresh();
  void ClearPopups();
  void VipOfferRefresh();
  void EnqueueVIPOfferPopup();
  void NoteVipPopup();

  int _currentVIPOfferPopupMun = 0;
  OfferPopups _loadOffers;
};

// The promotions that double what a pack gives.
class DoubleActivityController final : public Component {
 public:
  // Notes that the player has entered the store during the running promotions.
  void ClickStoreButton();
  // Whether the player has yet to look at the promotions of coins and gems.
  bool HasHardSoftNotifition() const;
  // Call this when the promotions of `App::Activity` have been fetched again.
  void UpdateTimes();
  void ShowPopup();

  // The ids of the four promotions, for the carousel and the popup.
  static UniqueId SoftCurrencyDoubleUniqueId();
  static UniqueId HardCurrencyDoubleUniqueId();
  static UniqueId AmmoCurrencyDoubleUniqueId();
  static UniqueId ChestCurrencyDoubleUniqueId();

  // Raised with whether the promotion is running now.
  Event<bool> HardDoubleChanged, SoftDoubleChanged, AmmoDoubleChanged, ChestDoubleChanged;

 private:
  void Follow(std::string_view name, Event<bool>& changed, DateTime start, DateTime end);
  Routine Watch(Event<bool>& changed, DateTime start, DateTime end);
};
