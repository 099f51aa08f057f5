/*
 * Runs the troop's slots, both at home and in the troop editor. A tap goes through `OnSlotTapped`,
 * which selects a tank, opens a page or starts an exchange, depending on the slot's status and
 * `_editing`. Changes to the troop go through `Troop` and, when they succeed, end in
 * `AfterTroopChange`, which respawns the tanks and redraws. `ShowTroop` is the common redraw and
 * also announces newly opened slots. An exchange takes two steps: `ExChangeSelectShow` marks the
 * first slot, and `ExChangeTank` completes the swap with the second.
 */
#include "app/catalogue.h"
#include "app/menu_flags.h"
#include "app/services.h"
#include "app/session.h"
#include "engine/storage/settings.h"
#include "garage/bottom_bar/dry_controller_tank_item.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/bottom_bar/troop_slot_view.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/home/garage_home.h"
#include "garage/tank_list/tank_preview_list_window.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/troop/tank_slot_build_factory_manager.h"
#include "garage/troop/tank_status_bar.h"
#include "garage/troop/troop_rules.h"
#include "garage/troop/troop_screens.h"
#include "garage/troop_editor/tank_troop_editor.h"
#include "garage/upgrades/customs_store_window.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

namespace {

// The setting `key` holds 1 until a toast has announced that the slot is open.
struct SlotNotice {
  int slot;
  const char* key;
};
// Slots count from 0, so these are the second and third. The first has no notice.
constexpr SlotNotice kSlotNotices[] = {{1, "FirstSlotPop"}, {2, "SecondSlotPop"}};

// Gives null both for an empty slot and for an index outside the troop, so callers need no range
// check.
std::shared_ptr<TankItem> TankInSlot(int slot) {
  const auto& tanks = App::UserProfile().EquippedTanks();
  return slot >= 0 && slot < std::ssize(tanks) ? tanks[slot] : nullptr;
}

bool IsSlotUsable(int slot) {
  return TankSlotBuildFactoryManager::GetTankSlotStatus(slot) == TankSlotStatus::Unlocked;
}

// The slot often opens together with a new rank, whose celebration comes first. A battle that
// begins before the toast ends the wait, and the next visit begins it anew.
Routine ToastAtQuietHome(const char* key, std::string text) {
  co_await NextFrame{};
  // Both conditions must hold in the same frame: the home screen is active and no window is
  // waiting its turn.
  co_await WaitUntil([] {
    const GameScreen::ScreenManager& screens = *App::ScreenManager();
    return screens.IsActiveScreen(Screens::GarageHome) && !screens.HasWindowSchedule();
  });
  // Written after the wait, so a wait that is cut short leaves the value at 1 and the toast can
  // still come later.
  Service<Settings>().SetInt(key, 2);
  App::GameEventsController().UnlockTankSlot(std::move(text));
}

}  // namespace

void GarageBottonBar::WireSlots(Wiring& w) {
  for (int slot = 0; slot < std::ssize(_slots); ++slot) {
    if (!_slots[slot]) continue;
    // `slot` is captured by value, because the loop's variable is gone when the click arrives.
    w.Click(_slots[slot]->button, [this, slot] { OnSlotTapped(slot); });
    w.Click(_slots[slot]->equipButton, [this, slot] { EquipTankTroop(slot); });
    w.Click(_slots[slot]->changeButton, [this, slot] { EquipTankTroop(slot); });
    w.Click(_slots[slot]->removeButton, [this, slot] { RemoveTank(slot); });
    w.Click(_slots[slot]->exChangeButton, [this, slot] { ExChangeTank(slot); });
    // The lock over a slot in the hall acts like a tap on its card below.
    w.Click(_tankStatusBars[slot]->_lockButton, [this, slot] { OnSlotTapped(slot); });
    w.On(_tankStatusBars[slot]->Built, &GarageBottonBar::ShowTroop);
  }
}

void GarageBottonBar::SetEditing(bool editing) {
  // Set before the calls below, since `ShowEntries` and `ShowTroop` read it.
  _editing = editing;
  _dock->SetActive(!editing);
  _draggedCard->SetActive(false);
  for (const Ref<TroopSlotView>& view : _slots) {
    auto& drag = *view->GetComponent<DryControllerTankItem>();
    drag.draggable = editing;
    drag.itemClone = _draggedCard;
  }
  ShowEntries();
  // Ends an exchange left half done. It has to precede `ShowTroop`, which hides the remove buttons
  // as long as a slot is marked for exchange.
  ResetExChangeButton();
  ShowTroop();
  editing ? CloseTankTip() : TankUpgradeClaimTip();
}

