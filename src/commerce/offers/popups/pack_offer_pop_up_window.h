#pragma once

#include "commerce/offers/popups/special_offer_popup_window.h"
#include "ui/screens/keys.h"

// Offers the pack of the player's rank. Its time runs from the first showing, also over restarts.
class PackOfferPopUpWindow final : public DynamicOfferPopupWindow {
 public:
  void Init(const Def<PackItemData>& pack);

 private:
  Ref<ui::DiscountRibbon> _offPercentage;
  Ref<Image> _rankImage;
  Ref<Text> _rankTitle, _tankPower;
  FIELDS_AND(DynamicOfferPopupWindow, _offPercentage, _rankImage, _rankTitle, _tankPower)
};

// Today's pack of gems, which can be bought once.
class DailyDealOfferPopUpWindow final : public DynamicOfferPopupWindow {
 public:
  // The gate of the popup, which opens by itself at most every third day.
  static constexpr std::string_view kGate = "DailyDealOfferPopUpWindow";
  static constexpr int kDaysBetween = 3;

  // Closes itself when its deal is no longer today's.
  void Show() override;
};

namespace Windows {
// The small pack for the military rank that the player has just reached.
inline const ui::Key<PackOfferPopUpWindow> SmallRankOffer{"SmallRankOffer"};
}  // namespace Windows
