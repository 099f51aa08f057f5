/*
 * Lists the owned tanks that are outside the troop, and keeps `App::SelectedTank()` equal to the
 * strip's selection. Changes of profile, filter, order or troop lead to `RefreshList`, which takes
 * the tanks from `Candidates`, refills the strip and ends in `TankSelected` to update the buttons.
 * `Show` and `Dismiss` switch the bottom bar's editing mode on and off. The static pair at the end
 * carries the tank in use over a reconnect through a service of its own.
 */
#include "garage/troop_editor/tank_troop_editor.h"

#include "app/menu_flags.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/store/store.h"
#include "data/catalogue.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/world/component_class.h"
#include "garage/ammo/ammo_panel.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/cameras/garage_camera.h"
#include "garage/garage_controllers.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tank_list/tank_item_list.h"
#include "garage/tech_tree/tech_tree_window.h"
#include "garage/top_bar/top_bar.h"
#include "garage/troop/troop_screens.h"
#include "garage/troop_editor/tank_strip.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TankTroopEditor);
REGISTER_COMPONENT(TankTroopEditorFiterPop);

namespace {

// Every connect brings new items for the same tanks, so the tank is remembered by its id.
struct RememberedTroop {
  // False if no tank was in use when the memory was written, and again once it has been read. The
  // id then has no meaning.
  bool isTroop = false;
  UniqueId tankInUse;
};

}  // namespace

// Starts from the catalogue's order and sorts stably, so tanks of equal power or tier keep that
// order among themselves. `DefaultUp` matches none of the branches and leaves the list as it is.
std::vector<TankTroopEditor::TankPtr> TankTroopEditor::Candidates(int tier, FilterType order) {
  const User::LocalProfile& player = App::UserProfile();
  std::vector<TankPtr> tanks;
  for (const Def<TankData>& data : Catalogue::Current().tanks) {
    // The catalogue gives the order and the inventory the item, so a tank that the player does not
    // own finds nothing and drops out.
    const auto tank = player.Inventory().Find<TankItem>(data->UniqueId());
    // The troop is searched by pointer, which relies on the inventory and the troop sharing the
    // same item objects.
    if (tank && (tier == 0 || data->Tier() == tier) &&
        !std::ranges::count(player.EquippedTanks(), tank))
      tanks.push_back(tank);
  }
  const auto power = [](const TankPtr& tank) { return CurrentTankPower(*tank); };
  if (order == FilterType::PowerUp) std::ranges::stable_sort(tanks, {}, power);
  if (order == FilterType::PowerDown) std::ranges::stable_sort(tanks, std::greater(), power);
  if (order == FilterType::TierUp) std::ranges::stable_sort(tanks, {}, &TankItem::Tier);
  if (order == FilterType::TierDown)
    std::ranges::stable_sort(tanks, std::greater(), &TankItem::Tier);
  if (order == FilterType::DefaultDown) std::ranges::reverse(tanks);
  return tanks;
}

void TankTroopEditor::Wire(Wiring& w) {
  w.On(_tanks->Selected, &TankTroopEditor::TankSelected);
  w.Click(_filterButton, &TankTroopEditor::ShowFiterPop);
  w.Click(_sortButton, &TankTroopEditor::SortTankListButton);
  w.Click(_techTreeButton, &TankTroopEditor::OpenTechTree);
  w.Click(_listItemEmpty, [] { App::ShowTankStore(); });
}

void TankTroopEditor::OnCreated() {
  Window::OnCreated();
  ui::Get<GarageBottonBar>()->RemoveEquippedTankAciton.Bind(this, [this] {
    // The tank that has left its slot must turn up in the list whatever its tier. With the filter
    // on tier 5, a removed tank of tier 3 would stay out of sight.
    toggleIndex = 0;
    EquipTankRefreshList();
  });
  App::FollowProfile(this, [this](User::LocalProfile&) { EquipTankRefreshList(); });
}

void TankTroopEditor::Show() {
  Window::Show();
  toggleIndex = 0;
  currentFilterType = FilterType::DefaultUp;
  ui::Get<GarageBottonBar>()->SetEditing(true);
  // The whole troop is in sight, wherever the player has turned the camera.
  if (App::GarageControllers()) App::GarageControllers()->GarageCamera()->ReturnToFirstView();
  if (const auto bar = ui::Find<TopBar>()) bar->ShowClanWarContent(false);
  _ammoPanel->SetActive(App::UserProfile().UnlockedAmmo());
  App::SelectedTank() = nullptr;  // The list begins with its first tank.
  RefreshList();
  // Must follow `RefreshList`, because the strip can select only what is in its row. If the
  // advised tank stands in the troop, the first tank stays selected.
  if (const Def<TankData> advised = std::exchange(_advised, nullptr)) _tanks->Select(*advised);
}

void TankTroopEditor::Dismiss() {
  // Checked before the base class dismisses the window, so the bars are put back once, and only if
  // the page was really open.
  if (ActiveInHierarchy() && !Dismissing()) {
    ui::Get<GarageBottonBar>()->SetEditing(false);
    if (const auto bar = ui::Find<TopBar>()) bar->ShowClanWarContent(true);
  }
  Window::Dismiss();
}

