/*
 * Passes presses on the sub-weapon's buttons to the tank's InputController and shows its magazine,
 * reload and lock. Setup binds the tank and calls Show, which picks the widgets for the weapon;
 * after that Update brings in a new State. The last State is kept because clicks consult it: an
 * empty magazine gives a tip instead of a shot.
 */
#include "match/hud/guns/sub_weapon_panel.h"

#include "battle/input/input_controller.h"
#include "battle/records/battle_profile.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/ammo_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "match/hud/ammo/sub_weapon_ammo_selector.h"
#include "match/hud/guns/hold_button.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SubWeaponPanel);

void SubWeaponPanel::Wire(Wiring& w) {
  w.On(_subWeaponButton->Held, [this](bool down) {
    if (Input()) Input()->SubWeaponFirePress(down);
  });
  w.Click(_subWeaponButton, &SubWeaponPanel::OnFireClicked);
  w.Click(_subWeaponReloadBtn, &SubWeaponPanel::OnReloadClicked);
  w.Click(_subWeaponLockedPanel, &SubWeaponPanel::ShowSubWeaponLockedInfo);
}

void SubWeaponPanel::Setup(TankController& tank) {
  _tank = &tank;
  _subWeaponAmmoSelector->Setup(tank);
  Show(true);
}

void SubWeaponPanel::Show(bool show) {
  const AccessoryWeapon weapon = _tank ? _tank->WeaponType() : AccessoryWeapon::Null;
  SetActive(show && weapon != AccessoryWeapon::Null);
  // The lines below read _tank, which may be null here; a null tank counts as no weapon.
  if (weapon == AccessoryWeapon::Null) return;
  const bool locked = _tank->SubWeaponLocked();
  _subWeaponLockedPanel->SetActive(locked);
  _subWeaponReloadBtn->SetActive(weapon == AccessoryWeapon::MachineGun && !locked);
  _subMachineGunAmmo->SetActive(weapon == AccessoryWeapon::MachineGun);
  _subbazookaAmmo->SetActive(weapon == AccessoryWeapon::RocketLauncher);
  _subWeaponAmmoSelector->SetActive(!locked);
  _subWeaponAmmoSelector->Refresh();
}

void SubWeaponPanel::Update(const State& state) {
  _state = state;
  // With reload 0.4 and 1.6 seconds left, the count gives way to the label for 2 seconds and the
  // image is filled to 0.4. A locked weapon shows neither, whatever its reload is.
  const bool reloading = state.reload > 0 && state.unlocked;
  _subWeaponShellsCount->SetText(fmt::to_string(state.shells));
  _subWeaponShellsCount->SetActive(state.hasMagazine && state.unlocked && !reloading);
  _subWeaponShellsCount->SetColor(state.unlocked ? _subWeaponNormalColor : _subWeaponEmptyColor);
  _subWeaponReloadTime->SetText(
      reloading ? LocalizationKey("hud.seconds").GetLocalized(std::lround(state.secondsLeft)) : "");
  _subWeaponReloadTime->SetColor(reloading ? _subWeaponEmptyColor : _subWeaponNormalColor);
  _subWeaponReloadImage->SetFillAmount(state.unlocked ? state.reload : 0);
  _subWeaponMask->SetActive(!state.unlocked);
  // The reserve stays as it was during a reload and is written anew once no time is left.
  if (state.secondsLeft <= 0) RefreshAmmoDta();
}

// While the magazine is empty, the next full one is counted as loaded: its rounds are no longer
// part of the reserve.
void SubWeaponPanel::RefreshAmmoDta() {
  if (!_tank) return;
  const int magazine = _state.maxShells != 0 ? _state.maxShells : _tank->MaxSubWeaponShells();
  // With 12 rounds in a magazine of 30 this passes 12, with 0 it passes 30.
  _subWeaponAmmoSelector->ShowReserve(_state.shells != 0 ? _state.shells : magazine);
}

InputController* SubWeaponPanel::Input() const {
  return _tank ? _tank->InputController().Get() : nullptr;
}

void SubWeaponPanel::OnFireClicked() {
  if (_state.shells < 1) return FireCannonballInsufficientTips();
  if (Input()) Input()->SubWeaponFireTap();
}

void SubWeaponPanel::OnReloadClicked() {
  // Only the tip depends on the reserve; the press goes to the input either way.
  if (_state.reload <= 0 && !_subWeaponAmmoSelector->HasReserve())
    ShowReloadCannonballInsufficientTips();
  if (Input()) Input()->SubWeaponReloadPress();
}

void SubWeaponPanel::SubWeaponReloadTip(std::string text) {
  _tipText->SetText(std::move(text));
  _tipGo->SetActive(true);
  _subWeaponFireErrTip->SetActive(false);
  // Without this, the timer of an earlier tip would hide the new one too soon.
  CancelInvoke("TipInvoke");
  Invoke("TipInvoke", 1, [this] { _tipGo->SetActive(false); });
}

void SubWeaponPanel::FireCannonballInsufficientTips() {
  // A further click while the tip is up doesn't prolong it: it goes 1.5 seconds after the first.
  if (IsInvoking("HideFireTip")) return;
  _subWeaponFireErrTip->SetActive(true);
  Invoke("HideFireTip", 1.5f, [this] { _subWeaponFireErrTip->SetActive(false); });
}

void SubWeaponPanel::ShowSubWeaponLockedInfo() {
  if (!_tank || !_tank->Tank()) return;
  const int level = _tank->Tank()->Data()->AccessoryWeaponUnlockLevelInfo().Turret();
  SubWeaponReloadTip(_subWeaponLockedKey.GetLocalized(level));
}
