#pragma once

#include "commerce/offers/popups/pack_offer_window.h"

class PackItem;

// Sells the pack of a tier of tanks.
class TierOfferPopUpWindow final : public PackOfferWindow {
 public:
  using PackOfferWindow::Setup;
  void Setup(const PackItem& pack);
  void Show() override;

 private:
  void OnCreated() override;
  void ShowDetails() override;

  LocalizationKey _valueKey = "store.timesValue";
  FIELDS_AND(PackOfferWindow, _valueKey)
};
