#pragma once

#include "app/managers.h"
#include "commerce/offers/offer_purchase.h"
#include "data/activity/feature_records.h"

// The offers of a tank with all its upgrades. The game data lists them. Each starts for a player
// when it has been triggered, runs for its duration, and can be bought once.
class FullLevelTankController final : public Component {
 public:
  using Offer = User::OfferPackLocalData;

  static bool Enable();
  // The offers that suit this player now.
  std::vector<Offer> OtherTankFullLevelPackTrigger() const;
  // Has the server note the start of those that have not started, unless another offer sells the
  // tank now. It starts the offers of tier two by itself.
  void TryTriggerOffers();
  static bool CanTrigger(const Def<PackItemData>& pack);
  // When the offer started; none if it cannot be shown.
  std::optional<DateTime> CanDisplay(const Offer& offer) const;

  // True while an offer waits that the player has not looked at.
  bool HasNotifition() const;
  void SetAlreadyViewed(UniqueId pack);

  static bool HaveTank(const PackItemData& pack);
  static bool HasOrder(const PackItemData& pack);
  static int GetPurchaseCount(const PackItemData& pack) { return HasOrder(pack) ? 1 : 0; }
  int GetBuyableMaxPurchases(const PackItemData&) const { return 1; }
  int GetBuyableRemainingPurchases(const PackItemData& pack) const {
    return 1 - GetPurchaseCount(pack);
  }

  // Buys without a question, in the currency that the player has confirmed, and presents the tank.
  // With `closeScreen`, a successful purchase also closes the offer's popup.
  void BuyOffer(const Def<PackItemData>& pack, Currency currency, OfferResult finished,
                bool closeScreen);
  void ShowNewTankInfo(const Def<TankData>& tank, bool closeScreen);

  // True while a tank that the player has just received is on display.
  bool NewTankDisplay = false;
  Event<> OffersRefreshed;

 private:
  void OnCreated() override;
  void Deliver(const Def<PackItemData>& pack, bool closeScreen);
};
