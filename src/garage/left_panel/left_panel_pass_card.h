#pragma once

#include "platform/localization/localization_key.h"
#include "ui/widget.h"

namespace User {
struct MilitaryMeritData;
}
namespace ui {
class Meter;
}  // namespace ui

// The card in the left panel that shows the player's progress in the running battle pass.
class LeftPanelPassCard final : public ui::Widget {
 public:
  void UpdateGarageLeftPassPortInfo(bool isStart);
  // Lights the card while rewards wait.
  void PassPortEffectShow();
  // Shows or hides the picture of a gift that can be claimed.
  void PassPortShowItem(bool canClaim) { _passPortItem->SetActive(canClaim); }
  void OpenPassport();

 private:
  void Wire(Wiring& w) override;
  void ShowTheme(UniqueId eventId);
  void ShowProgress(const User::MilitaryMeritData& season, int scores);

  // The backgrounds for a player without the extra track, and for one who has it.
  Ref<Image> _normalBackground, _seniorBackground;
  Ref<Text> passportTitle, _passPortLevelText;
  Ref<ui::Meter> _needScoresSlider;
  Ref<SceneObject> _lightEffect, _passportAlert, _passPortItem;
  LocalizationKey _levelKey = "leftPanel.passLevel";
  FIELDS(_normalBackground, _seniorBackground, passportTitle, _passPortLevelText, _needScoresSlider,
         _lightEffect, _passportAlert, _passPortItem, _levelKey)
};
