#pragma once

#include <functional>

#include "garage/top_bar/top_bar_page.h"
#include "profile/fwd.h"
#include "ui/window.h"

class ActivityPopup;
class GasBar;
class NumberCounter;
class PlayerCard;
class TokenPurse;

// The bar across the top of the menus. It belongs to no screen: it stays while the screens change
// below it, and shows what the top screen's options and its `ITopBarPage` ask for.
class TopBar final : public GameScreen::Window {
 public:
  using TopButton = ::TopButton;

  // Following the screens (top_bar.cpp). `screen` has just been shown or hidden.
  void CheckBackActive(GameScreen::UIScreen& screen);
  void SetNameOrTitleContent();
  void ShowTopBarPanelAndLine(bool show);
  void ShowBackButton(bool show);
  void ShowClanWarContent(bool show);
  SceneObject& RuleContent() const;
  // The banner of a discount, which the pages of upgrades and of tanks fill and switch.
  ::ActivityPopup& ActivityPopup();
  // Covers the bar while a prize is drawn. The balances are updated only afterwards, because they
  // would reveal the prize. A tap on the cover runs `onClick`, if there is one.
  void SetTopMask(bool state, std::function<void()> onClick = {});
  void ShowBankPoint();

  // The currencies (currencies.cpp).
  void SetTopBarCurremcyActive(TopButton currencyType);
  void SetRaffleTicketsContent() { SetTopBarCurremcyActive(TopButton::Null); }
  void UpdateCommanderMedalNumber();
  void UpdateRaffleTickets();
  void UpdateIntegralPoint();
  void UpdateTokenPurses();
  ::GasBar& GasBar() const;

  // The player's card. The window of a new rank starts the slider when it closes.
  void UpdateUser();
  void StartRankSliderAnim();
  void UpdateClanWarUI();

  // The buttons (buttons.cpp).
  void OnBackButtonClick();
  void ShowRule();
  void OnOpenSideBarButtonClick();
  void OnStoreButtonClick();
  void OnHardCurrencyClick();
  void OnSoftCurrencyClick();
  void OnChatButtonClick();
  void OpenGetPointCurrencyPop();
  void ShowGetRaffleTicketsPop();
  void ShowIntegralTokenPop();
  void ShowCommanderMedalTokenPop();
  void ShowEnergyPopUp();
  void ShowLeagueWindow();
  // For the strips of the clan war. These work only on the home screen.
  void ShowClanWarPanel();
  void ShowJoinClanWarPanel();
  void ShowClanWarResults();

  // The marks on the store's and the side menu's buttons (marks.cpp).
  void CheckOffers();
  void CheckFreeItem();
  void CheckHasNotification();
  void CheckChat();

  // True while the player looks at a paint or decal from the event's conjoined offer. Going back
  // then reopens the offer.
  bool IsFromCojoinView = false;

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void RegisterEvents(User::LocalProfile& profile);
  void FollowOffers();
  void FollowChat();
  void UpdateCurrency();
  TopButton CurrencyOfScreen() const;
  Routine ReopenConjoinedOffer();
  static ITopBarPage* PageOf(const GameScreen::UIScreen* screen);

  std::function<void()> _onMaskClick;
  std::vector<Ref<TokenPurse>> _tokenPurses;
  RoutineHandle _reopening;

  Ref<::ActivityPopup> _activityPopup;
  Ref<Button> _backButton, _sideBarButton, _ruleContent, _storeButton, _chatButton, _topMask;
  Ref<SceneObject> _bottomPanelLine, _backTitleContents;
  Ref<Text> _backTitleText;
  Ref<PlayerCard> _nameContents;
  Ref<Button> _gasButtonObj, _raffleTicketsObj, _pointButtonObj, _integralPointButton,
      _commanderMedalButton, _softCurrencyButton, _hardCurrencyButton;
  Ref<::GasBar> _gasBar;
  Ref<SceneObject> _tokenContent;
  Template<TokenPurse> _tokenPurse;
  Ref<NumberCounter> _softCurrencyLabel, _hardCurrencyLabel, _commanderMedalNumber,
      _raffleTicketsLabel;
  Ref<Text> _pointNumberText, _integralPointNumber;
  Ref<SceneObject> _storeButtonAlert, _storeButtonFreeAlert, _hasActivity, _sideBarNotificationIcon,
      _sideBarGiftIcon;
  Ref<SceneObject> _newMessagesTopBar, _squadIconTopBar;
  Ref<SceneObject> ClanWarContent;
  FIELDS_AND(GameScreen::Window, _backButton, _sideBarButton, _ruleContent, _storeButton,
             _chatButton, _topMask, _activityPopup, _bottomPanelLine, _backTitleContents,
             _backTitleText, _nameContents, _gasButtonObj, _raffleTicketsObj, _pointButtonObj,
             _integralPointButton, _commanderMedalButton, _softCurrencyButton, _hardCurrencyButton,
             _tokenContent, _tokenPurse, _gasBar, _softCurrencyLabel, _hardCurrencyLabel,
             _commanderMedalNumber, _raffleTicketsLabel, _pointNumberText, _integralPointNumber,
             _storeButtonAlert, _storeButtonFreeAlert, _hasActivity, _sideBarNotificationIcon,
             _sideBarGiftIcon, _newMessagesTopBar, _squadIconTopBar, ClanWarContent)
};
