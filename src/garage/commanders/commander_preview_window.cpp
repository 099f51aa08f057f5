/*
 * Shows one commander in a popup, in one of three forms: a preview, a fresh recruit or a loan.
 * OpenUnlockCommanderPop fills the window before appending it to the screen. The form decides the
 * title, the stars and which attribute values are shown, and RefreshAttributes turns those values
 * into rows of percentages.
 */
#include "garage/commanders/commander_preview_window.h"

#include "app/services.h"
#include "core/text/amount_texts.h"
#include "data/tokens/commander_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/commanders/cells/attributes_info.h"
#include "garage/commanders/cells/skill_info.h"
#include "garage/commanders/cells/stars.h"
#include "garage/commanders/commander_manager.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CommanderPreviewWindow);

void CommanderManager::OpenUnlockCommanderPop(const Def<CommanderData>& commander,
                                              RoleInfoPopType type) {
  // Without a screen manager there is nowhere to show the popup, so the call does nothing.
  if (!App::ScreenManager()) return;
  const auto preview = ui::Get<CommanderPreviewWindow>();
  preview->SetNotOpen(commander, type);
  App::ScreenManager()->AppendNewWindow(preview);
}

void CommanderPreviewWindow::Wire(Wiring& w) { w.Control("Fine", &CommanderPreviewWindow::Back); }

// The commander must not be null, as he is read at once.
void CommanderPreviewWindow::SetNotOpen(const Def<CommanderData>& commander, RoleInfoPopType type) {
  const std::string name = commander->Title();
  // Indexed by the value of RoleInfoPopType, so both must keep the same order.
  constexpr const char* kTitles[] = {"commanders.preview", "commanders.recruited",
                                     "commanders.lent"};
  _titleText->SetText(LocalizationKey(kTitles[static_cast<int>(type)]).GetLocalized());
  _name->SetText(name);
  _story->SetText(commander->Description());
  _NotOpenText->SetActive(type == RoleInfoPopType::Preview);

  // A recruit starts with one star and a preview has none. Both show the smallest attribute
  // values; a loan replaces star and values below if its record is found.
  int star = type == RoleInfoPopType::Actice ? 1 : 0;
  CommanderAttributesChange change = commander->MinAttributesChange();
  const auto* loan = App::CommanderManager().GetExperienceRoleResult(IdOf(commander));
  if (type == RoleInfoPopType::ExperienceCard && loan) {
    star = loan->star;
    // If no upgrade step matches the loan's star and level, the smallest values stay.
    if (const auto step =
            commander->CreateCommanderItem()->GetBuyableLevelUpgrade(loan->star, loan->level))
      change = step->LevelData().AttributesChange();
  }
  _starItem->SetupStarInfo(star, commander->StarList().Count());
  _icon->SetSprite(commander->Thumbnail());
  _stage->SetColor(star > 0 ? ui::ColorOf(ui::Rarity::Rare) : ui::Theme::kSteel);
  RefreshAttributes(change);
  _skills->Setup(commander, star);
}

void CommanderPreviewWindow::RefreshAttributes(const CommanderAttributesChange& change) {
  // The two for defence come after it, and are left out here.
  constexpr int kShown = std::to_underlying(CommanderAttributesType::HeDamage) + 1;
  // Rows are added up to the needed number and reused by later calls.
  while (std::ssize(_attributes) < kShown)
    _attributes.emplace_back(&Instantiate(_attributeItem, _attributeItem->Object().Parent()));
  for (int i = 0; i < kShown; ++i) {
    const auto type = static_cast<CommanderAttributesType>(i);
    const float scale = CommanderBonus::ScaleOf(change, type);
    // A scale of 1 means no bonus, so its row is hidden. A scale of 1.15 is shown as +15%.
    _attributes[i]->SetActive(scale > 1);
    _attributes[i]->Setup(CommanderBonus::TitleOf(type),
                          Format("+{0:F0}%", (double{scale} - 1) * 100));
  }
}
