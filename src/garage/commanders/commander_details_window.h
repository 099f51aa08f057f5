/*
 * Declares the full-screen page of a single commander and the screen key under which it is
 * registered. The page keeps the commander together with his next step, and has separate methods
 * for the step, its costs, the delivery and the finish price. It answers the top bar with
 * commander medals as its currency.
 */
#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "data/store/order.h"
#include "garage/commanders/next_step.h"
#include "garage/top_bar/top_bar_page.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

// These types appear here just as arguments of Ref, so their names are enough and the header need
// not include the cells.
class CommanderAttributesInfo;
class CommanderSkillRow;
class CommanderSmallItemList;
class StarListItem;

// The page of one commander. Its only action is his next step: the player recruits him, raises his
// level or his star, waits for it, or claims it.
class CommanderDetailsWindow final : public GameScreen::Window, public ITopBarPage {
 public:
  void Setup(const Def<CommanderData>& commander);
  // Returns a reference into the window, so a caller that must outlive the page or a later Setup
  // needs a copy.
  const Def<CommanderData>& Commander() const { return _roleInfo; }
  void Refresh();
  void Show() override;
  void ShowRules() override;
  TopButton TopBarCurrency() override { return TopButton::CommanderMedal; }

 private:
  // What the player holds of a price, and what it asks for.
  struct Cost {
    Ref<SceneObject> row;
    Ref<Image> icon;
    Ref<Text> held, need;
    FIELDS(row, icon, held, need)
  };

  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnOrderFinished(const OrderPtr& order);
  void ShowCommander(bool animate);
  void ShowStep();
  void ShowCosts();
  // Static because it depends on its arguments alone: one routine can fill either of the two Cost
  // blocks.
  static void ShowCost(const Cost& cost, UniqueId tokenId, int held, int need, bool enough);
  void ShowDelivery();
  void ShowFinishPrice();
  void BuyItem();
  void CliamOrder();
  void ShowExperienceCardInfo();
  Routine PlayUpgrade(bool isStar);

  Def<CommanderData> _roleInfo;
  NextCommanderStep _step;

  Ref<CommanderSmallItemList> _strip;
  Ref<Image> _stage, _roleIcon;
  Ref<Text> _roleName, _story, _levelText, _stepTitle, _stepNote, _buyText;
  Ref<StarListItem> _starPanel;
  Ref<CommanderAttributesInfo> _attributes;
  Ref<CommanderSkillRow> _skills;
  Cost _ownCost, _commonCost;
  Ref<Button> _buyButton, _claimButton, _loanButton, _waitButton, _notOpenButton;
  Ref<ui::PriceButton> _finishButton;
  Ref<ui::TimerChip> _remainingTime;
  Ref<ui::RedDot> _alert;
  Ref<SceneObject> _maxed, _aniDuaringMask;
  // A Ref added to the class belongs in this list as well. _roleInfo and _step are plain state and
  // stay out, while Cost lists its own parts.
  FIELDS_AND(GameScreen::Window, _strip, _stage, _roleIcon, _roleName, _story, _levelText,
             _stepTitle, _stepNote, _buyText, _starPanel, _attributes, _skills, _ownCost,
             _commonCost, _buyButton, _claimButton, _loanButton, _waitButton, _notOpenButton,
             _finishButton, _remainingTime, _alert, _maxed, _aniDuaringMask)
};

namespace Screens {
inline const ui::ScreenKey CommanderDetailsScreen{
    "CommanderDetailsScreen",
    ui::Windows<CommanderDetailsWindow>(),
    {.title = "commanders.title", .hasRuleIcon = true, .fullScreen = true}};
}
