#pragma once

#include "battle/fwd.h"
#include "core/definitions/def.h"
#include "engine/storage/asset.h"
#include "match/hud/hud_panel.h"

class HoldButton;
class InputController;
class ReloadRings;
class SubWeaponPanel;
struct Magazine;

// The buttons under the right thumb: fire with its shells and charge, scope, and the sub-weapon.
class GunControls final : public HudPanel {
 public:
  // The buttons work this tank's controls.
  void Setup(TankController& tank);
  SubWeaponPanel& SubWeapon() const;
  ReloadRings& Rings() const;
  Button& ScopeButton() const;
  SceneObject& FireButton() const;
  // Scope and ammunition move closer together where a sub-weapon needs the room.
  void ArrangeFor(bool subWeapon);

  void ShowShotButton(bool show);
  void ShowScopeButton(bool show);
  void ShowMagazine(const Magazine& magazine);
  void ShowAmmo(const AmmoData& ammo);
  void ShowHold(bool holding) { _holdFire->SetActive(holding); }
  void ShowScope(bool active, int level, int maxLevel);
  void UpdateCharge(float charge, bool canFire);
  void ChargeClose() { _charge->SetActive(false); }
  SceneObject& Charge() const { return *_charge; }

 private:
  void Wire(Wiring& w) override;
  InputController* Input() const;
  void OnFireHeld(bool down);
  void OnFireClicked();

  Ref<HoldButton> _fireButton;
  Ref<Image> _shotButton, _ammo, _ammoTip, _fireMask;
  Asset<Sprite> _defaultshotImage = "ui/hud/fire", _othershotImage = "ui/hud/fire_special";
  Ref<ReloadRings> _rings;
  Ref<SceneObject> _holdFire, _reloadWarning, _shells, _shellLine;
  Ref<Text> _shellsCount, _loadingTimeText;
  Ref<SceneObject> _charge;
  Ref<Image> _charging, _charged;
  Ref<Button> _scopeButton;
  Ref<Text> _scopeText;
  Ref<Image> _scopeOutHint;
  Ref<SubWeaponPanel> _subWeaponPanel;
  Ref<VerticalLayout> _scopeAndAmmoGroup;
  float _scopeAndAmmoGroupSpacing = 14, _scopeAndAmmoGroupSWSpacing = 10;
  int _scopeAndAmmoGroupBottom = 226, _scopeAndAmmoGroupSWBottom = 222;

  Ref<TankController> _tank;
  // The present press has already fired by being held, so the click at its end must not fire.
  bool _firedByHolding = false;
  FIELDS(_fireButton, _shotButton, _ammo, _ammoTip, _fireMask, _defaultshotImage, _othershotImage,
         _rings, _holdFire, _reloadWarning, _shells, _shellLine, _shellsCount, _loadingTimeText,
         _charge, _charging, _charged, _scopeButton, _scopeText, _scopeOutHint, _subWeaponPanel,
         _scopeAndAmmoGroup, _scopeAndAmmoGroupSpacing, _scopeAndAmmoGroupSWSpacing,
         _scopeAndAmmoGroupBottom, _scopeAndAmmoGroupSWBottom)
};
