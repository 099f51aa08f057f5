#pragma once

#include "battle/fwd.h"
#include "core/definitions/def.h"
#include "engine/math/color.h"
#include "match/hud/hud_panel.h"

class AmmoDrawer;

// One kind of ammunition for the sub-weapon, with its reserve.
class SubWeaponAmmoSlot final : public HudPanel {
 public:
  Event<const Def<AmmoData>&> OnSelected;

  void Setup(Def<AmmoData> ammo);
  // The reserve is what the player holds beyond the loaded rounds.
  void RefreshAmmoDta(int held, int loaded);
  void Select() { OnSelected.Raise(Def<AmmoData>(_ammo)); }
  const Def<AmmoData>& Ammo() const { return _ammo; }
  int AmmoNumber() const { return ammoNumber; }
  // The standard kind never runs out.
  bool HasReserve() const;

 private:
  void Wire(Wiring& w) override;

  Ref<Image> _thumbnail;
  Ref<Text> _amount;
  Color _normalColor, _emptyColor;
  Def<AmmoData> _ammo;
  int ammoNumber = 0;
  FIELDS(_thumbnail, _amount, _normalColor, _emptyColor)
};

// Shows the sub-weapon's ammunition; a tap opens the others that fit it, if the player has any.
class SubWeaponAmmoSelector final : public HudPanel {
 public:
  // After every selection.
  Event<> _selectedAmmo;

  void Setup(TankController& tank);
  void Refresh();
  void ShowReserve(int loaded);
  bool HasReserve() const { return _current->HasReserve(); }
  // Most rounds first.
  std::vector<Def<AmmoData>> GetAmmos() const;
  void SelectAmmo(const Def<AmmoData>& data);

  bool Opened() const { return _opened; }
  void OpenSelector();
  void CloseSelector();

 private:
  void Wire(Wiring& w) override;
  void UpdatedAmmo(const Def<AmmoData>&) { CloseSelector(); }
  void TankRespawn() { Refresh(); }
  int Held(const Def<AmmoData>& ammo) const;

  Template<SubWeaponAmmoSlot> _slotTemplate;
  Ref<AmmoDrawer> _drawer;
  Ref<SubWeaponAmmoSlot> _current;

  Ref<TankController> _controller;
  std::vector<Ref<SubWeaponAmmoSlot>> _slots;
  bool _opened = false;
  FIELDS(_slotTemplate, _drawer, _current)
};
