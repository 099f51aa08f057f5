/*
 * Offers two battle modes to a clan member and opens the level selection for a squad in the chosen
 * one. The cards are filled and the first is selected on creation; a click moves the selection,
 * and confirming passes the mode on to the level list.
 */
#include "social/clans/popups/legion_mode_select_popup.h"

#include "app/services.h"
#include "app/session.h"
#include "data/modes/playing_modes.h"
#include "engine/canvas/controls/button.h"
#include "engine/world/component_class.h"
#include "garage/level_select/level_list_window.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_item.h"
#include "garage/modes/mode_select_window.h"
#include "match/start_battle_controller.h"
#include "profile/local_profile.h"
#include "social/clans/social_window.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LegionModeSelectPopup);

// Must be at least as many as kModes in OnCreated, which otherwise returns without setting up a
// card.
void LegionModeSelectPopup::Defaults() { _items.resize(2); }

void LegionModeSelectPopup::Wire(Wiring& w) {
  w.Click(_confirmBtn, &LegionModeSelectPopup::CreateSquad);
}

void LegionModeSelectPopup::OnCreated() {
  Window::OnCreated();
  constexpr ModeCardType kModes[] = {ModeCardType::TeamDeathmacth_Individual,
                                     ModeCardType::Conquest_Individual};
  if (_items.size() < std::size(kModes)) return;
  const auto modes = ui::Get<ModeSelectWindow>();
  for (size_t i = 0; i < _items.size(); ++i) {
    // Cards beyond the known modes are hidden and get no data.
    _items[i]->SetActive(i < std::size(kModes));
    if (i >= std::size(kModes)) continue;
    _items[i]->Setup(modes->GetModeItemData(kModes[i]));
    _items[i]->OnSelect.Bind(this, &LegionModeSelectPopup::Select);
  }
  // Preselects a card, so confirming works without a click.
  Select(*_items[0]);
}

ModeItem* LegionModeSelectPopup::CurrentSelected() const {
  const auto found =
      std::ranges::find_if(_items, [](const auto& item) { return item->Selected(); });
  return found == _items.end() ? nullptr : found->Get();
}

void LegionModeSelectPopup::Select(ModeItem& modeItem) {
  // Sets every card, which keeps exactly one selected.
  for (const auto& item : _items) item->SetSelected(item.Get() == &modeItem);
}

// The mode selection knows one entry for all squads; the level selection has the picked mode.
void LegionModeSelectPopup::CreateSquad() {
  const ModeItem* selected = CurrentSelected();
  if (!selected) return;
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  screens.Close(this);
  // Without a clan the player is sent to the social screen, and no squad is made.
  if (!App::UserProfile().HasClan()) return screens.ShowScreen(Screens::Social);
  const auto modes = ui::Get<ModeSelectWindow>();
  modes->SetCurrentSelectedData(modes->GetModeItemData(ModeCardType::TeamDeathmacth_Squad));
  modes->selectModeType = ModeCardType::TeamDeathmacth_Squad;
  const auto levels = ui::Get<LevelSelectController>();
  // A card without data leaves the level list's own selection alone.
  if (selected->ItemData())
    levels->LevelListWindow().SetSelected(selected->ItemData()->PlayingMode());
  App::Get<StartBattleController>().OpenLevelSelect();
  levels->PartySelected();
  // A player who is already in a party keeps it; otherwise a new squad is created.
  if (!App::UserProfile().HasParty()) levels->CreateSquad();
}
