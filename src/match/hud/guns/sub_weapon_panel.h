/*
 * Declares the sub-weapon's panel and the State that feeds it. Setup gives it a tank and Update a
 * whole new State; between updates the panel answers clicks and RefreshAmmoDta from the copy it
 * holds.
 */
#pragma once

#include "battle/fwd.h"
#include "engine/math/color.h"
#include "match/hud/hud_panel.h"
#include "platform/localization/localization_key.h"

class HoldButton;
class InputController;
class SubWeaponAmmoSelector;

// The trigger of the machine gun or the rockets, with its magazine, its reload button and its tips.
class SubWeaponPanel final : public HudPanel {
 public:
  struct State {
    // `reload` falls from 1 to 0.
    float reload = 0, secondsLeft = 0;
    // With a maxShells of 0, RefreshAmmoDta asks the tank for the size of the magazine.
    int shells = 0, maxShells = 0;
    // Without hasMagazine the count of shells stays hidden, even when the weapon is unlocked.
    bool unlocked = false, hasMagazine = false;
  };

  void Setup(TankController& tank);
  // Takes the kind of weapon and its lock from the tank. Without a weapon it stays hidden.
  void Show(bool show);
  void Update(const State& state);
  const State& Current() const { return _state; }
  void RefreshAmmoDta();

  void LoadGunTip() { SubWeaponReloadTip(_loadGunKey.GetLocalized()); }
  void ShelShortageKey() { SubWeaponReloadTip(_shellShortageKey.GetLocalized()); }
  // Shows the text for one second and takes down the tip about firing; a new text starts the
  // second again.
  void SubWeaponReloadTip(std::string text);
  void FireCannonballInsufficientTips();
  void ShowReloadCannonballInsufficientTips() { _subWeaponReloadErrTip->SetActive(true); }
  void ShowSubWeaponLockedInfo();

 private:
  void Wire(Wiring& w) override;
  InputController* Input() const;
  void OnFireClicked();
  void OnReloadClicked();

  Ref<HoldButton> _subWeaponButton;
  Ref<Button> _subWeaponReloadBtn, _subWeaponLockedPanel;
  Ref<Image> _subWeaponReloadImage, _subWeaponMask, _subMachineGunAmmo, _subbazookaAmmo;
  Ref<Text> _subWeaponShellsCount, _subWeaponReloadTime, _tipText;
  Ref<SceneObject> _tipGo, _subWeaponFireErrTip, _subWeaponReloadErrTip;
  Ref<SubWeaponAmmoSelector> _subWeaponAmmoSelector;
  Color _subWeaponNormalColor, _subWeaponEmptyColor;
  LocalizationKey _loadGunKey = "hud.subWeapon.loading", _shellShortageKey = "hud.subWeapon.empty";
  LocalizationKey _subWeaponLockedKey = "hud.subWeapon.locked";

  // Null until Setup; till then Show hides the panel and Input() gives null.
  Ref<TankController> _tank;
  State _state;
  // _tank and _state aren't listed: Setup and Update fill them while the panel is in use.
  FIELDS(_subWeaponButton, _subWeaponReloadBtn, _subWeaponLockedPanel, _subWeaponReloadImage,
         _subWeaponMask, _subMachineGunAmmo, _subbazookaAmmo, _subWeaponShellsCount,
         _subWeaponReloadTime, _tipText, _tipGo, _subWeaponFireErrTip, _subWeaponReloadErrTip,
         _subWeaponAmmoSelector, _subWeaponNormalColor, _subWeaponEmptyColor, _loadGunKey,
         _shellShortageKey, _subWeaponLockedKey)
};
