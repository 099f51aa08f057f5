#pragma once

#include "garage/commanders/cells/commander_role_item.h"
#include "garage/top_bar/top_bar_page.h"
#include "ui/screens/keys.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

// All commanders of the game, as a row of cards.
class CommanderListWindow final : public GameScreen::Window, public ITopBarPage {
 public:
  void Show() override;
  void ShowRule() { ShowRules(); }
  void ShowRules() override;
  // For the tutorial: the first commander's card, or null while it is out of view.
  CommanderRoleItem* GetCommanderFirstRoleItem() const;

 private:
  void OnAssembled() override;
  void OnCreated() override;
  void Refresh();

  ui::BoundList<Def<CommanderData>> _cards;

  Ref<Text> _amountText;
  Ref<ListView> _scroller;
  Template<CommanderRoleItem> _roleTemplate;
  FIELDS_AND(GameScreen::Window, _amountText, _scroller, _roleTemplate)
};

namespace Screens {
inline const ui::ScreenKey CommanderListScreen{
    "CommanderListScreen",
    ui::Windows<CommanderListWindow>(),
    {.title = "commanders.title", .hasRuleIcon = true, .fullScreen = true}};
}
