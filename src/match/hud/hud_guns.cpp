// What the player's tank tells of its guns, handed on to the sight and the buttons.
#include "app/menu_flags.h"
#include "app/session.h"
#include "battle/audio/battle_audio.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/ammo_data.h"
#include "data/gear/skill_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "match/hud/ammo/ammo_selector.h"
#include "match/hud/bars/local_life_bar.h"
#include "match/hud/game_hud.h"
#include "match/hud/guns/gun_controls.h"
#include "match/hud/guns/reload_rings.h"
#include "match/hud/guns/scope_view.h"
#include "match/hud/guns/sight_aim.h"
#include "match/hud/guns/sub_weapon_panel.h"
#include "match/hud/status/game_time_panel.h"
#include "match/hud/tips/battle_tips.h"
#include "match/minimap/minimap_controller.h"
#include "match/scores/battle_player_info_panel.h"
#include "match/scores/scores_window.h"
#include "profile/local_profile.h"

// Hands the tank to each part that shows its guns and binds its choice of ammunition to
// UpdateSelectedAmmo. The ammunition already selected goes straight to the gun controls and so
// passes by the tutorial step in that method.
void GameHud::SetupGuns(TankController& tank, SceneObject& aim) {
  _sightAim->SetTarget(aim, false);
  _sightAim->SetUp(tank);
  _sightAimFixed->SetActive(true);
  _scopeView->Setup(tank);
  _gunControls->Setup(tank);
  tank.EventSelectedAmmo.Bind(this, &GameHud::UpdateSelectedAmmo);
  // Only a choice of the player ends the tutorial's hint, and not the ammunition that the tank
  // starts with.
  if (const Def<AmmoData> ammo = tank.SelectedAmmo()) _gunControls->ShowAmmo(*ammo);
  _ammoSelector->Setup(tank);
}

void GameHud::ShowBattleControls(bool show) {
  _gunControls->ShowScopeButton(show);
  _gunControls->ShowShotButton(show);
  _gunControls->SubWeapon().Show(show);
  // The buttons are arranged by the tank's second weapon even when they are being hidden. Without
  // a local player they are arranged as for a tank that has none.
  _gunControls->ArrangeFor(_localPlayer && _localPlayer->WeaponType() != AccessoryWeapon::Null);
  _joystick->SetActive(show);
  _sightAim->SetActive(show);
  _sightAimFixed->SetActive(show);
  _localLifeBar->SetActive(show);
  // The drawer is closed in both cases, so it does not come back open when the selector is shown
  // again.
  _ammoSelector->CloseSelector();
  // The selector stays hidden during battle too unless the profile reports this unlock.
  _ammoSelector->SetActive(show && App::UserProfile().UnlockedAmmoFilterVIP());
}

void GameHud::ShowSightAim() {
  _sightAim->Show();
  _sightAimFixed->SetActive(true);
}

void GameHud::HideSightAim() {
  _sightAim->Hide();
  _sightAimFixed->SetActive(false);
}

void GameHud::ResetAim() { _sightAim->SetAimToTarget(); }
GunControls& GameHud::Guns() const { return *_gunControls; }
SceneObject* GameHud::AimingAt() const { return _sightAim->HitObject(); }

// The hit is stored every time, since the bonus depends on the side that it touches.
void GameHud::UpdateRaycastHit(const RaycastHit* hit) {
  // Must be read before SetHit, which replaces the hit from which the sight tells its tank.
  TankController* before = _sightAim->HitTank();
  _sightAim->SetHit(hit);
  TankController* aimedAt = _sightAim->HitTank();
  // The outline changes only when the aim moves to another tank or off one, and not for each new
  // hit on the same tank.
  if (aimedAt == before) return;
  if (before) before->RemoveOutline();
  // The flag is true for a tank of another team than the local player's. Going from one tank to
  // the next takes the old outline away first, and aiming at bare ground only takes it away.
  if (aimedAt) aimedAt->ApplyOutline(aimedAt->Team() != _localPlayerTeam);
}

void GameHud::HitMe(float degrees) { _hitMarker->HitMe(degrees); }
void GameHud::SetHoldActive(bool holding) { _gunControls->ShowHold(holding); }
void GameHud::FireSoundEffect() { Audio().TankFiredEffect(); }

void GameHud::UpdateReload(float percent, int shellsBefore, int shells, int maxShells, bool) {
  if (!_localPlayer) return;
  // The gun controls and the rings around the sight get the same values, so both show the same
  // state of the magazine.
  const Magazine magazine{
      .reload = percent,
      .shells = shells,
      .maxShells = maxShells,
      .extraInRings = _localPlayer->PregressUiShowShells(),
      .extraMarked = _localPlayer->AmmoutUiShowShells(),
      .hasSecondRing = _skillDataForDilatation && _localPlayer->HasSkill(*_skillDataForDilatation)};
  _gunControls->ShowMagazine(magazine);
  _sightAim->Rings().Show(magazine);
  // Only a gain in shells is heard: going from 2 to 3 plays the sound, while a shot from 3 to 2 or
  // an unchanged count does not.
  if (shells > shellsBefore) Audio().PlayReloadSound();
}

