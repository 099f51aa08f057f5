/*
 * Drives a list of commander cells and the panel that describes the selected one. The list keeps
 * the selected id; SelectItem marks the cell and hands its commander to the panel, which draws the
 * details and then chooses its buttons in SetUpBtn. Both windows listen to the manager's
 * TankCommanderStateRefreshed, so a change of state reaches the cells and the buttons. Before the
 * panel opens the details screen it calls KeepSelected on the list, so that the next Show doesn't
 * fall back to the default commander.
 */
#include "garage/commanders/tank_commanders.h"

#include "app/overlays.h"
#include "app/services.h"
#include "app/session.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/commander_item.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/commanders/cells/attributes_info.h"
#include "garage/commanders/cells/commander_custom_item.h"
#include "garage/commanders/cells/skill_info.h"
#include "garage/commanders/cells/stars.h"
#include "garage/commanders/commander_controller.h"
#include "garage/commanders/commander_details_window.h"
#include "garage/commanders/commander_manager.h"
#include "garage/upgrades/customs_store_window.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_controller.h"
#include "tutorial/tutorial_steps.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TankCommanderBuyWindow);
REGISTER_COMPONENT(TankCommanderUpWindow);

static const CustomsStoreWindow::TabWindows kCommanderTab(
    CustomsStoreWindow::SelectType::Commander,
    ui::Windows<TankCommanderUpWindow, TankCommanderBuyWindow>());

namespace {

void TankToast(const char* key) { App::ShowMessage(LocalizationKey(key).GetLocalized()); }

}  // namespace

// ---- The list.

void TankCommanderUpWindow::OnCreated() {
  Window::OnCreated();
  const auto refresh = [this] {
    // A hidden list can skip the event, because Show refreshes it anyway.
    if (!Active()) return;
    Refresh();
    if (_selected.IsEmpty()) ClickDefaultItem();
  };
  App::CommanderManager().MetadataRefreshed.Bind(this, refresh);
  App::CommanderManager().TankCommanderStateRefreshed.Bind(this, refresh);
}

void TankCommanderUpWindow::Show() {
  Window::Show();
  Refresh();
  // Reading the flag also clears it, so KeepSelected holds for one showing. Refresh has already
  // selected the kept commander again by then.
  if (!std::exchange(_keepsSelected, false)) ClickDefaultItem();
}

// Those who serve on the equipped tank come first, and an empty slot comes last.
void TankCommanderUpWindow::Refresh() {
  std::vector<Def<CommanderData>> commanders = App::Get<CommanderController>().AllRole();
  // A stable partition keeps the controller's order inside both groups: from A, B, C, D with B and
  // D in the tank, the list becomes B, D, A, C.
  std::ranges::stable_partition(commanders, [](const Def<CommanderData>& commander) {
    return App::CommanderManager().IsCommanderInWar(IdOf(commander));
  });
  // The `<=` makes one cell more than there are commanders: five of them get six cells, and the
  // last stays empty. Cells are reused and never removed, so those left over from a longer list
  // are emptied below.
  while (RoleItems.size() <= commanders.size()) {
    CommanderCustomItem& item = Instantiate(_roleItem, _roleItem->Object().Parent());
    item.SetActive(true);
    // The id is read at the click and not captured here, because a later refresh can give this
    // cell another commander.
    item.Chosen.Bind(this,
                     [this](CommanderCustomItem& chosen) { SelectItem(chosen.CommanderId()); });
    RoleItems.emplace_back(&item);
  }
  for (size_t i = 0; i < commanders.size(); ++i) RoleItems[i]->Setup(commanders[i]);
  for (size_t i = commanders.size(); i < RoleItems.size(); ++i) RoleItems[i]->SetEmpty();
  // The cells may have changed places, so the mark is set again by id. This also redraws the panel
  // with the current data.
  if (!_selected.IsEmpty()) SelectItem(_selected);
}

CommanderCustomItem* TankCommanderUpWindow::GetCell(UniqueId commanderId) const {
  const auto found = std::ranges::find_if(
      RoleItems, [&](const auto& item) { return item->CommanderId() == commanderId; });
  return found == RoleItems.end() ? nullptr : found->Get();
}

void TankCommanderUpWindow::ClickDefaultItem() {
  constexpr int kSentToWar = 9;
  if (RoleItems.empty()) return;
  if (App::GetTutorialsDate(TutorialType::Commander, kSentToWar))
    return RoleItems.front()->SelectOnClick();
  // The tutorial shows how to send a commander to war, so it needs one whom the player owns.
  const auto owned = std::ranges::find_if(RoleItems, [](const auto& item) {
    return App::CommanderManager().GetRoleResult(item->CommanderId());
  });
  (owned != RoleItems.end() ? *owned : RoleItems.front())->SelectOnClick();
  // Played after a cell has been selected, so the panel already shows the commander. If the player
  // owns none, that is the first cell.
  App::Get<TutorialController>().PlayCommanderGotoWarTutorial4();
}

