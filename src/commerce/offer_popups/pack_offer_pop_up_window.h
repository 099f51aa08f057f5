#pragma once

#include "commerce/offer_popups/special_offer_popup_window.h"

// Offers the pack of the player's rank. Its time runs from the first showing, also over restarts.
class PackOfferPopUpWindow final : public DynamicOfferPopupWindow {
 public:
  void Init(const Def<PackItemData>& pack);
};

// Today's pack of gems, which can be bought once.
class DailyDealOfferPopUpWindow final : public DynamicOfferPopupWindow {
 public:
  // Closes itself when its deal is no longer today's.
  void Show() override;
};