void GameHud::SetSecondaryReload(bool active) {
  // The reload rings exist twice, at the gun controls and at the sight, and must be switched
  // together.
  _gunControls->Rings().SetSecondaryReload(active);
  _sightAim->Rings().SetSecondaryReload(active);
}

void GameHud::UpdateCharge(float charge, bool canFire) {
  _gunControls->UpdateCharge(charge, canFire);
}
void GameHud::ChargeClose() { _gunControls->ChargeClose(); }

void GameHud::UpdateScope(bool active, int level, int maxLevel) {
  _gunControls->ShowScope(active, level, maxLevel);
  // The second argument is true only outside a respawn and when the tip about turning the tank is
  // not open.
  _scopeView->Show(active, !_isRespwan && !App::OpenTankRotationTip());
  Audio().ToggleScope(active);
}

bool GameHud::ScopeEnable() const { return _scopeView->IsShown(); }
void GameHud::HideTankIcon() { _scopeView->HideTankIcon(); }

void GameHud::UpdateSubWeaponReload(float percent, int shells, bool unlocked, bool hasMagazine,
                                    float delay, int maxShells, bool locked) {
  // Either flag can block the weapon: it counts as unlocked only if `unlocked` is true and
  // `locked` is false. The delay is passed on as the seconds left.
  _gunControls->SubWeapon().Update({.reload = percent,
                                    .secondsLeft = delay,
                                    .shells = shells,
                                    .maxShells = maxShells,
                                    .unlocked = unlocked && !locked,
                                    .hasMagazine = hasMagazine});
}

float GameHud::RemainingLoadingTimeOfMachineGun() const {
  // This is the panel's `reload`, the field that UpdateSubWeaponReload fills from `percent` and
  // not from `delay`.
  return _gunControls->SubWeapon().Current().reload;
}

// While the player chooses his next tank the controls stay away; the respawn brings them back.
void GameHud::OnUpdateSubWeaponInfo(TankController& tank) {
  // News of other players' tanks is ignored. The own tank is ignored only while the HUD panel is
  // active and the tank switching is shown, both at once.
  if (!tank.IsOwnTank() || (_hudPanel->ActiveSelf() && IsTankSwitchingShown())) return;
  _gunControls->Setup(tank);
}

void GameHud::RefreshSubWeaponAmmoAmout() { _gunControls->SubWeapon().RefreshAmmoDta(); }
void GameHud::LoadGunTip() { _gunControls->SubWeapon().LoadGunTip(); }

void GameHud::ShowShotButton() { _gunControls->ShowShotButton(true); }
void GameHud::HideShotButton() { _gunControls->ShowShotButton(false); }
void GameHud::ShowScopeButton() { _gunControls->ShowScopeButton(true); }
void GameHud::HideScopeButton() { _gunControls->ShowScopeButton(false); }

void GameHud::HideSubWeapon() {
  _gunControls->SubWeapon().Show(false);
  // With the second weapon gone, the remaining buttons are arranged as for a tank without one.
  _gunControls->ArrangeFor(false);
}

// ShowBattleControls brings back only the second weapon from this. The panels and buttons switched
// off below have to be turned on elsewhere.
void GameHud::ShowControlsOnly() {
  HideSubWeapon();
  _battlePlayerInfoPanel->SetActive(false);
  _scoresWindow->SetActive(false);
  _scoresButton->SetActive(false);
  _settingsButton->SetActive(false);
  _networkPanel->SetActive(false);
  _mapRevenge->SetActive(false);
  _battleTips->SetActive(false);
}

void GameHud::HideAmmoSelector() { _ammoSelector->CloseSelector(); }

void GameHud::UpdateAmmo() {
  _ammoSelector->Refresh();
  ScoresRefresh(false);
}

void GameHud::UpdateSelectedAmmo(const Def<AmmoData>& ammo) {
  // Empty ammunition is ignored, so the controls keep showing the last choice.
  if (!ammo) return;
  _gunControls->ShowAmmo(*ammo);
  // InitDefaultAmmo runs at each valid choice because it stands first. The tutorial follows only
  // if it returns false and the ammunition bar may be closed.
  if (!_ammoSelector->InitDefaultAmmo() && AmmoSelector::CanCloseAmmosBar())
    SetUpAmmoTutorial(*ammo);
}

void GameHud::OnAmmoDrawerMoved(bool open) {
  // An open drawer hides both displays. On closing, the bounty war display returns only for a
  // living player, and SetIntegralPanel itself limits the counter to its own mode.
  SetOpenBountyWarWinningDisplay(!open && _localPlayer && _localPlayer->IsAlive());
  SetIntegralPanel(!open);
}
