#pragma once

#include "data/fwd.h"
#include "data/store/order.h"
#include "ui/screens/dismiss_guard.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class SoftHardStoreListItem;
namespace ui {
class RewardTile;
}
namespace Analytics {
struct PackAlert;
}

// Tells the player that currency is missing and offers packs of it, or that a battle could not
// start. A newcomer who lacks currency is first given a free pack. Most callers only need
// `App::ShowShortage` (commerce/orders/purchase.h).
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
  // Opens the store at the missing currency.
  void SetCurrencyTab();

  // What the retry button of the battle's alert starts. Each setter clears the other action.
  void SetOnStartBattleAction(std::function<void()> action);
  void SetOnStartChampionshipBattleAction(std::function<void(bool)> action);
  void SetRetryButtonStatus(bool canRetry);
  void Retry();

  // The newcomer's gift (alert_gift.cpp).
  bool HasNoviceWelfare() const;
  void RefreshNoviceWelfareInfo();
  void ClaimNoviceWelfareFreeReward();
  // Closes the window, unless a gift waits to be claimed.
  void BackByBattle();

  void Show() override;

  std::function<void()> OnBuyItemFinished;

 private:
  // The cheapest pack that covers the shortfall, the next dearer one, and a featured one.
  using PackChoice = std::array<Def<PackItemData>, 3>;

  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;

  bool IsAboutCurrency() const { return _currency != ::Currency::Unknown; }
  void ShowPanel(const Ref<SceneObject>& panel);
  void Fill(::Currency currency, Due due);
  PackChoice FindClosestPackIndex(int shortfall, bool soft) const;
  void LayOutPacks(PackChoice packs);
  Analytics::PackAlert AlertReport() const;
  void PurchaseResult(const OrderPtr& order);
  Routine CloseAfter(float seconds);
  void OnClosed();

  Def<PackItemData> FreePackOnOffer() const;
  void HoldPlayerForGift();
  void OnGiftClaimed(const OrderPtr& order);
  Routine CloseOnceOnTop();
  void OpenNewCurrencyPopup();

  ::Currency _currency = ::Currency::Unknown;
  std::string _source;
  int _amount = 0;
  std::function<void()> _startBattleAction;
  std::function<void(bool)> _startChampionshipBattleAction;
  bool _canRetry = false, _retrying = false;
  Def<PackItemData> _noviceWelfarePack, _noviceWelfareRelationPack;
  GameScreen::DismissGuard _guard;

  Ref<SceneObject> _currencyPanel, _noviceWelfarePanel, _errorPanel, _specialOffer;
  Ref<Text> _msgLabel, _shortfall, _titleText, _titleLabel, _errorLabel;
  Ref<Image> _currencyIcon, _giftPicture;
  std::vector<Ref<SoftHardStoreListItem>> _storeListItems;
  Ref<ui::RewardTile> _hardGift, _softGift;
  Ref<Button> _storeButton, _noviceWelfareClaimButton, _noviceWelfareCloseButton, _retryButton;
  // The featured packs. The dearest of them in the missing currency takes the third place.
  std::vector<std::string> _limit;
  LocalizationKey _cashMsg = "alert.noCoins", _diamondMsg = "alert.noGems";
  LocalizationKey _softGiftKey = "alert.giftOfCoins", _hardGiftKey = "alert.giftOfGems";
  LocalizationKey _titleKey1 = "alert.noBattle", _titleKey2 = "alert.retryTitle";
  LocalizationKey _msgKey1 = "alert.noBattleText", _msgKey2 = "alert.retryText";
  FIELDS_AND(GameScreen::Window, _currencyPanel, _noviceWelfarePanel, _errorPanel, _specialOffer,
             _msgLabel, _shortfall, _titleText, _titleLabel, _errorLabel, _currencyIcon,
             _giftPicture, _storeListItems, _hardGift, _softGift, _storeButton,
             _noviceWelfareClaimButton, _noviceWelfareCloseButton, _retryButton, _limit, _cashMsg,
             _diamondMsg, _softGiftKey, _hardGiftKey, _titleKey1, _titleKey2, _msgKey1, _msgKey2)
};

namespace Windows {
inline const ui::Key<AlertPopupWindow> CurrencyAlertPopup{"CurrencyAlertPopup"};
inline const ui::Key<AlertPopupWindow> ServerErrorWindow{"ServerErrorWindow"};
}  // namespace Windows
