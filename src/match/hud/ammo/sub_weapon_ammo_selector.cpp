/*
 * Lets the player change the sub-weapon's ammunition. A tap on the current slot opens a drawer of
 * the other kinds held, and a tap there goes through SelectAmmo to the tank controller. The
 * controller's events for selection and consumption come back to close the drawer and rebuild its
 * slots. Setup has to supply the tank before there is anything to show.
 */
#include "match/hud/ammo/sub_weapon_ammo_selector.h"

#include "battle/records/battle_profile.h"
#include "battle/tank/tank_controller.h"
#include "data/catalogue.h"
#include "data/gear/ammo_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "match/hud/ammo/ammo_drawer.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SubWeaponAmmoSlot);
REGISTER_COMPONENT(SubWeaponAmmoSelector);

void SubWeaponAmmoSlot::Wire(Wiring& w) { w.OwnClick(&SubWeaponAmmoSlot::Select); }

void SubWeaponAmmoSlot::Setup(Def<AmmoData> ammo) {
  _ammo = std::move(ammo);
  if (_ammo) _thumbnail->SetSprite(_ammo->Thumbnail());
}

void SubWeaponAmmoSlot::RefreshAmmoDta(int held, int loaded) {
  if (!_ammo) return;
  // Holding 5 with 2 loaded leaves 3; holding 1 with 2 loaded gives 0, not -1. The colour below
  // depends on this number, so it is set first.
  ammoNumber = std::max(held - loaded, 0);
  _amount->SetText(_ammo->SubWeaponStandard() ? "∞" : fmt::to_string(ammoNumber));
  _amount->SetColor(HasReserve() ? _normalColor : _emptyColor);
}

bool SubWeaponAmmoSlot::HasReserve() const {
  return ammoNumber > 0 || (_ammo && _ammo->SubWeaponStandard());
}

void SubWeaponAmmoSelector::Wire(Wiring& w) {
  w.On(_current->OnSelected, [this] {
    if (!GetAmmos().empty()) OpenSelector();
  });
}

void SubWeaponAmmoSelector::Setup(TankController& tank) {
  // Without this, the former tank's events would still close and refresh the panel after a change
  // of tank.
  if (_controller) {
    _controller->EventSelectedSubWeaponAmmo.Remove(this, &SubWeaponAmmoSelector::UpdatedAmmo);
    _controller->EventConsumedAmmo.Remove(this, &SubWeaponAmmoSelector::UpdatedAmmo);
    _controller->EventRespawn.Remove(this, &SubWeaponAmmoSelector::TankRespawn);
  }
  _controller = &tank;
  tank.EventSelectedSubWeaponAmmo.Bind(this, &SubWeaponAmmoSelector::UpdatedAmmo);
  tank.EventConsumedAmmo.Bind(this, &SubWeaponAmmoSelector::UpdatedAmmo);
  tank.EventRespawn.Bind(this, &SubWeaponAmmoSelector::TankRespawn);
  Refresh();
}

// Needs `_controller`, so callers check it first.
int SubWeaponAmmoSelector::Held(const Def<AmmoData>& ammo) const {
  return _controller->UserProfile()->GetAmmoAmount(ammo);
}

std::vector<Def<AmmoData>> SubWeaponAmmoSelector::GetAmmos() const {
  std::vector<Def<AmmoData>> others;
  if (!_controller) return others;
  for (const Def<AmmoData>& ammo : Catalogue::Current().ammo) {
    if (ammo->WeaponType() == _controller->WeaponType() &&
        ammo != _controller->SelectedSubWeaponAmmo() && Held(ammo) > 0)
      others.push_back(ammo);
  }
  // The stable sort keeps catalogue order between equal amounts: holdings of 4, 9 and 4 become 9,
  // the first 4, the second 4.
  std::ranges::stable_sort(others, std::greater(), [this](const auto& ammo) { return Held(ammo); });
  return others;
}

void SubWeaponAmmoSelector::Refresh() {
  if (!_controller || _controller->WeaponType() == AccessoryWeapon::Null) return;
  _current->Setup(_controller->SelectedSubWeaponAmmo());
  const std::vector<Def<AmmoData>> others = GetAmmos();
  // Slots are reused and never removed, so the handler is bound once, at creation. With three
  // slots and two kinds, the third is merely switched off below.
  while (_slots.size() < others.size()) {
    SubWeaponAmmoSlot& slot = Instantiate(*_slotTemplate, &_drawer->Slots());
    slot.OnSelected.Bind(this, &SubWeaponAmmoSelector::SelectAmmo);
    _slots.emplace_back(&slot);
  }
  for (size_t i = 0; i < _slots.size(); ++i) {
    _slots[i]->SetActive(i < others.size());
    if (i >= others.size()) continue;
    _slots[i]->Setup(others[i]);
    _slots[i]->RefreshAmmoDta(Held(others[i]), 0);
  }
}

// Refresh leaves the current slot's number alone; it is written here, where the loaded rounds are
// known.
void SubWeaponAmmoSelector::ShowReserve(int loaded) {
  if (_controller && _current->Ammo()) _current->RefreshAmmoDta(Held(_current->Ammo()), loaded);
}

void SubWeaponAmmoSelector::SelectAmmo(const Def<AmmoData>& data) {
  if (!_controller) return;
  // A kind that has run out falls back to the standard one.
  const Def<AmmoData> chosen = Held(data) > 0 ? data : _controller->StandardSubWeaponAmmo();
  if (chosen) _controller->SelectSubWeaponAmmo(chosen, true);
  _selectedAmmo.Raise();
}

void SubWeaponAmmoSelector::OpenSelector() {
  // Rebuilds the list before it is seen, since the holdings may have changed.
  Refresh();
  _current->SetActive(false);
  _drawer->Show();
  _opened = true;
}

void SubWeaponAmmoSelector::CloseSelector() {
  Refresh();
  _current->SetActive(true);
  _drawer->Close();
  _opened = false;
}
