/*
 * Wires the bar's buttons, follows the player's data and fits the bar to the screen in use.
 * RegisterEvents binds the profile's events and reads the present state once. CheckBackActive
 * handles a change of screen: first the back and side bar buttons, then the name or title, then
 * the currency. A page has its say through the ITopBarPage that PageOf finds among its windows.
 */
#include "garage/top_bar/top_bar.h"

#include "app/menu_flags.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "commerce/offers/activity_popup.h"
#include "commerce/vip/vip_notices.h"
#include "data/tokens/token_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/home/daily_popups.h"
#include "garage/top_bar/player_card.h"
#include "garage/top_bar/token_purse.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "social/chat/chat_entry.h"
#include "social/clans/clan_state.h"
#include "social/clans/clan_war_strips.h"
#include "ui/screen_manager.h"
#include "ui/screens/screen_in_use.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TopBar);

namespace {

bool IsHomeBelowPopups(const GameScreen::ScreenManager& screens) {
  // Popups are appended screens, so the first one that is not appended is the page: home under two
  // popups still counts as home. With no such screen the search returns end(), which must be ruled
  // out before it is dereferenced.
  const auto page = std::ranges::find_if(
      screens.Screens(), [](const auto& screen) { return screen && !screen->IsAppended(); });
  return page != screens.Screens().end() && *page == &screens.BootScreen();
}

}  // namespace

void TopBar::Wire(Wiring& w) {
  w.Click(_backButton, &TopBar::OnBackButtonClick);
  w.Click(_sideBarButton, &TopBar::OnOpenSideBarButtonClick);
  w.Click(_ruleContent, &TopBar::ShowRule);
  w.Click(_storeButton, &TopBar::OnStoreButtonClick);
  w.Click(_chatButton, &TopBar::OnChatButtonClick);
  w.Click(_gasButtonObj, &TopBar::ShowEnergyPopUp);
  w.Click(_raffleTicketsObj, &TopBar::ShowGetRaffleTicketsPop);
  w.Click(_pointButtonObj, &TopBar::OpenGetPointCurrencyPop);
  w.Click(_integralPointButton, &TopBar::ShowIntegralTokenPop);
  w.Click(_commanderMedalButton, &TopBar::ShowCommanderMedalTokenPop);
  w.Click(_softCurrencyButton, &TopBar::OnSoftCurrencyClick);
  w.Click(_hardCurrencyButton, &TopBar::OnHardCurrencyClick);
  w.Click(_topMask, [this] {
    // The action may replace itself.
    if (const auto onClick = _onMaskClick) onClick();
  });
  w.StartsHidden(_backButton, _backTitleContents, _ruleContent, _bottomPanelLine, _topMask,
                 _raffleTicketsObj, _pointButtonObj, _integralPointButton, _commanderMedalButton,
                 _tokenContent, _storeButtonAlert, _storeButtonFreeAlert, _hasActivity,
                 _sideBarNotificationIcon, _newMessagesTopBar, _squadIconTopBar);
}

void TopBar::OnCreated() {
  Window::OnCreated();
  _chatButton->SetActive(App::IsChatAvailable());
  _nameContents->Follow();
  App::ClanWarUpdated().Bind(this, &TopBar::UpdateClanWarUI);
  App::ClanWarRewardsUpdated().Bind(this, &TopBar::UpdateClanWarUI);
  FollowOffers();
  FollowChat();
  App::FollowProfile(this, [this](User::LocalProfile& profile) { RegisterEvents(profile); });
}

void TopBar::RegisterEvents(User::LocalProfile& profile) {
  for (Event<>* changed :
       {&profile.SoftCurrencyChanged, &profile.HardCurrencyChanged, &profile.CurrencyPointChanged})
    changed->Bind(this, &TopBar::UpdateCurrency);
  for (Event<>* changed :
       {&profile.PlayerLevelChanged, &profile.ClanUpdated, &profile.LegionTutorialDoneChanged})
    changed->Bind(this, &TopBar::CheckHasNotification);
  for (auto* changed : {&profile.Inventory().Added, &profile.Inventory().Removed}) {
    changed->Bind(this, [this](const auto& item) {
      // Other items don't change a balance shown here, so they cause no refresh.
      if (dynamic_cast<const TokenItem*>(item.get())) UpdateCurrency();
    });
  }
  profile.CommanderMedalChange.Bind(this, &TopBar::UpdateCommanderMedalNumber);
  profile.ClanUpdated.Bind(this, &TopBar::UpdateClanWarUI);
  // The bindings report only later changes, so the present values are read here once.
  UpdateCurrency();
  UpdateClanWarUI();
  CheckHasNotification();
  if (Active()) CheckOffers();  // A promotion may have begun or ended.
}

void TopBar::UpdateUser() {
  _nameContents->UpdateUser();
  UpdateCurrency();
}

void TopBar::StartRankSliderAnim() { _nameContents->StartRankSliderAnim(); }

void TopBar::UpdateClanWarUI() {
  // The order of the list is the priority. If Join and War are both enabled, Join is found first
  // and War is not asked.
  std::optional<ClanWarStrip> shown;
  for (ClanWarStrip strip : {ClanWarStrip::Rewards, ClanWarStrip::Join, ClanWarStrip::War}) {
    if (!shown && App::IsClanWarStripEnabled(strip)) shown = strip;
  }
  // The strip belongs to the player's card. On other pages it would cover the tabs.
  App::ShowClanWarStrip(*ClanWarContent, _nameContents->ActiveSelf() ? shown : std::nullopt);
}