// At home the first tap brings a tank to the middle of the hall, and the next opens its upgrades.
void GarageBottonBar::OnSlotTapped(int slot) {
  if (!IsSlotUsable(slot)) return ShowLockTroopPop(slot);
  if (_editing) return ExChangeSelectShow(slot);
  if (!TankInSlot(slot)) return ShowTankTroopEditer();
  // Read before `SelectSlot` changes the index. With slot 0 equipped, a tap on slot 1 gives false
  // and just selects it. A second tap gives true and opens the upgrades.
  const bool opens = slot == App::UserProfile().EquippedTankIndex();
  SelectSlot(slot);
  if (!opens || !CustomsStoreWindow::IsAvailable()) return ui::Sounds().PlaySelectTank();
  InterTankUpgrade(slot);
  ShowCustomsStore1(slot);
}

void GarageBottonBar::InterTankUpgrade(int slot) {
  if (TankInSlot(slot)) TankTroopEditor::SaveTankEquipped();
}

void GarageBottonBar::SelectSlot(int slot) {
  App::GarageControllers()->SelectIndex = slot;
  App::UserProfile().ChangeEquippedTankByIndex(slot);
}

void GarageBottonBar::ShowTroop() {
  for (int slot = 0; slot < std::ssize(_slots); ++slot) ShowTankTroopInfo(slot, TankInSlot(slot));
}

void GarageBottonBar::ShowTankTroopInfo(int index, const std::shared_ptr<TankItem>& tank) {
  // The preview page uses the hall's slots to show tanks that are not in the troop.
  if (const auto preview = ui::Find<TankPreviewListWindow>();
      preview && App::ScreenManager()->IsOnTop(preview)) {
    return;
  }
  const User::LocalProfile& profile = App::UserProfile();
  // The profile decides whether the slot is filled: a tank passed in for an empty slot is not
  // shown.
  SlotView(index).Setup(index, TankInSlot(index) ? tank : nullptr);
  GetTankStatusBar(index).Show(_editing);
  AnnounceSlot(index);
  // One slot's change can affect the others, so the marks and buttons of the whole troop are set
  // again. When the second tank leaves, for example, the remaining one must lose its remove
  // button.
  for (int slot = 0; slot < std::ssize(_slots); ++slot) {
    TroopSlotView& view = *_slots[slot];
    const bool filled = TankInSlot(slot) != nullptr, usable = IsSlotUsable(slot);
    view.equippedMark->SetActive(filled && slot == profile.EquippedTankIndex());
    view.selectEffect->SetActive(!filled);
    view.editorContent->SetActive(_editing && usable);
    SetEquipButtonsActive(slot, !filled);
    view.removeButton->SetActive(filled && CanChangeTank() && !ChoosesExchange());
  }
}

void GarageBottonBar::AnnounceSlot(int slot) {
  Settings& settings = Service<Settings>();
  for (const SlotNotice& notice : kSlotNotices) {
    // Continues for a slot without a notice, and for one whose toast is done or was never due.
    if (notice.slot != slot || settings.GetInt(notice.key) != 1) continue;
    if (!TankSlotBuildFactoryManager::GetBuildSolt(slot) ||
        TankSlotBuildFactoryManager::GetTankSlotStatus(slot) == TankSlotStatus::Locked)
      continue;
    // The troop is redrawn often, and each redraw gets here while the notice is 1. Stopping the
    // wait under this key first keeps several from piling up and showing the toast more than once.
    App::ScreenManager()->Stop(notice.key);
    // The slot needs no announcement if it has a tank already, as when an older account signs in on
    // this device.
    if (TankInSlot(slot)) return settings.SetInt(notice.key, 2);
    App::ScreenManager()->Start(notice.key,
                                ToastAtQuietHome(notice.key, _unlockTankSlot.GetLocalized()));
  }
}

void GarageBottonBar::AfterTroopChange() {
  // The garage's index is matched to the profile first, as a change to the troop may have moved
  // the equipped tank.
  App::GarageControllers()->SelectIndex = App::UserProfile().EquippedTankIndex();
  for (const auto& selector : App::Get<GarageTankSelectControllerList>().All())
    selector->SpawnCurrent();
  ResetExChangeButton();
  ShowTroop();
}

