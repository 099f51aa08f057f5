/*
 * Answers the taps on the top bar, from going back and showing rules to opening the store, the
 * chat and the popups for currencies and energy. Back and rules are offered first to the page in
 * use through `ITopBarPage`, then to the clan page, which is handled separately. The store and the
 * energy popup open only if the present page may be left, and the clan war buttons work only on
 * the home page.
 */
#include "app/services.h"
#include "app/shared/show_rules.h"
#include "commerce/offers/pack_offer_prompt.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/popups/out_of_energy.h"
#include "commerce/popups/point_currency_tip_pop.h"
#include "commerce/store/window/store_window.h"
#include "events/gashapon/gashapon_manager.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "garage/commanders/commander_manager.h"
#include "garage/customs/decorate_window.h"
#include "garage/home/garage_home.h"
#include "garage/side_bar/side_bar_window.h"
#include "garage/top_bar/top_bar.h"
#include "metagame/records/store/special_offer.h"
#include "social/chat/chat_entry.h"
#include "social/clans/clan_war_strips.h"
#include "social/clans/social_window.h"
#include "social/profiles/profile_entries.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/screens/screen_in_use.h"

namespace {

bool IsHomeOnTop() { return App::ScreenManager()->IsActiveScreen(Screens::GarageHome); }

void ShowClanTab(void (SocialWindow::*showTab)()) {
  if (!IsHomeOnTop()) return;
  App::ScreenManager()->ShowScreen(Screens::Social);
  (*ui::Get<SocialWindow>().*showTab)();
}

bool IsClanPageOpen() {
  // `Find` answers without creating the clan page; one that does not exist yet counts as closed.
  const auto clan = ui::Find<SocialWindow>();
  return clan && clan->Active();
}

}  // namespace

void TopBar::OnBackButtonClick() {
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  const GameScreen::UIScreen* used = ScreenInUse(screens);
  if (ITopBarPage* page = PageOf(used); page && page->HandleBack()) return;
  if (Screens::Social == used && ui::Get<SocialWindow>()->SocialCheckBack()) return;
  // Noted before `Back`, which changes the screen in use.
  const bool leavesCustom = Screens::DecorateScreen == used;
  screens.Back();
  if (IsFromCojoinView && leavesCustom) {
    // A wait left from an earlier visit is stopped, so that two of them cannot open the offer.
    _reopening.Stop();
    _reopening = Start(ReopenConjoinedOffer());
  }
  ui::Sounds().PlayBackButton();
}

// Looks once per frame until the data of the activity offer is there, then opens the offer. The
// wait has no time limit; it can be stopped through `_reopening`.
Routine TopBar::ReopenConjoinedOffer() {
  using HandlerResponses::ConjoinedType;
  while (!App::RemoteOffersManager().ConjoinedOfferRunningData(ConjoinedType::Activity))
    co_await NextFrame{};
  App::ShowConjoinedChristmasBox();
}

void TopBar::ShowRule() {
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  const GameScreen::UIScreen* used = ScreenInUse(screens);
  // Once a page is found the search ends here, whether or not it has rules to show.
  if (ITopBarPage* page = PageOf(used)) return page->ShowRules();
  if (Screens::Social == used) {
    ui::Sounds().PlayPopUpOpen();
    return ui::Get<SocialWindow>()->OpenSocialDescription();
  }
}

void TopBar::OnOpenSideBarButtonClick() {
  App::ScreenManager()->ShowScreen(Screens::SideBar);
  CheckHasNotification();  // The menu may just have been built.
  ui::Sounds().PlayOpenSideBar();
}

void TopBar::OnStoreButtonClick() {
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  // A page that may not be left, such as the wait for a battle, stays on top.
  if (!screens.CanDismissExternal()) return;
  screens.ShowScreen(Screens::Store);
  ui::Sounds().PlayOpenStore();
  // Reached only when the store has been asked to open, so a refused tap does not mark the offers
  // as seen.
  App::RegisterOffersSeen();
}

void TopBar::OnHardCurrencyClick() {
  // The tab is chosen first, so that the store opens on it. If the store is already in front,
  // switching the tab is all that happens: no sound is played and no offers are registered.
  ui::Get<StoreWindow>()->ShowHard();
  if (!App::ScreenManager()->IsActiveScreen(Screens::Store)) OnStoreButtonClick();
}

void TopBar::OnSoftCurrencyClick() {
  ui::Get<StoreWindow>()->ShowSoft();
  if (!App::ScreenManager()->IsActiveScreen(Screens::Store)) OnStoreButtonClick();
}

void TopBar::OnChatButtonClick() {
  App::ShowChatWindow();
  ShowTopBarPanelAndLine(IsClanPageOpen());
  ui::Sounds().PlayPopUpOpen();
}

void TopBar::OpenGetPointCurrencyPop() {
  const auto popup = ui::Get<PointCurrencyTipPop>();
  popup->SetUp(PointCurrencyTipPop::PointPopTpe::GetPoint);
  App::ScreenManager()->AppendWindow(popup);
}

void TopBar::ShowGetRaffleTicketsPop() { App::GashaponManager().ShowGetTicketsPopup(); }
void TopBar::ShowIntegralTokenPop() { App::IntegralShopManager().ShowGetTokensPopup(); }
void TopBar::ShowCommanderMedalTokenPop() { App::CommanderManager().ShowGetMedalsPopup(); }

void TopBar::ShowEnergyPopUp() {
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  // As with the store, a page that may not be left keeps the popup from opening.
  if (!screens.CanDismissExternal()) return;
  const auto popup = ui::Get<OutOfEnergy>();
  popup->SetOneBar(true);
  screens.AppendWindow(popup);
  ShowTopBarPanelAndLine(IsClanPageOpen());
}

void TopBar::ShowLeagueWindow() { App::ShowLeagueProgression(); }
void TopBar::ShowClanWarPanel() { ShowClanTab(&SocialWindow::ShowCampaignDetails); }
void TopBar::ShowJoinClanWarPanel() { ShowClanTab(&SocialWindow::ShowCampaignParticipation); }

void TopBar::ShowClanWarResults() {
  if (IsHomeOnTop()) App::ShowClanWarResultsScreen();
}
