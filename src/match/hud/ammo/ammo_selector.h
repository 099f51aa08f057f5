#pragma once

#include <span>

#include "battle/fwd.h"
#include "core/definitions/def.h"
#include "match/hud/hud_panel.h"

class AmmoDrawer;
class AmmoSlot;

// Shows the main gun's ammunition, and opens a drawer of the others that the tank has aboard. The
// choice is remembered from battle to battle.
class AmmoSelector final : public HudPanel {
 public:
  static constexpr std::string_view SaveAmmoIdKey = "LASTUSEAMMO_ID";

  // After every selection.
  Event<> _selectedAmmo;
  // True when the drawer opens.
  Event<bool> DrawerMoved;

  // An empty id in the list stands for the first special ammunition that no earlier entry names.
  static std::vector<Def<AmmoData>> BountyWarAmmo(std::span<const UniqueId> ids);
  // Despite its name: in the battles that teach ammunition, the drawer stays open.
  static bool CanCloseAmmosBar();

  void Setup(TankController& tank);
  void Refresh();
  void SelectAmmo(const Def<AmmoData>& data);
  // True while the remembered choice is being applied.
  bool InitDefaultAmmo() const { return _initDefaultAmmo; }

  bool Opened() const { return _opened; }
  void OpenSelector(float secondsToAutoClose = 5);
  void CloseSelector();
  void ScheduleAutoClose(float time);
  // Only the first call counts.
  void AutoOpen(float secondsToClose);

 private:
  void Wire(Wiring& w) override;
  void CreateSlots();
  void AddSlot(const Def<AmmoData>& ammo);
  void LastUseAmmo();
  void UpdatedAmmo(const Def<AmmoData>&) { CloseSelector(); }

  Template<AmmoSlot> _slotTemplate;
  Ref<AmmoDrawer> _drawer;
  Ref<AmmoSlot> _current;

  Ref<TankController> _controller;
  // The standard shell's is the last, nearest to the thumb.
  std::vector<Ref<AmmoSlot>> _slots;
  int initAmmo = 0;
  bool _opened = false, _autoOpen = false, _initDefaultAmmo = false;
  FIELDS(_slotTemplate, _drawer, _current)
};
