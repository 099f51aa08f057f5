#pragma once

#include "app/managers.h"
#include "data/store/discount_offer.h"

// Follows the discounts that the server gives the player. The bottom bar marks their buttons, and
// once a day a popup tells of them.
class DiscountOffersController final : public Component {
 public:
  // The section "DiscountOffers" of the remote configuration.
  struct Config {
    int BattlesToShowInterstitials = 10, MinutesIntervalToShowInterstitials = 120;
    FIELDS(BattlesToShowInterstitials, MinutesIntervalToShowInterstitials)
  };

  // Raised when the marks may have changed.
  Event<> Refreshed;

  static Config GetConfig();
  // The offer that runs now; null without one, and for a player who does not meet its conditions,
  // as its prices do not count for him.
  static std::shared_ptr<const DiscountOffer> PresentOffer();
  void Refresh();
  // The figure for the button of this kind; null without one.
  static std::shared_ptr<const IDiscount> TagOf(DiscountOffer::Type type);
  void ShowInterstitial(const std::shared_ptr<const DiscountOffer>& offer);
  static bool CanShowInterstitial(const DiscountOffer& offer);

 private:
  void OnCreated() override;
  static bool MayAnnounce(const DiscountOffer& offer);
};
