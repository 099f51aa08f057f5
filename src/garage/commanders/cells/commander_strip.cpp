/*
 * Fills a strip with one small item per commander and passes a tap on any of them up to the owner.
 * A tap travels from the item's EventItemSelected to the list's Selected, and the owner answers by
 * calling SetUp again with the new choice. The items are reused by position, so the same item can
 * stand for another commander after each SetUp.
 */
#include "garage/commanders/cells/commander_strip.h"

#include "data/tokens/commander_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/commanders/cells/stars.h"
#include "garage/commanders/commander_controller.h"
#include "garage/commanders/commander_manager.h"
#include "ui/garage_audio.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CommanderSmallItem);
REGISTER_COMPONENT(CommanderSmallItemList);

void CommanderSmallItem::Wire(Wiring& w) {
  w.OwnClick([this] {
    ui::Sounds().PlaySelectUpgrade();
    EventItemSelected.Raise(_item);
  });
  w.StartsHidden(selectGo);
}

void CommanderSmallItem::SetUp(const Def<CommanderData>& commander) {
  _item = commander;
  CommanderManager& commanders = App::CommanderManager();
  const UniqueId id = IdOf(commander);
  const auto* role = commanders.GetRoleResult(id);
  const bool onLoan =
      CommanderController::IsValidExperienceRole(commanders.GetExperienceRoleResult(id));
  const CommanderCardState state = commanders.GetCommanderState(id);
  roleIcon->SetSprite(commander->Thumbnail());
  roleIcon->SetMaterial(commander->Enable() ? Asset<Material>() : ui::Theme::Grey());
  qualityBg->SetColor(role ? commanders.GetQualityColor(id) : ui::Theme::kSteel);
  _mask->SetActive(!role && !onLoan);
  _experienceAlert->SetActive(onLoan);
  // The comparison relies on the order of the enum: CanUpLevel and the states before it count as
  // calls to act. During a loan only CanActivation still raises the dot.
  _alert->Show(commander->Enable() && state <= CommanderCardState::CanUpLevel &&
               (state == CommanderCardState::CanActivation || !onLoan));
  _starPanel->SetupStarInfo(role ? role->star : 0, commander->StarList().Count());
}

void CommanderSmallItem::Select(bool selected) { selectGo->SetActive(selected); }

void CommanderSmallItemList::SetUp(const Def<CommanderData>& selected) {
  const auto commanders = App::Get<CommanderController>().AllRole();
  while (_items.size() < commanders.size()) {
    CommanderSmallItem& item = Instantiate(_roleTemplate, _roleTemplate->Object().Parent());
    // Bound once, when the item is made. The copy matters: chosen may refer to the item's own
    // _item, which a listener that calls SetUp overwrites while the event is still running.
    item.EventItemSelected.Bind(this, [this](const Def<CommanderData>& chosen) {
      Selected.Raise(Def<CommanderData>(chosen));
    });
    _items.emplace_back(&item);
  }
  // Items are added but not removed. With 8 items and 6 commanders, the last two are hidden and
  // keep their old content.
  for (size_t i = 0; i < _items.size(); ++i) {
    _items[i]->SetActive(i < commanders.size());
    if (i >= commanders.size()) continue;
    _items[i]->SetUp(commanders[i]);
    _items[i]->Select(commanders[i] == selected);
  }
}
