/*
 * Runs a page of four tabs with one on view at a time: it checks whether a tab may open, swaps it
 * for the current one and keeps highlights and alert dots in step. A click goes through `Select`,
 * which asks `CheckSelectTab` before it calls `SelectTab`; `Show` goes straight to `SelectTab`
 * when a tab is already set. `_currentWindow` is the shared state and outlives `Dismiss`, so the
 * page reopens where it was left. The two rule sheets lie over the tabs and switch the lottery's
 * effects off while they are up.
 */
#include "events/integral_shop/integral_shop_window.h"

#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/popups/buy_mode_ui_controller.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/integral_shop/integral_shop_card_item.h"
#include "events/integral_shop/integral_shop_lottery_window.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "events/integral_shop/integral_shop_store_window.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/top_bar/top_bar.h"
#include "metagame/records/events/military_merit.h"
#include "profile/local_profile.h"
#include "profile/profile_host.h"
#include "ui/garage_audio.h"
#include "ui/kit/marks.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(IntegralShopPassWindow);
REGISTER_COMPONENT(IntegralShopWindow);

void IntegralShopPassWindow::Refresh() {
  PassportWindow::Refresh();
  // The shop page binds its `RefreshAlert` to this event, so the dots on the tabs are brought up
  // to date along with the pass.
  App::IntegralShopManager().ReFreshAlerEvent.Raise();
  // Between two wars, the record is that of the next season.
  const auto* pass = App::UserProfile().GetMilitaryMeritData(Category());
  // Without a record, or once the season has started, the page stays open. A start date still
  // ahead closes the whole shop, not just this tab.
  if (!pass || pass->startDate <= App::ServerTime()) return;
  App::GameEventsController().PlainTextPrompt(LocalizationKey("pointsStore.closed").GetLocalized());
  App::ScreenManager()->Close(ui::Get<IntegralShopWindow>());
}

void IntegralShopWindow::Wire(Wiring& w) {
  w.Click(_btn_lottery, &IntegralShopWindow::SelectTabLotteryOnClick);
  w.Click(_btn_pass, &IntegralShopWindow::SelectTabPassOnClick);
  w.Click(_btn_shop, &IntegralShopWindow::SelectTabShopOnClick);
  w.Click(_btn_tokenShop, &IntegralShopWindow::SelectTabTokenShopOnClick);
  w.On(_buyModeUiController->IsPointModeAciton, [this] {
    _normalStoreWindow->RefreshItems();
    _tokenStoreWindow->RefreshItems();
  });
  w.Control("CloseRule", &IntegralShopWindow::CloseRule);
  w.Control("HideLuckyRule", &IntegralShopWindow::HideLuckyRule);
  w.StartsHidden(_ruleView, _luckyHelpView, _lotteryWindow, _integralPassPort, _normalStoreWindow,
                 _tokenStoreWindow);
}

void IntegralShopWindow::OnCreated() {
  Window::OnCreated();
  // `Find` may come back empty; the dots are then updated only by `Show` and `SelectTab`.
  if (auto* manager = App::Find<IntegralShopManager>())
    manager->ReFreshAlerEvent.Bind(this, &IntegralShopWindow::RefreshAlert);
}

void IntegralShopWindow::Show() {
  Window::Show();
  // A tab set beforehand skips the check of its opening time. The lottery, as the default, is
  // checked, and if it is closed the page comes up without a tab.
  if (_currentWindow)
    SelectTab(*_currentWindow);
  else
    Select(*_lotteryWindow);
  RefreshAlert();
  App::IntegralShopManager().SaveRedPoint();
  _ruleView->SetActive(false);
  _luckyHelpView->SetActive(false);
}

void IntegralShopWindow::Dismiss() {
  Window::Dismiss();
  for (const Ref<GameScreen::Window>& tab : std::initializer_list<Ref<GameScreen::Window>>{
           _lotteryWindow, _tokenStoreWindow, _integralPassPort, _normalStoreWindow}) {
    if (tab->ActiveSelf()) tab->Dismiss();
  }
  ProfileHost::Current().GetInventory();  // The server has put the prizes into the inventory.
}

bool IntegralShopWindow::IsOpen(const GameScreen::Window& window) const {
  const IntegralShopManager& shop = App::IntegralShopManager();
  if (&window == _lotteryWindow.Get()) return shop.Lottery() && shop.IsInActivityTime();
  if (&window == _integralPassPort.Get()) return shop.IsIntegralPassEnable();
  if (&window == _normalStoreWindow.Get()) return shop.IsStoreEnable();
  // A window that is none of the four tabs counts as open.
  return &window != _tokenStoreWindow.Get() || shop.IsTokenStoreEnable();
}

// The order matters: a failed `RunningCheck` of the lottery blocks every switch, and a click on
// the tab already on view is ignored without the toast that a closed tab gets.
bool IntegralShopWindow::CheckSelectTab(const GameScreen::Window& window) const {
  if (!_lotteryWindow->RunningCheck()) return false;
  if (&window == _currentWindow.Get() && window.ActiveSelf()) return false;
  if (IsOpen(window)) return true;
  App::GameEventsController().PlainTextPrompt(LocalizationKey("pointsStore.closed").GetLocalized());
  return false;
}

void IntegralShopWindow::Select(GameScreen::Window& window) {
  if (CheckSelectTab(window)) SelectTab(window);
}

