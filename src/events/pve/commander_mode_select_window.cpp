/*
 * Lists the commanders' campaigns as cards and leads from a chosen one to its stages. SortCell
 * reads the campaigns from the replica manager, orders them and gives them to the bound list,
 * which sets up a card for each. A tap reaches Choose, which asks the manager for fresh progress;
 * the page of stages opens only when the manager announces that progress, and _opening links the
 * two steps. Leaving the page marks the new campaigns as seen.
 */
#include "events/pve/commander_mode_select_window.h"

#include "app/clock.h"
#include "app/services.h"
#include "data/modes/playing_modes.h"
#include "data/tokens/commander_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/pve/commander_mode_stage_select_window.h"
#include "garage/level_select/level_list_window.h"
#include "garage/level_select/level_select_controller.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CommanderModeItem);
REGISTER_COMPONENT(CommanderModeSelectWindow);

namespace {

bool Runs(CommanderModeState state) {
  return state == CommanderModeState::New || state == CommanderModeState::Active;
}

}  // namespace

// ---- A campaign.

void CommanderModeItem::Wire(Wiring& w) {
  w.OwnClick([this] {
    // A tap on a campaign that is not running does nothing.
    if (Runs(_state)) Chosen.Raise(IdOf(_item.commanderData));
  });
}

void CommanderModeItem::Setup(const CommanderModeWindowItem& item) {
  _item = item;
  const UniqueId id = IdOf(item.commanderData);
  const auto* event = App::CommanderReplicaManager().GetPveEvent(id);
  _state = App::CommanderReplicaManager().GetCommanderModeState(id);
  const bool runs = Runs(_state);
  _bg->SetSprite(item.bg);
  _icon->SetSprite(item.commanderData->Thumbnail());
  _icon->SetMaterial(runs ? Asset<Material>() : ui::Theme::Grey());
  _fragment->SetSprite(item.fragmentSprite);
  _title->SetText(item.commanderData->Title());
  _description->SetText(
      LocalizationKey("campaign.about").GetLocalized(item.commanderData->Title()));
  _newBanner->SetActive(_state == CommanderModeState::New);
  _activeBanner->SetActive(_state == CommanderModeState::Active);
  _notOpen->SetActive(!runs);
  // If the event has ended, there is no date to count down to.
  const DateTime change = !event ? DateTime() : runs ? event->endDate : event->startDate;
  // Without an event the date is a default DateTime, which is not later than the server time, so
  // the timer is hidden and a campaign that does not run reads as not planned. A running campaign
  // keeps its own label whatever the date.
  const bool isAwaited = change > App::ServerTime();
  ui::ShowOrHide(*_nextStart, LocalizationKey(runs        ? "campaign.endsIn"
                                              : isAwaited ? "campaign.startsIn"
                                                          : "campaign.notPlanned")
                                  .GetLocalized());
  _time->SetActive(isAwaited);
  // The end of the countdown makes the list sort itself again, which reads the state of each
  // campaign anew.
  if (isAwaited) _time->CountTo(change, {.ended = [this] { Expired.Raise(); }});
}

void CommanderModeItem::SetSelected(bool selected) {
  constexpr float kSelectedScale = 1.01f;
  Object().SetLocalScale(Vector3(selected ? kSelectedScale : 1));
}

// ---- The list.

void CommanderModeSelectWindow::OnAssembled() {
  Window::OnAssembled();
  // The handlers are bound before Setup, since Setup starts the countdown that can raise Expired.
  // The highlight is worked out from _currentSelected each time a card is filled, so it follows
  // the campaign and not the position of the card.
  _items.Bind(_scroller, item,
              [this](CommanderModeItem& cell, const CommanderModeWindowItem& campaign) {
                cell.Chosen.Bind(this, &CommanderModeSelectWindow::Choose);
                cell.Expired.Bind(this, &CommanderModeSelectWindow::SortCell);
                cell.Setup(campaign);
                cell.SetSelected(IdOf(campaign.commanderData) == _currentSelected);
              });
}

void CommanderModeSelectWindow::OnCreated() {
  Window::OnCreated();
  CommanderReplicaManager& campaigns = App::CommanderReplicaManager();
  // This event, not the end of the request made in Choose, is what opens the page of stages.
  campaigns.CommanderReplicaUpadePveInfo.Bind(this,
                                              &CommanderModeSelectWindow::ShowSelectStageWindow);
  campaigns.UpdateCommanderConfigAction.Bind(this, [this] {
    // A hidden page can skip the change, because Show sorts the list again.
    if (Active()) SortCell();
  });
}

void CommanderModeSelectWindow::OnDisabled() {
  Window::OnDisabled();
  // A choice still waiting for its answer is dropped with the page, so a late answer cannot open
  // the stages over another screen.
  _opening = false;
  if (!World::Current().IsQuitting()) MarkNewSeen();
}

void CommanderModeSelectWindow::MarkNewSeen() {
  CommanderReplicaManager& campaigns = App::CommanderReplicaManager();
  // Goes through the rows of the list and not its cards, so campaigns that were never scrolled
  // into view are marked too.
  for (const CommanderModeWindowItem& campaign : _items.Rows()) {
    const UniqueId id = IdOf(campaign.commanderData);
    if (campaigns.GetCommanderModeState(id) == CommanderModeState::New) campaigns.SaveStateNew(id);
  }
}

void CommanderModeSelectWindow::BattleSelected() {
  const auto levels = ui::Get<LevelSelectController>();
  App::ScreenManager()->ShowScreen(Screens::LevelSelection);
  // Without a mode from Setup, the level list keeps its own selection.
  if (modeData) levels->LevelListWindow().OpenSetSelected(modeData);
  levels->BattleSelected();
  MarkNewSeen();
}

void CommanderModeSelectWindow::Show() {
  Window::Show();
  SortCell();
}

// Those that run come first, then those that start next.
void CommanderModeSelectWindow::SortCell() {
  const CommanderReplicaManager& campaigns = App::CommanderReplicaManager();
  std::vector<CommanderModeWindowItem> items = campaigns.CommanderUIConfig();
  std::ranges::stable_sort(items, {}, [&](const CommanderModeWindowItem& campaign) {
    const UniqueId id = IdOf(campaign.commanderData);
    const auto* event = campaigns.GetPveEvent(id);
    // The state is compared first, so the order of the enumerators in CommanderModeState decides
    // the groups, and changing it reorders the list. Within a group the earlier start comes first,
    // and a campaign without an event gets the largest number and goes last.
    return std::pair(campaigns.GetCommanderModeState(id),
                     event ? event->startDate.Ticks() : std::numeric_limits<int64_t>::max());
  });
  _items.SetRows(std::move(items));
}

void CommanderModeSelectWindow::Choose(UniqueId commanderId) {
  ui::Sounds().PlayBottomBarButtons();
  // A campaign without a configuration leaves the selection and the pending choice untouched.
  if (!App::CommanderReplicaManager().GetCommanderConfig(commanderId)) return;
  _currentSelected = commanderId;
  // Set before the request goes out, so that the flag is already there whenever the answer comes.
  _opening = true;
  // If this request fails, a later answer must not open the page.
  App::CommanderReplicaManager().RefreshInfo()->OnFinished(
      this, [this](Framework::Task<>&) { _opening = false; });
}

void CommanderModeSelectWindow::ShowSelectStageWindow() {
  // The exchange uses the choice up, so a later progress update does not open the page again. On
  // an inactive page the flag is not even read.
  if (Active() && std::exchange(_opening, false))
    App::ScreenManager()->ShowScreen(Screens::CommanderModeStageSelectScreen);
}
