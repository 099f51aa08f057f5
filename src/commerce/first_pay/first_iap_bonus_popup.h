#pragma once

#include "ui/window.h"

// Promises a bonus for the first payment of any kind, and hands it over afterwards.
class FirstIapBonusPopup final : public GameScreen::Window {
 public:
  // The player has paid, and has yet to collect the bonus.
  static bool CanCollect();
  // The player can collect the bonus, or can still get it because he has never paid.
  static bool IsOffered();

  void Show() override;
  void ReceiveButton();
  void GoToShop();

 private:
  void Wire(Wiring& w) override;

  Ref<Button> _collectButton, _goStoreButton;
  Ref<Text> _story, _firstIapBonusHCText, _firstIapBonusSCText, _patternTitle, _time;
  Ref<Image> _patternth;
  LocalizationKey _collectSuccess = "firstIap.collected";
  FIELDS_AND(GameScreen::Window, _collectButton, _goStoreButton, _story, _firstIapBonusHCText,
             _firstIapBonusSCText, _patternTitle, _time, _patternth, _collectSuccess)
};
