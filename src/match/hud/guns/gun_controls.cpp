/*
 * Turns touches on the fire and scope buttons into calls on the tank's InputController, and draws
 * the gun's shells, reload, ammunition, scope level and charge. Setup must come first for the
 * buttons to work: until then Input() gives null and their touches are dropped. A press on fire
 * can shoot in two ways, by being held or by the click at its end, and _firedByHolding carries the
 * choice from OnFireHeld to OnFireClicked. The Show methods keep nothing of what they are given;
 * they only set widgets.
 */
#include "match/hud/guns/gun_controls.h"

#include "battle/input/input_controller.h"
#include "battle/tank/tank_controller.h"
#include "core/text/format.h"
#include "data/gear/ammo_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/layout/linear_layout.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "match/hud/guns/hold_button.h"
#include "match/hud/guns/reload_rings.h"
#include "match/hud/guns/sub_weapon_panel.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(GunControls);

void GunControls::Wire(Wiring& w) {
  w.On(_fireButton->Held, &GunControls::OnFireHeld);
  w.Click(_fireButton, &GunControls::OnFireClicked);
  w.On(_fireButton->Dragged, [this] {
    if (Input()) Input()->DraggedShootButton();
  });
  w.Click(_scopeButton, [this] {
    if (Input()) Input()->ScopePress();
  });
}

void GunControls::Setup(TankController& tank) {
  _tank = &tank;
  _subWeaponPanel->Setup(tank);
  ArrangeFor(tank.WeaponType() != AccessoryWeapon::Null);
}

InputController* GunControls::Input() const {
  return _tank ? _tank->InputController().Get() : nullptr;
}

SubWeaponPanel& GunControls::SubWeapon() const { return *_subWeaponPanel; }
ReloadRings& GunControls::Rings() const { return *_rings; }
Button& GunControls::ScopeButton() const { return *_scopeButton; }
SceneObject& GunControls::FireButton() const { return _fireButton->Object(); }

void GunControls::OnFireHeld(bool down) {
  if (!Input()) return;
  // HoldingFire is asked before FireHold(false) goes out, since that call tells the input that the
  // hold is over. A new press clears the flag, so one left by a press without a click can't
  // swallow a later tap.
  _firedByHolding = !down && Input()->HoldingFire();
  Input()->FireHold(down);
}

void GunControls::OnFireClicked() {
  // The exchange spends the flag, so it blocks one click at most.
  if (Input() && !std::exchange(_firedByHolding, false) && !Input()->HoldingFire())
    Input()->FireTap();
}

void GunControls::ArrangeFor(bool subWeapon) {
  _scopeAndAmmoGroup->SetSpacing(subWeapon ? _scopeAndAmmoGroupSWSpacing
                                           : _scopeAndAmmoGroupSpacing);
  RectOf(_scopeAndAmmoGroup)
      .SetAnchoredY(
          static_cast<float>(subWeapon ? _scopeAndAmmoGroupSWBottom : _scopeAndAmmoGroupBottom));
}

void GunControls::ShowShotButton(bool show) { _fireButton->SetActive(show); }
void GunControls::ShowScopeButton(bool show) { _scopeButton->SetActive(show); }

void GunControls::ShowMagazine(const Magazine& magazine) {
  _rings->Show(magazine);
  // The mask shows the reload time only while the gun is empty.
  _fireMask->SetFillAmount(magazine.shells > 0 ? 0 : 1 - magazine.reload);
  _reloadWarning->SetActive(magazine.shells < magazine.maxShells);
  _shells->SetActive(magazine.maxShells > 1);
  _shellsCount->SetText(fmt::format("x{}", magazine.shells));
  _shellLine->SetActive(magazine.extraMarked > 0);
  _loadingTimeText->SetActive(_tank && _tank->MaxShells() > _tank->Shells());
  // Active here means that _tank is set, so it can be read without another check.
  if (_loadingTimeText->ActiveSelf())
    _loadingTimeText->SetText(Format("{0:F1}", std::max(_tank->LoadingTime(), 0.f)));
}

void GunControls::ShowAmmo(const AmmoData& ammo) {
  _ammo->SetActive(!ammo.Standard());
  _shotButton->SetSprite(ammo.Standard() ? _defaultshotImage : _othershotImage);
  _ammo->SetSprite(ammo.Thumbnail());
  _ammoTip->SetSprite(ammo.Thumbnail());
}

void GunControls::ShowScope(bool active, int level, int maxLevel) {
  _scopeText->SetActive(active && maxLevel > 1);
  _scopeText->SetText(fmt::format("{}x", level));
  _scopeOutHint->SetActive(active);
}

void GunControls::UpdateCharge(float charge, bool canFire) {
  _charge->SetActive(true);
  // A full charge that can't be fired, such as 1 with canFire false, shows a full but faded image
  // and no charged sign.
  _charged->SetActive(canFire && charge >= 1);
  _charging->SetFillAmount(charge);
  _charging->SetAlpha(canFire ? 1 : 0.4f);
}
