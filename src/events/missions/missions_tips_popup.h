#pragma once

#include "ui/window.h"

// Tells why a mission's shortcut leads nowhere yet, and offers the way to change that.
class MissionsTipsPopup final : public GameScreen::Window {
 public:
  // The clan can speed something up: to a player without a clan this offers the clans.
  void ShowHelpInfo();
  // No tank can be upgraded.
  void ShowTankInfo();
  void ShowTankStore();
  void ShowSocialScreen();

 private:
  void Wire(Wiring& w) override;
  void ShowOnly(bool aboutTanks, bool canClose);

  Ref<SceneObject> _helpMessagePanel, _buyTankMessagePanel;
  Ref<Button> _okButton, _joinLegionButton, _buyTankButton;
  FIELDS_AND(GameScreen::Window, _helpMessagePanel, _buyTankMessagePanel, _okButton,
             _joinLegionButton, _buyTankButton)
};
