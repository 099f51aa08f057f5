/*
 * Fills the page of commander cards and the line that compares how many the player can use with
 * how many there are. Refresh rebuilds both from the controller and the manager. It runs on Show,
 * and again when the manager reports new records or the unlocking of the feature.
 */
#include "garage/commanders/commander_list_window.h"

#include "app/services.h"
#include "data/tokens/commander_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/commanders/commander_controller.h"
#include "garage/commanders/commander_manager.h"
#include "garage/modes/mode_rule_popup.h"
#include "ui/garage_audio.h"

REGISTER_COMPONENT(CommanderListWindow);

void CommanderListWindow::OnAssembled() {
  Window::OnAssembled();
  _cards.Bind(_scroller, _roleTemplate, &CommanderRoleItem::Setup);
}

void CommanderListWindow::OnCreated() {
  Window::OnCreated();
  const auto refresh = [this] {
    // A hidden page can skip the event, because Show refreshes it anyway.
    if (Active()) Refresh();
  };
  App::CommanderManager().MetadataRefreshed.Bind(this, refresh);
  // The reward for unlocking the feature includes the fragments to recruit a commander, who then
  // moves to the front.
  App::CommanderManager().UnLockCommanderAction.Bind(this, refresh);
}

void CommanderListWindow::Show() {
  Window::Show();
  Refresh();
}

void CommanderListWindow::Refresh() {
  std::vector<Def<CommanderData>> commanders = App::Get<CommanderController>().AllRole();
  _amountText->SetText(LocalizationKey("commanders.amount")
                           .GetLocalized(App::CommanderManager().Count(), commanders.size()));
  // The empty entry adds one more card after the last commander. It must come after the amount
  // text, which would otherwise count it: 20 commanders would read as 21.
  commanders.emplace_back();
  _cards.SetRows(std::move(commanders));
}

void CommanderListWindow::ShowRules() {
  ui::Sounds().PlayPopUpOpen();
  ModeRulePopup::Open({"commanders.rule1", "commanders.rule2", "commanders.rule3"},
                      LocalizationKey("commanders.title").GetLocalized(), {});
}

CommanderRoleItem* CommanderListWindow::GetCommanderFirstRoleItem() const {
  return static_cast<CommanderRoleItem*>(_scroller->CellAt(0));
}
