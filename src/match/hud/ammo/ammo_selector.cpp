/*
 * Lets the player pick a shell from a drawer of slots and keeps the button of the current shell in
 * step with the tank. Setup makes the slots, binds to the tank's ammo events and tries to select
 * the shell that was used last. A tap on a slot leads to SelectAmmo, which passes the choice to
 * the controller and stores it in the settings. The drawer and the current button take turns:
 * opening one hides the other, and DrawerMoved is raised both ways.
 */
#include "match/hud/ammo/ammo_selector.h"

#include "app/session.h"
#include "battle/hud.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/ammo_data.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/championship/championship_data.h"
#include "match/hud/ammo/ammo_drawer.h"
#include "match/hud/ammo/ammo_slot.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(AmmoDrawer);
REGISTER_COMPONENT(AmmoSelector);

namespace {

// Passed as the count of the drawer's slots, so that these never warn of a low count.
constexpr int kPlenty = 2000;

// The environment's GUID is part of the key, so each environment remembers its own shell.
std::string SettingsKey() {
  return fmt::format("{}_{}", AmmoSelector::SaveAmmoIdKey, App::Env().GUID());
}

std::vector<Def<AmmoData>> EquippedAmmo() {
  std::vector<Def<AmmoData>> equipped;
  for (const auto& item : App::UserProfile().EquippedAmmos()) {
    // Standard shells are left out because CreateSlots adds one itself, after all the others.
    if (item && !item->Data()->Standard()) equipped.push_back(item->Data());
  }
  return equipped;
}

std::vector<Def<AmmoData>> AmmoAboard() {
  // The championship's slots decide only if there is an entry; without one, this mode uses the
  // equipped shells too.
  if (const auto& entry = Session().BountyWarChampionshipEntry;
      Session().IsBountyWarMode() && entry)
    return AmmoSelector::BountyWarAmmo(
        entry->championship->Slots(HandlerResponses::BountyItemType::Ammo));
  return EquippedAmmo();
}

}  // namespace

// Turns slot ids into shells and keeps their order. An empty id takes the first shell that is
// neither standard nor taken so far, and an id that yields no shell is skipped, so the result can
// be shorter than `ids`. With shells A, B, C, the ids empty, B, empty give A, B, C.
std::vector<Def<AmmoData>> AmmoSelector::BountyWarAmmo(std::span<const UniqueId> ids) {
  const auto& all = TankNetworkManager::Ammo();
  std::vector<Def<AmmoData>> taken;
  const auto isFree = [&](const Def<AmmoData>& ammo) {
    return !ammo->Standard() && std::ranges::count(taken, ammo) == 0;
  };
  for (const UniqueId id : ids) {
    if (id != UniqueId::Empty) {
      if (Def<AmmoData> named = all.Get(id)) taken.push_back(std::move(named));
    } else if (const auto free = std::ranges::find_if(all.Items(), isFree);
               free != all.Items().end()) {
      taken.push_back(*free);
    }
  }
  return taken;
}

// True at exactly 3, 5 or 7 battles. OpenSelector then sets no timer, so the drawer doesn't close
// by itself.
bool AmmoSelector::CanCloseAmmosBar() {
  const int battles = App::UserProfile().Stats().Battles;
  return battles == 3 || battles == 5 || battles == 7;
}

void AmmoSelector::Wire(Wiring& w) {
  w.On(_current->OnSelected, [this] { OpenSelector(); });
}

void AmmoSelector::Setup(TankController& tank) {
  // The standard shell gets a slot in any case, so the list is empty only before the first Setup.
  // Later tanks use the same slots.
  if (_slots.empty()) CreateSlots();
  // The previous tank would otherwise go on calling UpdatedAmmo, and a second Setup with the same
  // tank would bind it twice.
  if (_controller) {
    _controller->EventSelectedAmmo.Remove(this, &AmmoSelector::UpdatedAmmo);
    _controller->EventConsumedAmmo.Remove(this, &AmmoSelector::UpdatedAmmo);
  }
  _controller = &tank;
  tank.EventSelectedAmmo.Bind(this, &AmmoSelector::UpdatedAmmo);
  tank.EventConsumedAmmo.Bind(this, &AmmoSelector::UpdatedAmmo);
  Refresh();
  LastUseAmmo();
}

