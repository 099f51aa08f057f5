#pragma once

#include "commerce/offers/popups/pack_offer_window.h"

// Sells a tank with all its upgrades. A finished kill task sells its tank here too.
class FullLevelTankPopup final : public PackOfferWindow {
 public:
  using PackOfferWindow::Setup;
  // False if the offer cannot be shown any more.
  bool Setup(const User::OfferPackLocalData& offer);
  void Setup(const Def<PackItemData>& pack, DateTime endTime);

  // Opens the page of the tank's upgrades, or the tank's preview for a player who lacks it.
  void JumpToTargetTankScreen();
  // Whether a finished kill task has already opened this popup.
  static bool Showed();
  static void SaveShowed();
  // True once after the popup has shown the premium tank: its preview then opens without the offer
  // of a membership.
  static bool TakeKeepsPremiumOfferAway();

 private:
  void Wire(Wiring& w) override;
  void ShowDetails() override;

  bool _isTigerKing = false;

  Ref<SceneObject> _purchasedMark, _lockedMark;
  Ref<Button> _lookButton;
  FIELDS_AND(PackOfferWindow, _purchasedMark, _lockedMark, _lookButton)
};