// The id is stored even if no clickable cell has it. In that case no cell is marked, and the panel
// keeps what it showed.
void TankCommanderUpWindow::SelectItem(UniqueId commanderId) {
  _selected = commanderId;
  for (const Ref<CommanderCustomItem>& item : RoleItems) {
    const bool selected = item->CanClick() && item->CommanderId() == commanderId;
    item->SetSelect(selected);
    if (selected) _panel->SetUpCommanderAttribute(item->Commander());
  }
}

// ---- The panel.

void TankCommanderBuyWindow::Wire(Wiring& w) {
  w.Click(_btnGoToUp, &TankCommanderBuyWindow::GoToCommanderUpOnClick);
  w.Click(_btnGoActive, &TankCommanderBuyWindow::GoToCommanderUpOnClick);
  w.Click(_btnGoWar, [this] { CommanderSetGoToWar(true); });
  w.Click(_btnGoRest, [this] { CommanderSetGoToWar(false); });
  w.Click(_btnCommingSoon, &TankCommanderBuyWindow::CommingSoonBtnOnClick);
  w.StartsHidden(_sheet);
}

void TankCommanderBuyWindow::OnCreated() {
  Window::OnCreated();
  App::CommanderManager().TankCommanderStateRefreshed.Bind(this, [this] {
    // Until a first selection there is no commander, and SetUpBtn reads one without a check.
    if (Active() && _commander) SetUpBtn();
  });
}

void TankCommanderBuyWindow::SetUpCommanderAttribute(const Def<CommanderData>& commander) {
  _commander = commander;
  _sheet->SetActive(true);
  const auto* role = App::CommanderManager().RoleInUse(IdOf(commander));
  const auto item = commander->CreateCommanderItem();
  // Must come before the title, which takes the current level from this item. Without a role in
  // use the item stays as created, and the panel shows 0 stars.
  if (role) item->SetResult(*role);
  _title->SetText(
      fmt::format("{} ({})", item->Title(),
                  LocalizationKey("commanders.level").GetLocalized(item->GetCurrentLevel())));
  _stars->SetupStarInfo(role ? role->star : 0, commander->StarList().Count());
  _skills->Setup(commander, role ? role->star : 0);
  _attributes->SetUp(commander, role);
  SetUpBtn();
}

void TankCommanderBuyWindow::SetUpBtn() {
  const CommanderManager& commanders = App::CommanderManager();
  const UniqueId id = IdOf(_commander);
  const CommanderCardState state = commanders.GetCommanderState(id);
  const bool isOpen = _commander->Enable();
  // Ownership is read from the state: all but these two count as owned, for example CanUpStar or
  // MaxStar.
  const bool owned = isOpen && state != CommanderCardState::NotActive &&
                     state != CommanderCardState::CanActivation;
  // A commander on loan can serve without being owned. The panel then offers both activation and
  // the button for war or rest.
  const bool onLoan =
      isOpen && CommanderController::IsValidExperienceRole(commanders.GetExperienceRoleResult(id));
  const bool serves = commanders.IsCommanderInWar(id);
  _btnCommingSoon->SetActive(!isOpen);
  _btnGoActive->SetActive(isOpen && !owned);
  _btnGoToUp->SetActive(owned);
  _btnGoWar->SetActive((owned || onLoan) && !serves);
  _btnGoRest->SetActive((owned || onLoan) && serves);
  _btnGoActiveAlert->Show(state == CommanderCardState::CanActivation);
  // Relies on the order of CommanderCardState: CanClaim, CanUpStar and CanUpLevel stand before the
  // rest, and `owned` rules out CanActivation, which is first. Moving a value in that enum changes
  // when this alert shows.
  _btnGoToUpAlert->Show(owned && state <= CommanderCardState::CanUpLevel);
}

void TankCommanderBuyWindow::GoToCommanderUpOnClick() {
  if (App::CommanderManager().GetCommanderState(IdOf(_commander)) == CommanderCardState::MaxStar)
    return TankToast("commanders.step.complete.note");
  // These two calls prepare the windows and must come before the screen changes: the list keeps
  // its selection for the return, and the details know whom to show.
  ui::Get<TankCommanderUpWindow>()->KeepSelected();
  ui::Get<CommanderDetailsWindow>()->Setup(_commander);
  App::ScreenManager()->ShowScreen(Screens::CommanderDetailsScreen);
}

void TankCommanderBuyWindow::CommanderSetGoToWar(bool isGo) {
  const auto& tank = App::UserProfile().EquippedTank();
  // With no tank equipped nothing is sent, and the tutorial step stays open.
  if (!tank) return;
  App::CommanderManager().SetCommanderGotoWar(isGo, tank->UniqueId(), IdOf(_commander));
  App::Get<TutorialController>().FinishCommanderGotoWarTutorail();
}

void TankCommanderBuyWindow::CommingSoonBtnOnClick() { TankToast("commanders.state.notOpen"); }
