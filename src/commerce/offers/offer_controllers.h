// The garage's controllers that announce offers.
#pragma once

#include "app/managers.h"

// The offers of a tank with all its upgrades.
class FullLevelTankController final : public Component {
 public:
  bool HasNotifition() const;
  void TryTriggerOffers();

  // True while a tank that the player has just received is on display.
  bool NewTankDisplay = false;
  Event<> OffersRefreshed;
};

// The popups and marks of the special offers.
class SpecialOfferController final : public Component {
 public:
  bool HasTankOfferNotifition() const;
  void TryEnqueueVIPOfferPopup();
};

// The promotions that double what a pack gives.
class DoubleActivityController final : public Component {
 public:
  // Notes that the player has entered the store during the running promotions.
  void ClickStoreButton();
  // Whether the player has yet to look at the promotions of coins and gems.
  bool HasHardSoftNotifition() const;
};
