/*
 * Maps each kind of suggestion to its popup and handles the player's answer. `TakeAdvise` fills a
 * popup and keeps the suggestion, which `AcceptAdvise` later uses to prepare and open the matching
 * page. Both answers go to `TankAdvisor`, which adjusts the pause before the next suggestion, and
 * to analytics. A refusal then closes the popup and starts the battle.
 */
#include "garage/advisors/advise_popups.h"

#include "app/services.h"
#include "core/analytics/events/commerce/offers.h"
#include "data/customs/tank_customs_data.h"
#include "data/tanks/tank_upgrades.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/advisors/advise_suggestion.h"
#include "garage/advisors/improvements_advisor_manager.h"
#include "garage/advisors/tank_advisor.h"
#include "garage/customs/decorate_window.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/troop/troop_screens.h"
#include "garage/upgrades/customs_store_window.h"
#include "garage/upgrades/upgrade_list_window.h"
#include "tutorial/tutorial_controller.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(AdvisePopupSceneObjectWindow);
REGISTER_COMPONENT(AdvisePopupUpgradeWindow);
LIVES_WITH_GARAGE(ImprovementsAdvisorManager);

namespace {

// Shared by the accepted and the refused event of the upgrade popup, so that both describe the
// suggestion alike. The other popup sends its events with default values.
constexpr Analytics::Advice kUpgradeAdvice{.suggestsPartUpgrade = true, .hasUpgradeType = true};

void GoOnToBattle(GameScreen::Window& popup) {
  App::ScreenManager()->Close(&popup);
  ui::Get<LevelSelectController>()->StartBattle();
}

}  // namespace

// Tanks, patterns and decals share one popup. The two upgrade kinds use one class under two keys,
// and the key is what tells them apart later.
GameScreen::Window* ImprovementsAdvisorManager::WindowOf(AdviseType type) {
  switch (type) {
    case AdviseType::None:
      return nullptr;
    case AdviseType::NewTank:
    case AdviseType::Pattern:
    case AdviseType::Decal:
      return Windows::AdviseBeforeBattleWindow.Get();
    case AdviseType::UpgradeClaim:
      return Windows::AdviseUpgradeToClaimBeforeBattleWindow.Get();
    case AdviseType::UpgradeBuy:
      return Windows::AdviseBuyUpgradeBeforeBattleWindow.Get();
  }
  // Every enumerator returns above, so only a value cast from outside the enumeration gets here.
  throw ArgumentError("There is no popup for this kind of suggestion");
}

// Lists of tanks, upgrades and null customs all end as `None`. A custom that is not a pattern
// counts as a decal.
AdviseType AdvisePopupSceneObjectWindow::ObjectToAdviseType(const Advice& advice) {
  if (std::holds_alternative<Def<TankData>>(advice)) return AdviseType::NewTank;
  const auto* custom = std::get_if<Def<TankCustomsData>>(&advice);
  if (!custom || !*custom) return AdviseType::None;
  return custom->As<TankPatternData>() ? AdviseType::Pattern : AdviseType::Decal;
}

void AdvisePopupSceneObjectWindow::Wire(Wiring& w) {
  w.Click(_garageAdviseButton, &AdvisePopupSceneObjectWindow::AcceptAdvise);
  w.Click(_customsAdviseButton, &AdvisePopupSceneObjectWindow::AcceptAdvise);
  w.Control("Refuse", &AdvisePopupSceneObjectWindow::RefuseAdvise);
}

void AdvisePopupSceneObjectWindow::TakeAdvise(const Advice& advice) {
  // Kept because `AcceptAdvise` runs later, from a button, and needs both the suggestion and its
  // kind.
  _advised = advice;
  _adviseType = ObjectToAdviseType(advice);
  const bool isTank = _adviseType == AdviseType::NewTank;
  _garageAdviseButton->SetActive(isTank);
  // With `None` both accept buttons are hidden, which leaves the player only the refusal.
  _customsAdviseButton->SetActive(!isTank && _adviseType != AdviseType::None);
  _message->SetText(LocalizationKey(isTank ? "advice.tank" : "advice.custom").GetLocalized());
  if (isTank) _picture->SetSprite(std::get<Def<TankData>>(advice)->Thumbnail());
  if (const auto* custom = std::get_if<Def<TankCustomsData>>(&advice); custom && *custom)
    _picture->SetSprite((*custom)->Thumbnail());
}