void TankTroopEditor::RefreshList() {
  const std::vector<TankPtr> tanks = Candidates(toggleIndex, currentFilterType);
  // If the selected tank is null or has just gone into a slot, the strip starts on its first tank.
  _tanks->Show(tanks, App::SelectedTank());
  const bool hasMoreToBuy =
      App::UserProfile().Inventory().Items<TankItem>().size() < Catalogue::Current().tanks.size();
  // An empty list has three explanations. If other tiers still have spare tanks, the filter is the
  // cause; otherwise the text depends on whether the catalogue holds tanks that the player does
  // not own.
  if (!tanks.empty())
    _noOtherTanks->Hide();
  else if (!Candidates(0, currentFilterType).empty())
    _noOtherTanks->ShowEmpty("tankList.none", "tank");
  else
    _noOtherTanks->ShowEmpty(hasMoreToBuy ? "troopEditor.buyAnother" : "troopEditor.noTanks",
                             "tank");
  _listItemEmpty->SetActive(hasMoreToBuy);
  // The strip raises no event for an empty row. Without this call the old tank would remain
  // selected and the buttons would stay as they were.
  TankSelected();
}

void TankTroopEditor::TankSelected() {
  // The strip's report can arrive late, while the page is closing, and must not change the
  // selection any more.
  if (Dismissing()) return;
  App::SelectedTank() = _tanks->Current();
  ui::Get<GarageBottonBar>()->HidEquipButtons(_tanks->Count() > 0);
  _techTreeButton->SetActive(_tanks->Count() > 0);
}

TankTroopEditor::TankPtr TankTroopEditor::SelectedTank() const { return _tanks->Current(); }
int TankTroopEditor::ListItemCount() const { return _tanks->Count(); }
void TankTroopEditor::EquipTankRefreshList() {
  if (ActiveInHierarchy()) RefreshList();
}

void TankTroopEditor::FilterConfirmButton(int tier, int type) {
  toggleIndex = tier;
  // Type 0 means the list's own order, and any other value means rising power. A falling order is
  // reached only through the sort button.
  currentFilterType = type != 0 ? FilterType::PowerUp : FilterType::DefaultUp;
  RefreshList();
}

// The orders come in pairs, up and down.
void TankTroopEditor::SortTankListButton() {
  // Flips the lowest bit: `PowerUp` is 2 and becomes 3, `PowerDown`, and the next tap turns 3 back
  // into 2. This holds only while each pair in `FilterType` begins at an even value.
  currentFilterType = static_cast<FilterType>(static_cast<int>(currentFilterType) ^ 1);
  RefreshList();
}

void TankTroopEditor::ShowFiterPop() {
  ui::Sounds().PlayBottomBarButtons();
  App::ScreenManager()->AppendWindow(ui::Get<TankTroopEditorFiterPop>());
}

void TankTroopEditor::OpenTechTree() {
  const TankPtr tank = SelectedTank();
  if (!tank) return;
  // `Show` clears the selection, so the tank is left as advice and is selected again when the page
  // is next shown.
  _advised = tank->Data();
  ui::Get<TechTreeWindow>()->SetUp(tank);
  App::ScreenManager()->ShowScreen(Screens::TechTreeStore);
}

bool TankTroopEditor::ShowHighlight() {
  TankItemList* item = _tanks->CurrentItem();
  if (item) item->ShowHighlight();
  return item != nullptr;
}

void TankTroopEditor::HideHighlight() {
  if (TankItemList* item = _tanks->CurrentItem()) item->HideHighlight();
}

void TankTroopEditor::SaveTankEquipped() {
  const std::shared_ptr<TankItem>& tank = App::UserProfile().EquippedTank();
  // Overwrites the earlier memory even when no tank is in use, so an old id cannot come back
  // later.
  Service<RememberedTroop>() = {tank != nullptr, tank ? tank->UniqueId() : UniqueId()};
}

void TankTroopEditor::SetInitializationTankEquipped() {
  // Taken out of the service, so one saving selects a slot at most once.
  const RememberedTroop remembered = std::exchange(Service<RememberedTroop>(), {});
  const auto& troop = App::UserProfile().EquippedTanks();
  const auto slot = std::ranges::find_if(troop, [&](const TankPtr& tank) {
    // Slots can be empty, hence the null check. The position in the troop is the slot number: a
    // match in the third place selects slot 2.
    return remembered.isTroop && tank && tank->UniqueId() == remembered.tankInUse;
  });
  if (slot != troop.end())
    ui::Get<GarageBottonBar>()->SelectSlot(static_cast<int>(slot - troop.begin()));
}

void TankTroopEditor::ShowChampionshipTank(int tier) {
  // `TankOfTier` may name a tank that stands in the troop or is not owned. It is not in this row,
  // and the selection then does not change.
  if (const TankPtr tank = TankOfTier(tier, true)) _tanks->Select(*tank->Data());
}

void TankTroopEditor::ShowTournamentTank(int tier) {
  if (const TankPtr tank = TankOfTier(tier, false)) _tanks->Select(*tank->Data());
}

void TankTroopEditorFiterPop::Show() {
  Window::Show();
  ClearChoices();
  _sortToggles.front()->SetIsOnSilently(true);
}

void TankTroopEditorFiterPop::OnFilterOK() {
  // Hands over both choices at once, so the list is rebuilt a single time, before the pop-up
  // closes.
  ui::Get<TankTroopEditor>()->FilterConfirmButton(_currentTier, _currentSort);
  App::ScreenManager()->Close(this);
}
