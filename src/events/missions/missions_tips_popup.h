#pragma once

#include "ui/window.h"

// Tells why a mission's shortcut leads nowhere yet, and offers the way to change that.
class MissionsTipsPopup final : public GameScreen::Window {
 public:
  // Shown when the clan could speed something up, but the player has no clan.
  void ShowHelpInfo();
  // Shown when no tank can be upgraded.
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
