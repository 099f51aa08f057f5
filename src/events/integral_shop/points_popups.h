// Where war points come from, and the announcement of a season.
#pragma once

#include "ui/window.h"

class IntegralTokenAcquisitionPopup final : public GameScreen::Window {
 public:
  void Show() override;
  // Each leads to a source, or tells that it is closed.
  void GoStore();
  void GoPass();
  void GoWar();

 private:
  void Wire(Wiring& w) override;
  // Closes the popup if the source is open.
  bool Leave(bool isOpen);

  bool integralWarRunning = false, integralPassRunning = false, integralStoreRunning = false;

  Ref<Button> _btnGoWar, _btnGoPass, _btnGoStore;
  Ref<Text> _held;
  FIELDS_AND(GameScreen::Window, _btnGoWar, _btnGoPass, _btnGoStore, _held)
};

class IntegralShopTipPopup final : public GameScreen::Window {
 public:
  void Show() override;
  void GotoSee();

 private:
  void Wire(Wiring& w) override;

  Ref<Text> _timeStr;
  Ref<Button> _seeButton;
  FIELDS_AND(GameScreen::Window, _timeStr, _seeButton)
};