void AdvisePopupSceneObjectWindow::AcceptAdvise() {
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  screens.Close(this);
  // Counted before the check for `None`, so the pause gets shorter even if there is no page to
  // open.
  App::Get<TankAdvisor>().RecordAcceptAdvice();
  if (_adviseType == AdviseType::None) return;
  Analytics::AcceptedTankAdvise({});
  ui::Sounds().PlayPopUpOpen();
  // The tank case ends here with the store. What remains below is a pattern or a decal.
  if (const auto* tank = std::get_if<Def<TankData>>(&_advised)) {
    App::Get<TutorialController>().GameGuideAdviseObject(**tank);
    return App::ShowTankStore();
  }
  const Ref page = ui::Get<DecorateWindow>();
  // `std::get` cannot throw here, and the custom is not null: `ObjectToAdviseType` gives `Pattern`
  // or `Decal` only for a filled custom.
  const auto& custom = std::get<Def<TankCustomsData>>(_advised);
  // The page receives the custom before its screen is shown, and the tab is chosen after that.
  page->TakeAdvise(custom);
  App::Get<TutorialController>().GameGuideAdviseObject(*custom);
  screens.ShowScreen(Screens::DecorateScreen);
  _adviseType == AdviseType::Pattern ? page->SelectPatternsTab() : page->SelectDecalsTab();
}

void AdvisePopupSceneObjectWindow::RefuseAdvise() {
  App::Get<TankAdvisor>().RecordRefuseAdvice();
  Analytics::RefusedTankAdvise({});
  GoOnToBattle(*this);
}

// One class serves two windows, so the window compares itself with the one registered under the
// claim key. Any other instance counts as `UpgradeBuy`.
AdviseType AdvisePopupUpgradeWindow::Type() const {
  return Windows::AdviseUpgradeToClaimBeforeBattleWindow.Find() == this ? AdviseType::UpgradeClaim
                                                                        : AdviseType::UpgradeBuy;
}

void AdvisePopupUpgradeWindow::Wire(Wiring& w) {
  w.Control("Refuse", &AdvisePopupUpgradeWindow::RefuseAdvise);
  w.Control("Accept", &AdvisePopupUpgradeWindow::AcceptAdvise);
}

void AdvisePopupUpgradeWindow::TakeAdvise(const Advice& advice) {
  const auto* upgrade = std::get_if<std::shared_ptr<BuyablePartUpgrade>>(&advice);
  // Other kinds of suggestion and null upgrades are ignored, and an earlier upgrade and its text
  // then stay in place.
  if (!upgrade || !*upgrade) return;
  _advised = *upgrade;
  _message->SetText(LocalizationKey(Type() == AdviseType::UpgradeClaim ? "advice.claimUpgrade"
                                                                       : "advice.buyUpgrade")
                        .GetLocalized(_advised->Part().Title(), _advised->Tank()->Title()));
}

void AdvisePopupUpgradeWindow::AcceptAdvise() {
  App::ScreenManager()->Close(this);
  App::Get<TankAdvisor>().RecordAcceptAdvice();
  // Without an upgrade the popup still closes and the acceptance still counts, but no page opens.
  if (!_advised) return;
  Analytics::AcceptedTankAdvise(kUpgradeAdvice);
  ui::Sounds().PlayPopUpOpen();
  // The list window is given the upgrade before `GoToTab` leads to the parts of the same tank.
  ui::Get<UpgradeListWindow>()->TakeAdvise(_advised);
  auto& tutorial = App::Get<TutorialController>();
  Type() == AdviseType::UpgradeClaim ? tutorial.GameGuideAdviseUpgradeClaim(*_advised)
                                     : tutorial.GameGuideAdviseUpgradeBuy(*_advised);
  ui::Get<CustomsStoreWindow>()->GoToTab(CustomsStoreWindow::SellingCustom::UpgradeParts,
                                         _advised->Tank()->Data());
}

void AdvisePopupUpgradeWindow::RefuseAdvise() {
  App::Get<TankAdvisor>().RecordRefuseAdvice();
  Analytics::RefusedTankAdvise(kUpgradeAdvice);
  // Starts the short pause in which `ClaimUpgrade` gives nothing. Refusing to buy doesn't start
  // it; that suggestion is held back by the advisor's battle counter alone.
  if (Type() == AdviseType::UpgradeClaim) AdviseSuggestion::SetUpgradeClaimRefusalTime();
  GoOnToBattle(*this);
}
