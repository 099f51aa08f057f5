/*
 * Fills the popup with the rules of a mode and draws them as a column of text rows. `Open` hands
 * over the lines, the mode and the title before it appends the window, because `Show` builds the
 * rows from what is stored by then. Rows are kept between openings and only added when there are
 * too few.
 */
#include "garage/modes/mode_rule_popup.h"

#include "app/services.h"
#include "data/catalogue.h"
#include "data/competitions/integral_loot_data.h"
#include "data/modes/mode_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/integral_war/integral_war_manager.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(ModeRulePopup);

float IntegralWarDropPercent() {
  const Def<IntegralLootData>& loot = Catalogue::Current().integralLootData;
  // A stored share of 0.25 gives 25. Without loot data the answer is 0.
  return loot ? loot->KillDropPercentage() * 100 : 0;
}

void ModeRulePopup::Open(std::vector<LocalizationKey> lines, std::string title,
                         Def<ModeData> mode) {
  ui::Sounds().PlayPopUpOpen();
  Windows::ModeRulePanel->TakeAdvise(std::move(lines), std::move(mode));
  Windows::ModeRulePanel->TakeAdvise(std::move(title));
  if (!App::ScreenManager()->IsOnTop(Windows::ModeRulePanel))
    App::ScreenManager()->AppendWindow(Windows::ModeRulePanel);
}

void ModeRulePopup::TakeAdvise(std::vector<LocalizationKey> lines, Def<ModeData> mode) {
  _keys = std::move(lines);
  currentMode = std::move(mode);
}

void ModeRulePopup::TakeAdvise(std::string title) {
  _modeName = std::move(title);
  _titleText->SetText(_modeName);
}

void ModeRulePopup::Show() {
  Window::Show();
  while (_items.size() < _keys.size()) _items.emplace_back(&Instantiate(_template, _content.Get()));
  // Spare rows of a longer text are hidden, not destroyed: with five rows and three keys, rows 3
  // and 4 are switched off.
  for (size_t index = 0; index < _items.size(); ++index) {
    _items[index]->SetActive(index < _keys.size());
    if (index < _keys.size())
      _items[index]->GetComponentInChildren<Text>()->SetText(LineText(index));
  }
}

std::string ModeRulePopup::LineText(size_t index) const {
  // Indices count from zero, so the second and third lines get numbers. Without a mode every line
  // is shown as it is.
  if (currentMode && currentMode->GameMode() == TankNetwork::GameMode::IntegralWar) {
    const int freeBattles = App::IntegralWarManager().integralWarConfig.freeBattleNum;
    if (index == 1) return _keys[index].GetLocalized(freeBattles, freeBattles);
    if (index == 2) return _keys[index].GetLocalized(IntegralWarDropPercent());
  }
  return _keys[index].GetLocalized();
}