void IntegralShopWindow::SelectTabLotteryOnClick() { Select(*_lotteryWindow); }
void IntegralShopWindow::SelectTabPassOnClick() { Select(*_integralPassPort); }
void IntegralShopWindow::SelectTabShopOnClick() { Select(*_normalStoreWindow); }
void IntegralShopWindow::SelectTabTokenShopOnClick() { Select(*_tokenStoreWindow); }

void IntegralShopWindow::SelectTab(GameScreen::Window& window) {
  ui::Sounds().PlayTabsAndJoinButtons();
  // The old tab is dismissed before the new one is shown. When the page reopens on the same tab,
  // there is nothing to dismiss and the tab is just shown again.
  if (_currentWindow && _currentWindow.Get() != &window && _currentWindow->ActiveSelf())
    _currentWindow->Dismiss();
  // Must be set before `MarkTab`, which compares each tab with this field.
  _currentWindow = &window;
  window.Show();
  MarkTab();
  RefreshAlert();
}

void IntegralShopWindow::MarkTab() {
  _btn_lottery_on->SetActive(_currentWindow == _lotteryWindow);
  _btn_pass_on->SetActive(_currentWindow == _integralPassPort);
  _btn_shop_on->SetActive(_currentWindow == _normalStoreWindow);
  _btn_tokenShop_on->SetActive(_currentWindow == _tokenStoreWindow);
  // The tab of the pass has its own switch for this.
  _buyModeUiController->SetActive(_currentWindow != _integralPassPort);
}

void IntegralShopWindow::RefreshAlert() {
  const IntegralShopManager& shop = App::IntegralShopManager();
  _alertLottery->Show(shop.CanLottery(1) && shop.ResetPoolCount() > 0);
  _alertPass->Show(shop.CanClaimPass());
  _alertStore->Show(shop.CanFreeStore());
  if (const auto bar = ui::Find<TopBar>()) bar->UpdateIntegralPoint();
}

void IntegralShopWindow::ShowEffect(bool show) {
  // Does nothing unless the lottery is on view, so the rule sheets can call it from any tab.
  if (_lotteryWindow->ActiveInHierarchy()) _lotteryWindow->ShowEffect(show);
}

void IntegralShopWindow::ShowRule() {
  const auto* lottery = App::IntegralShopManager().Lottery();
  if (!lottery) return;
  ui::Sounds().PlayPopUpOpen();
  for (const auto& row : _ruleViewContent->Children()) {
    if (row->GetComponent<IntegralShopRuleCardItem>() && row->ActiveSelf()) row->Destroy();
  }
  // A copy, because weights are set to zero below and the lottery's own data must keep them.
  auto pool = lottery->rewardPool;
  std::ranges::sort(pool, std::ranges::greater(), &HandlerResponses::IntegralRewardPool::id);
  const IntegralShopManager& shop = App::IntegralShopManager();
  const int grandPrize = shop.FinialRewardId();
  // With a `luckRewardPoint` of 100 and a `CurrentLucky` of 99, 99 + 1 reaches 100: the next draw
  // is sure to give the grand prize if it is still undrawn. All other weights then become 0, which
  // makes its calculated chance 100.
  const bool isGrandPrizeSure =
      !shop.IsDrawn(grandPrize) && shop.CurrentLucky + 1 >= lottery->luckRewardPoint;
  // Drawn rewards can't be drawn again, so the chances of the others increase.
  for (auto& entry : pool)
    if (shop.IsDrawn(entry.id) || (isGrandPrizeSure && entry.id != grandPrize)) entry.weight = 0;
  int weights = 0;
  for (const auto& entry : pool) weights += entry.weight;
  for (const auto& entry : pool) {
    // If the layout defines the chance of this entry, it is used instead of the calculated one.
    const bool isListed = entry.id >= 1 && entry.id <= std::ssize(_poolPercent);
    // Both branches give percent: a listed 250 becomes 2.5, and remaining weights of 10 and 30
    // give 25 and 75. A listed chance takes no account of drawn rewards. The `max` avoids a
    // division by zero once everything is drawn.
    const float chance = isListed
                             ? _poolPercent[entry.id - 1] / 100
                             : 100.0f * static_cast<float>(entry.weight) / std::max(weights, 1);
    IntegralShopRuleCardItem& row = Instantiate(*_baseRuleItem, _ruleViewContent.Get());
    row.SetActive(row.SetUp(entry, chance));
  }
  _luckyValue->SetText(
      LocalizationKey("pointsStore.rule.luck").GetLocalized(lottery->luckRewardPoint));
  _ruleView->SetActive(true);
  ShowEffect(false);
}

void IntegralShopWindow::CloseRule() {
  _ruleView->SetActive(false);
  ShowEffect(true);
}

void IntegralShopWindow::ShowLuckyRule() {
  const auto* lottery = App::IntegralShopManager().Lottery();
  if (!lottery) return;
  _luckyValue2->SetText(
      LocalizationKey("pointsStore.rule.luck").GetLocalized(lottery->luckRewardPoint));
  _luckyHelpView->SetActive(true);
  ShowEffect(false);
}

void IntegralShopWindow::HideLuckyRule() {
  _luckyHelpView->SetActive(false);
  ShowEffect(true);
}