void AmmoSelector::CreateSlots() {
  for (const Def<AmmoData>& ammo : AmmoAboard()) AddSlot(ammo);
  AddSlot(TankNetworkManager::StandardAmmo());
}

void AmmoSelector::AddSlot(const Def<AmmoData>& ammo) {
  AmmoSlot& slot = Instantiate(*_slotTemplate, &_drawer->Slots());
  slot.SetActive(true);
  slot.Setup(ammo, kPlenty);
  slot.OnSelected.Bind(this, &AmmoSelector::SelectAmmo);
  _slots.emplace_back(&slot);
}

void AmmoSelector::Refresh() {
  if (!_controller) return;
  const TankNetwork::BattleProfile& card = *_controller->UserProfile();
  if (const Def<AmmoData> selected = _controller->SelectedAmmo()) {
    _current->Setup(selected, card.GetAmmoAmount(selected));
    _current->Refresh(card.GetAmmoAmount(selected));
    _current->ShowAmmoTutorial(false);  // The selected shell needs no arrow.
  }
  // The slots were made with kPlenty as their count; the real amounts reach them here.
  for (const Ref<AmmoSlot>& slot : _slots) slot->Refresh(card.GetAmmoAmount(slot->Ammo()));
}

void AmmoSelector::LastUseAmmo() {
  // If the stored shell is no longer equipped, the loop finds nothing and the tank's selection
  // stays as it is.
  const auto id = UniqueId::TryParse(Service<Settings>().GetString(SettingsKey()));
  for (const Def<AmmoData>& ammo : EquippedAmmo()) {
    if (IdOf(ammo) != id) continue;
    // Tells SelectAmmo that this is not the player's choice, so the tutorial arrows on the slots
    // stay.
    _initDefaultAmmo = true;
    SelectAmmo(ammo);
    _initDefaultAmmo = false;
    return;
  }
}

void AmmoSelector::SelectAmmo(const Def<AmmoData>& data) {
  if (!_controller) return;
  if (_controller->UserProfile()->HasAmmo(data)) {
    _controller->SelectAmmo(data);
    Service<Settings>().SetString(SettingsKey(), IdOf(data).ToString());
    for (const Ref<AmmoSlot>& slot : _slots) {
      if (!_initDefaultAmmo) slot->ShowAmmoTutorial(false);
    }
    if (!data->Standard())
      Hud().ShowAccolade(KillAccolades::SwitchShells, 0, data->UseEffectDescription());
  } else {
    // The counter grows at the end of each call, so a call made while it is still 0 falls back
    // without a tip.
    if (initAmmo > 0) Hud().AmmosTip(data, 0, false);
    // The fallback is not stored, so the next Setup tries the remembered shell again.
    _controller->SelectAmmo(TankNetworkManager::StandardAmmo());
  }
  _selectedAmmo.Raise();
  ++initAmmo;
}

void AmmoSelector::OpenSelector(float secondsToAutoClose) {
  Refresh();
  _current->SetActive(false);
  _drawer->Show();
  _opened = true;
  DrawerMoved.Raise(true);
  if (!CanCloseAmmosBar()) ScheduleAutoClose(secondsToAutoClose);
}

void AmmoSelector::CloseSelector() {
  Refresh();
  _current->SetActive(true);
  _drawer->Close();
  _opened = false;
  DrawerMoved.Raise(false);
}

void AmmoSelector::ScheduleAutoClose(float time) {
  // This also drops a pending AutoOpenInternal, which would otherwise open the drawer again after
  // the player has opened it by hand.
  CancelAllInvokes();
  Invoke("AutoCloseSelector", time, [this] {
    // CloseSelector leaves the timer running, so the drawer may be closed already. Closing it
    // again would raise DrawerMoved a second time.
    if (_opened) CloseSelector();
  });
}

void AmmoSelector::AutoOpen(float secondsToClose) {
  // The exchange returns the old value, so only the first call gets past this line.
  if (std::exchange(_autoOpen, true)) return;
  Invoke("AutoOpenInternal", 0.5f, [this, secondsToClose] {
    // Checked after the delay, so a tank that is set up in the meantime still counts.
    if (_controller && _controller->UserProfile()->Profile().HasAmmo())
      OpenSelector(secondsToClose);
  });
}
