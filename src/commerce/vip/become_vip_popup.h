#pragma once

#include "ui/window.h"

// Tells that a prize has brought days of VIP.
class BecomeVipPopup final : public GameScreen::Window {
 public:
  // Nothing is shown for no days, or outside the menus.
  static void Welcome(int days);
  void Setup(int days);
  void Show() override;
  void GoToVipClubScreen();

 private:
  void Wire(Wiring& w) override;

  Ref<Text> _vipLevelText, _message;
  FIELDS_AND(GameScreen::Window, _vipLevelText, _message)
};