// The screen manager first runs the hide hooks of the old screen. The buttons that these have
// chosen are kept for a page.
void TopBar::CheckBackActive(GameScreen::UIScreen& screen) {
  const GameScreen::ScreenManager& screens = *App::ScreenManager();
  const GameScreen::UIScreen* top = ScreenInUse(screens);
  if (!top || IsPassing(screen)) return;
  const bool atHome = top == &screens.BootScreen();
  ShowTopBarPanelAndLine(!atHome);
  if (&screen != top) {
    // Just one of the two buttons shows: the back button on a page that is neither home nor a
    // popup, the side bar button otherwise.
    const bool canGoBack = !atHome && !top->IsAppended();
    _backButton->SetActive(canGoBack);
    _sideBarButton->SetActive(!canGoBack);
  } else {
    ShowBankPoint();
    if (screen.IsAppended()) {
      // An appended screen counts as a popup only with exactly one window. It then has no bottom
      // line, and no back button unless its page keeps it. With two windows it gets both, like a
      // page.
      const bool isPopup = screen.Windows().size() == 1;
      ITopBarPage* page = PageOf(&screen);
      _backButton->SetActive(!isPopup || (page && page->KeepsBackButton()));
      ShowTopBarPanelAndLine(!isPopup);
    }
    // This comes after the popup's rule so that firstLevel wins, even over a page that keeps the
    // back button.
    if (screen.Options().firstLevel) _backButton->SetActive(false);
    // No hide hook runs when the home screen replaces the popups above it.
    _sideBarButton->SetActive(atHome);
  }
  App::Get<DailyPopups>().HasNewOffer();
  // The name must be settled before the currency, since SetTopBarCurremcyActive shows the token
  // purses only while the name is hidden. Null leaves the choice of currency to the screens.
  SetNameOrTitleContent();
  SetTopBarCurremcyActive(TopButton::Null);
}

ITopBarPage* TopBar::PageOf(const GameScreen::UIScreen* screen) {
  if (!screen) return nullptr;
  // The first window that implements ITopBarPage speaks for the whole screen, and any after it are
  // not asked.
  for (const Ref<Window>& window : screen->Windows()) {
    if (auto* page = dynamic_cast<ITopBarPage*>(window.Get())) return page;
  }
  return nullptr;
}

void TopBar::SetNameOrTitleContent() {
  const GameScreen::ScreenManager& screens = *App::ScreenManager();
  const GameScreen::UIScreen* top = ScreenInUse(screens);
  if (!top) return;
  const ui::ScreenOptions& options = top->Options();
  ITopBarPage* page = PageOf(top);
  // The page's own title goes first, even an empty one. Only nullopt falls through to the key in
  // the screen's options.
  std::optional<std::string> title = page ? page->TopBarTitle() : std::nullopt;
  if (!title && !options.title.empty()) title = LocalizationKey(options.title).GetLocalized();

  const bool showsName = !title && IsHomeBelowPopups(screens);
  _nameContents->SetActive(showsName);
  _backTitleContents->SetActive(!showsName);
  // The strip depends on whether the name is active, so it is updated after the switch above.
  UpdateClanWarUI();
  // A popup without a title keeps the title of the page below it.
  if (!title && !showsName && top->IsAppended()) return;
  _backTitleText->SetText(title.value_or(""));
  // A page can turn the rule icon on or off against the options; nullopt leaves it to them.
  const std::optional<bool> hasRules = page ? page->HasRules() : std::nullopt;
  _ruleContent->SetActive(hasRules.value_or(options.hasRuleIcon));
}

void TopBar::ShowTopBarPanelAndLine(bool show) { _bottomPanelLine->SetActive(show); }

// Hiding the back button does not bring the side bar button back. That choice is left to
// CheckBackActive.
void TopBar::ShowBackButton(bool show) {
  _backButton->SetActive(show);
  if (show) _sideBarButton->SetActive(false);
}

void TopBar::ShowClanWarContent(bool show) { ClanWarContent->SetActive(show); }

SceneObject& TopBar::RuleContent() const { return _ruleContent->Object(); }

::ActivityPopup& TopBar::ActivityPopup() { return *_activityPopup; }

void TopBar::SetTopMask(bool state, std::function<void()> onClick) {
  // This is read before the mask changes, so only a mask that was really up causes a refresh. The
  // refresh must wait until the mask is off, because UpdateCurrency returns early under it.
  const bool ends = _topMask->ActiveSelf() && !state;
  _topMask->SetActive(state);
  _onMaskClick = std::move(onClick);
  if (ends) UpdateCurrency();
}

void TopBar::ShowBankPoint() {
  // Reading the flag also clears it, so one request queues the popup once, however many screens
  // change afterwards.
  if (!std::exchange(App::ShowAddGoldAnim(), false)) return;
  App::ScreenManager()->EnqueueWindow(Windows::GoldPointAnimPopup,
                                      GameScreen::WindowPriority::GoldBankPoint);
}