void GarageBottonBar::EquipTankTroop(int slot) {
  // Nothing is redrawn or played if the slot is not open or `Troop::Equip` refuses the tank.
  if (!IsSlotUsable(slot) || !Troop::Equip(App::UserProfile(), slot, App::SelectedTank())) return;
  AfterTroopChange();
  App::EquipTankRefreshList();
  ui::Sounds().PlayBattleButtonSound();
}

void GarageBottonBar::ExChangeSelectShow(int slot) {
  if (!_editing || !TankInSlot(slot)) return;
  // Hides the equip and change buttons directly, as no slot is marked yet at the first choice.
  HidEquipButtons(false);
  _exChangeClickIndex = slot;
  for (int other = 0; other < std::ssize(_slots); ++other) {
    // With slot 1 chosen out of three, slots 0 and 2 offer the exchange. Slots that are not open
    // offer it too, and `ExChangeTank` checks for that.
    _slots[other]->exChangeButton->SetActive(other != slot);
    _slots[other]->removeButton->SetActive(false);
    _slots[other]->troopSelect->SetActive(other == slot);
  }
}

void GarageBottonBar::ExChangeTank(int target) {
  if (_exChangeClickIndex < 0) return;
  // A target that is not open leaves the troop as it was, but the choice still ends below.
  if (IsSlotUsable(target)) Troop::Exchange(App::UserProfile(), _exChangeClickIndex, target);
  AfterTroopChange();
  // Has to follow `AfterTroopChange`: until that clears the mark, `HidEquipButtons` keeps the
  // buttons hidden whatever it is passed.
  HidEquipButtons(App::TroopEditorHasTanks());
  ui::Sounds().PlayBattleButtonSound();
}

void GarageBottonBar::RemoveTank(int slot) {
  if (!Troop::Remove(App::UserProfile(), slot)) return;
  AfterTroopChange();
  RemoveEquippedTankAciton.Raise();
}

void GarageBottonBar::ResetExChangeButton() {
  for (const Ref<TroopSlotView>& view : _slots) {
    view->exChangeButton->SetActive(false);
    view->troopSelect->SetActive(false);
  }
}

// The buttons stay hidden while the player chooses the slot to exchange with.
void GarageBottonBar::HidEquipButtons(bool show) {
  for (const Ref<TroopSlotView>& view : _slots)
    view->equipButtonsContent->SetActive(show && !ChoosesExchange());
}

// The choice has no flag of its own: it lasts as long as a slot's `troopSelect` is on.
// `ActiveSelf` looks at that object's own switch, so a hidden parent does not end the choice.
bool GarageBottonBar::ChoosesExchange() const {
  return std::ranges::any_of(
      _slots, [](const Ref<TroopSlotView>& view) { return view->troopSelect->ActiveSelf(); });
}

// The two buttons exclude each other: an empty slot offers equip, a filled one offers change.
void GarageBottonBar::SetEquipButtonsActive(int slot, bool isActive) {
  SlotView(slot).equipButton->SetActive(isActive);
  SlotView(slot).changeButton->SetActive(!isActive);
}

bool GarageBottonBar::EquipButtomActiveInHierarchy(int slot) const {
  // An index outside the troop gives false here, whereas `SlotView` throws.
  return slot >= 0 && slot < std::ssize(_slots) && _slots[slot]->equipButton->ActiveInHierarchy();
}

bool GarageBottonBar::CanChangeTank() { return App::UserProfile().EquippedTankCount() > 1; }

void GarageBottonBar::ShowTankStateUI(bool isShow) { _tankStateContent->SetActive(isShow); }

void GarageBottonBar::HideLockTankEffect() {
  for (const Ref<TroopSlotView>& view : _slots) view->selectEffect->SetActive(false);
}

void GarageBottonBar::ShowLockTroopPop(int slot) { App::ShowLockedSlotPopup(slot); }

// `at` checks the range and throws `std::out_of_range`, where `[]` would read past the list.
TroopSlotView& GarageBottonBar::SlotView(int slot) const { return *_slots.at(slot); }
TankStatusBar& GarageBottonBar::GetTankStatusBar(int slot) const {
  return *_tankStatusBars.at(slot);
}
