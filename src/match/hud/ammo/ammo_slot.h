/*
 * Declares the button for one main-gun shell: its owner calls Setup, then Refresh as the count
 * changes, and listens for the tap.
 */
#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "match/hud/hud_panel.h"
#include "platform/localization/localization_key.h"

// One kind of shell for the main gun, with how many are left.
class AmmoSlot final : public HudPanel {
 public:
  // Carries the slot's shell. While it has no handlers, a tap does nothing and leaves the tutorial
  // hint up.
  Event<const Def<AmmoData>&> OnSelected;

  // At three shells or fewer it warns.
  void Setup(Def<AmmoData> ammo, int ammoNumber);
  // Changes the number and the empty background, but not the warning colour, which Setup chose.
  void Refresh(int amount);
  void Select();
  void ShowAmmoTutorial(bool canShow);
  const Def<AmmoData>& Ammo() const { return _ammo; }

 private:
  void Wire(Wiring& w) override;
  void ShotAnimController(bool low);
  void SetupName(bool unlocked);

  // `_placeholderAmount` takes the place of `_amount` for the standard shell, whose count is not
  // shown.
  Ref<Image> _border, _thumbnail, _placeholderAmount, _deactivatedBg;
  Ref<Text> _amount, _name, _lockTipsText;
  Ref<Animator> _numberShotAnim, _ShootingBreathingAnim;
  Ref<SceneObject> _lockedPanel, _ammoTutorialObj;
  LocalizationKey _ammoSAP = "hud.ammo.sap", _ammoAP = "hud.ammo.ap", _ammoHE = "hud.ammo.he";
  LocalizationKey _ammoRocket = "hud.ammo.rocket", _ammoEM = "hud.ammo.em";
  LocalizationKey _ammoKill = "hud.ammo.clan", _ammoSB = "hud.ammo.sb";
  LocalizationKey _ammoStandard = "hud.ammo.standard", lockedLevelKey = "hud.ammo.lockedLevel";
  Def<AmmoData> _ammo;
  FIELDS(_border, _thumbnail, _placeholderAmount, _deactivatedBg, _amount, _name, _lockTipsText,
         _numberShotAnim, _ShootingBreathingAnim, _lockedPanel, _ammoTutorialObj, _ammoSAP, _ammoAP,
         _ammoHE, _ammoRocket, _ammoEM, _ammoKill, _ammoSB, _ammoStandard, lockedLevelKey)
};
