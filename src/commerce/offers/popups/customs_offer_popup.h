#pragma once

#include "commerce/offers/popups/pack_offer_window.h"

// Sells the patterns and decals of a finished kill task.
class CustomsOfferPopup final : public PackOfferWindow {
 public:
  using PackOfferWindow::Setup;
  void Setup(const Def<PackItemData>& pack, DateTime endTime);

 private:
  void ShowDetails() override;

  Ref<SceneObject> _purchasedMark;
  FIELDS_AND(PackOfferWindow, _purchasedMark)
};
