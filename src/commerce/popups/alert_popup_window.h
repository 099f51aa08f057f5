#pragma once

#include "data/store/order.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

// Tells the player that currency is missing and offers packs of it, or that a battle could not
// start. Most callers only need `App::ShowShortage` (commerce/orders/purchase.h).
class AlertPopupWindow final : public GameScreen::Window {
 public:
  // Each fills the currency alert; the caller then appends the window.
  void SetCurrency(const StoreOrder& order);
  void SetCurrency(const IBuyable& offerItem);
  void SetCurrencyHC(const StoreOrder& order, std::string source);
  void SetCurrencyHCForAmount(int hcAmount, std::string source);
  void SetCurrencySCForAmount(int scAmount, std::string source);
  ::Currency Currency() const { return _currency; }
  const std::string& Source() const { return _source; }
  void SetSource(std::string source) { _source = std::move(source); }
  // Has each pack's purchase run `OnBuyItemFinished`, until the window is closed.
  void ItemBuyRegisterEvents();
  void ItemBuyUnRegisterEvents();

  // What the retry button of the battle's alert starts. Each setter clears the other action.
  void SetOnStartBattleAction(std::function<void()> action);
  void SetOnStartChampionshipBattleAction(std::function<void(bool)> action);
  void SetRetryButtonStatus(bool canRetry);

  std::function<void()> OnBuyItemFinished;

 private:
  ::Currency _currency = ::Currency::Unknown;
  std::string _source;
};

namespace Windows {
inline const ui::Key<AlertPopupWindow> CurrencyAlertPopup{"CurrencyAlertPopup"};
inline const ui::Key<AlertPopupWindow> ServerErrorWindow{"ServerErrorWindow"};
}  // namespace Windows
