/*
 * Picks the currency buttons that suit the open screens and writes the player's balances into
 * their labels. SetTopBarCurremcyActive toggles the buttons: it takes the type it is given, or
 * asks CurrencyOfScreen when that is Null. UpdateCurrency refreshes the balances as a group, apart
 * from the raffle tickets, which are read when their button is chosen.
 */
#include "app/catalogue.h"
#include "app/menu_flags.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/activity_popup.h"
#include "commerce/store/window/store_window.h"
#include "core/text/amount_texts.h"
#include "data/tokens/currency_tokens.h"
#include "data/tokens/token_kinds.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/instantiate.h"
#include "events/gashapon/gashapon_manager.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "garage/top_bar/gas_bar.h"
#include "garage/top_bar/player_card.h"
#include "garage/top_bar/token_purse.h"
#include "garage/top_bar/top_bar.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"
#include "ui/widgets/counters/counters.h"

// The first answer from the top screen down to the page below the popups.
TopButton TopBar::CurrencyOfScreen() const {
  for (const Ref<GameScreen::UIScreen>& screen : App::ScreenManager()->Screens()) {
    if (!screen) continue;
    // The store answers before its windows are asked, so a page inside it has no say here.
    if (Screens::Store == screen) return TopButton::Point;
    ITopBarPage* page = PageOf(screen.Get());
    // A page that answers Null has no wish of its own, and the search goes on to the screen below
    // it.
    if (page && page->TopBarCurrency() != TopButton::Null) return page->TopBarCurrency();
    if (!screen->IsAppended()) break;
  }
  return TopButton::Gas;
}

void TopBar::SetTopBarCurremcyActive(TopButton currencyType) {
  const TopButton ofScreen = CurrencyOfScreen();
  const bool inPoints = App::PointModeActive();
  // Only a Null request is fitted to the point mode. A Turntable page gets Point while points are
  // active, and the store, which answers Point, gets Gas while they are not. A type passed by the
  // caller is shown as it is.
  if (currencyType == TopButton::Null) {
    currencyType = ofScreen;
    if (ofScreen == TopButton::Turntable && inPoints) currencyType = TopButton::Point;
    if (ofScreen == TopButton::Point && !inPoints) currencyType = TopButton::Gas;
  }
  // The points shop shows both of its currencies while it sells for points.
  const bool both = ofScreen == TopButton::IntegralShop && inPoints;
  if (both) _activityPopup->SetActiveWindow(false);  // There is no room for the discount's banner.
  _raffleTicketsObj->SetActive(currencyType == TopButton::Turntable);
  _gasButtonObj->SetActive(currencyType == TopButton::Gas);
  _pointButtonObj->SetActive(currencyType == TopButton::Point || both);
  _integralPointButton->SetActive(currencyType == TopButton::IntegralShop || both);
  _commanderMedalButton->SetActive(currencyType == TopButton::CommanderMedal);
  if (currencyType == TopButton::Turntable) UpdateRaffleTickets();
  // The home screen and the pages of other currencies have no room for these.
  _tokenContent->SetActive(!_tokenPurses.empty() && !_nameContents->ActiveSelf() &&
                           (currencyType == TopButton::Gas || currencyType == TopButton::Point));
}

void TopBar::UpdateCurrency() {
  // The labels keep their old numbers while the mask is up. SetTopMask calls this again when the
  // mask ends, which makes up for the skipped refresh.
  if (_topMask->ActiveSelf()) return;
  const User::LocalProfile& profile = App::UserProfile();
  _softCurrencyLabel->CountTo(profile.SoftCurrency());
  _hardCurrencyLabel->CountTo(profile.HardCurrency());
  _pointNumberText->SetText(Utils::MinifyLong(profile.PointCurrency()));
  UpdateIntegralPoint();
  UpdateCommanderMedalNumber();
  UpdateTokenPurses();
}

void TopBar::UpdateTokenPurses() {
  constexpr size_t kMostShown = 2;  // The inventory shows all.
  size_t shown = 0;
  for (const Def<TokenData>& token : App::TankTokenDatas()) {
    if (!IsCurrency(*token) || shown == kMostShown) continue;
    // Purses are created on demand and reused by position. `shown` is the index of the next one,
    // so it equals the size just when another is needed: with one purse made, the second currency
    // finds 1 == 1 and adds a purse.
    if (shown == _tokenPurses.size())
      _tokenPurses.push_back(&Instantiate(_tokenPurse, _tokenContent.Get()));
    _tokenPurses[shown]->SetActive(true);
    _tokenPurses[shown++]->Show(*token);
  }
}

void TopBar::UpdateCommanderMedalNumber() {
  const User::Inventory& inventory = App::UserProfile().Inventory();
  const auto medals = inventory.Items<CommanderMedalData::Item>();
  // Only the first medal item is read. Without one, front() would have nothing to return, so the
  // count is 0.
  _commanderMedalNumber->CountTo(medals.empty() ? 0 : inventory.GetAmount(*medals.front()));
}

void TopBar::UpdateRaffleTickets() {
  _raffleTicketsLabel->CountTo(App::GashaponManager().RaffleTickets());
}

void TopBar::UpdateIntegralPoint() {
  _integralPointNumber->SetText(Utils::MinifyLong(App::IntegralShopManager().CurrentAmount()));
}

::GasBar& TopBar::GasBar() const { return *_gasBar; }
