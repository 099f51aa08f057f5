#pragma once

#include "events/passport/passport_window.h"
#include "garage/top_bar/top_bar_page.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class BuyModeUiController;
class IntegralShopLotteryWindow;
class IntegralShopRuleCardItem;
class IntegralShopStoreWindow;
class IntegralShopTokenStoreWindow;
namespace ui {
class RedDot;
}

// The pass of the points war, as a tab of its shop.
class IntegralShopPassWindow final : public PassportWindow {
 protected:
  void Refresh() override;
  // The shop stays open until it is known whether the next season has begun.
  void OnSeasonEnded() override { Load(); }
};

// The shop of the points war: the lottery, the pass, and the two stores, each on a tab.
class IntegralShopWindow final : public GameScreen::Window, public ITopBarPage {
 public:
  // Each opens its tab, or tells why it cannot.
  void SelectTabLotteryOnClick();
  void SelectTabPassOnClick();
  void SelectTabShopOnClick();
  void SelectTabTokenShopOnClick();

  // The tab that the next `Show` opens, whether or not its time has come.
  void SetCurrentWindow(Ref<GameScreen::Window> window) { _currentWindow = window; }
  const Ref<GameScreen::Window>& CurrentWindow() const { return _currentWindow; }
  const Ref<IntegralShopLotteryWindow>& LotteryWindow() const { return _lotteryWindow; }
  const Ref<IntegralShopPassWindow>& IntegralPassPortWindow() const { return _integralPassPort; }
  const Ref<IntegralShopStoreWindow>& NormalStoreWindow() const { return _normalStoreWindow; }
  const Ref<IntegralShopTokenStoreWindow>& TokenStoreWindow() const { return _tokenStoreWindow; }

  // The effects of the grand prize go off behind whatever lies over the page.
  void ShowEffect(bool show);
  // The odds of the lottery.
  void ShowRule();
  void CloseRule();
  void ShowLuckyRule();
  void HideLuckyRule();

  void Show() override;
  void Dismiss() override;

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  std::optional<bool> HasRules() override { return true; }
  void ShowRules() override { ShowRule(); }
  TopButton TopBarCurrency() override { return TopButton::IntegralShop; }

  bool CheckSelectTab(const GameScreen::Window& window) const;
  bool IsOpen(const GameScreen::Window& window) const;
  void Select(GameScreen::Window& window);
  void SelectTab(GameScreen::Window& window);
  void MarkTab();
  void RefreshAlert();

  Ref<GameScreen::Window> _currentWindow;

  Ref<IntegralShopLotteryWindow> _lotteryWindow;
  Ref<IntegralShopPassWindow> _integralPassPort;
  Ref<IntegralShopStoreWindow> _normalStoreWindow;
  Ref<IntegralShopTokenStoreWindow> _tokenStoreWindow;
  Ref<Button> _btn_lottery, _btn_pass, _btn_shop, _btn_tokenShop;
  Ref<SceneObject> _btn_lottery_on, _btn_pass_on, _btn_shop_on, _btn_tokenShop_on;
  Ref<ui::RedDot> _alertLottery, _alertPass, _alertStore;
  Ref<SceneObject> _ruleView, _ruleViewContent, _luckyHelpView;
  Template<IntegralShopRuleCardItem> _baseRuleItem;
  Ref<Text> _luckyValue, _luckyValue2;
  // In hundredths of a percent. The first serves the entry with id 1.
  std::vector<float> _poolPercent;
  Ref<BuyModeUiController> _buyModeUiController;
  FIELDS_AND(GameScreen::Window, _lotteryWindow, _integralPassPort, _normalStoreWindow,
             _tokenStoreWindow, _btn_lottery, _btn_pass, _btn_shop, _btn_tokenShop, _btn_lottery_on,
             _btn_pass_on, _btn_shop_on, _btn_tokenShop_on, _alertLottery, _alertPass, _alertStore,
             _ruleView, _ruleViewContent, _luckyHelpView, _baseRuleItem, _luckyValue, _luckyValue2,
             _poolPercent, _buyModeUiController)
};

namespace Screens {
inline const ui::ScreenKey IntegralShopScreen{"IntegralShopScreen",
                                              ui::Windows<IntegralShopWindow>(),
                                              {.title = "pointsStore.title", .fullScreen = true}};
}  // namespace Screens
