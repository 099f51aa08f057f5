/*
 * Shows the state of the player's climbs from the manager's metadata and leads a tap on a play
 * button to the start of a run. ShowInfo redraws the popup whenever the metadata is refreshed, so
 * prices and buttons follow the latest data. A tap blocks both buttons and starts the Climb
 * coroutine, which waits for a running refresh, checks price and balance, and asks the manager to
 * start. The manager's events for success and failure both lead to OnStartEnded, which makes the
 * popup usable again. A second, smaller popup shares the way to the VIP offer.
 */
#include "events/tower_of_fortune/tower_entry_popup.h"

#include "app/clock.h"
#include "app/menu_flags.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/tower_of_fortune/tower_of_fortune_manager.h"
#include "garage/home/daily_popups.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TowerOfFortuneEntryPopupWindow);
REGISTER_COMPONENT(TowerOfFortuneDailyVipPopup);

namespace {

void OfferVip(GameScreen::Window& popup) {
  ui::Sounds().PlayOpenStore();
  // The popup closes first, then the premium screen opens, and the subscription offer is set up
  // last.
  App::ScreenManager()->Close(&popup);
  App::ScreenManager()->ShowScreen(Screens::PremiumScreen);
  ui::Get<SubscriptionOfferPopUp>()->Init(SubscriptionOfferPopUp::PopUpType::Other, "TanksScreen");
}

// Continuing a run costs nothing.
int ClimbPrice() {
  // The metadata must have been loaded, as it is read here without a check.
  const auto& metadata = App::TowerOfFortuneManager().Metadata();
  return metadata->isThereSomeTofActive ? 0 : metadata->entryCost;
}

}  // namespace

void TowerOfFortuneEntryPopupWindow::Wire(Wiring& w) {
  w.Click(_playButton, &TowerOfFortuneEntryPopupWindow::OnPlayClick);
  w.Click(_freePlayButton, &TowerOfFortuneEntryPopupWindow::OnPlayClick);
  w.Click(_vipButton, &TowerOfFortuneEntryPopupWindow::GoVipWindow);
}

void TowerOfFortuneEntryPopupWindow::OnCreated() {
  Window::OnCreated();
  TowerOfFortuneManager& manager = App::TowerOfFortuneManager();
  manager.TowerOfFortuneMetadataRefreshed.Bind(this, &TowerOfFortuneEntryPopupWindow::ShowInfo);
  manager.TowerOfFortuneStarted.Bind(this, &TowerOfFortuneEntryPopupWindow::OnStartEnded);
  // Success and failure are treated alike, because in both cases the dismiss guard and the button
  // lock have to go.
  manager.TowerOfFortuneFailedToStart.Bind(this, &TowerOfFortuneEntryPopupWindow::OnStartEnded);
  EventOnOpenTransitionFinished.Bind(this,
                                     [] { App::Get<DailyPopups>().TowerOfFortuneDailyPop(); });
  ShowInfo();
}

void TowerOfFortuneEntryPopupWindow::Show() {
  Window::Show();
  // The popup first appears unlocked and with the data already known. The refresh requested at the
  // end brings the newer data through ShowInfo.
  OnStartEnded();
  ShowInfo();
  // VIP or a new day may have changed the price.
  App::TowerOfFortuneManager().RefreshMetadataTemp();
}

void TowerOfFortuneEntryPopupWindow::Append() { App::ScreenManager()->AppendWindow(this); }

void TowerOfFortuneEntryPopupWindow::Enqueue(std::function<void()> presented, float delay) {
  App::ScreenManager()->EnqueueWindow(
      this, GameScreen::WindowPriority::High, [presented](auto&) { presented(); }, delay);
}

void TowerOfFortuneEntryPopupWindow::Close() { App::ScreenManager()->Close(this); }

void TowerOfFortuneEntryPopupWindow::ShowInfo() {
  const auto& metadata = App::TowerOfFortuneManager().Metadata();
  if (!metadata) return;
  // During a climb, a new day or VIP must not give back what has been used.
  if (ActiveInHierarchy()) App::TowerRefreshBombTimes() = metadata->freeContinueTimes;
  // A run in progress shows the free button with the text for going on. Otherwise a free climb
  // shows it with the free text, and without one the price button appears. The two conditions are
  // opposites, so exactly one of the buttons is active.
  const bool goesOn = metadata->isThereSomeTofActive, hasFree = metadata->useTimes > 0;
  _currentChange->SetText(_freetimesKey.GetLocalized(metadata->useTimes, metadata->maxTimes));
  _playButton->Show({.currency = Currency::Hard,
                     .amount = metadata->entryCost,
                     .caption = _climbKey.GetLocalized()});
  _freeButtonText->SetText((goesOn ? _goOnKey : _freeKey).GetLocalized());
  _freePlayButton->SetActive(goesOn || hasFree);
  _playButton->SetActive(!goesOn && !hasFree);
  _progressChangesContent->SetActive(!goesOn && hasFree);
  _noVipExhaustcontent->SetActive(!hasFree && !metadata->isVipTimes);
  const bool waits = !hasFree && App::UserProfile().HasVip();
  _downTimeGo->SetActive(waits);
  if (!waits) return;
  // The goal is the next midnight of the server's date: at 18:00 the countdown starts at six
  // hours. When it ends, a refresh is requested, and its event runs ShowInfo again.
  _nextGetFreeTimesText->CountTo(App::ServerTime().Date() + TimeSpan::FromDays(1), {.ended = [] {
                                   App::TowerOfFortuneManager().RefreshMetadataTemp();
                                 }});
}

void TowerOfFortuneEntryPopupWindow::OnPlayClick() {
  if (!App::TowerOfFortuneManager().IsOpen()) return;
  // Both buttons are locked before the coroutine starts, so a second tap cannot begin another
  // climb while the first is waiting.
  _playButton->SetInteractable(false);
  _freePlayButton->SetInteractable(false);
  // The price is taken now, at the tap, and passed by value, so that a refresh during the wait
  // cannot alter it.
  Start(Climb(ClimbPrice()));
}

// The price may be changing at this moment. The run starts only if it costs no more than the player
// has seen.
Routine TowerOfFortuneEntryPopupWindow::Climb(int priceSeen) {
  TowerOfFortuneManager& manager = App::TowerOfFortuneManager();
  co_await WaitWhile([&] { return manager.IsRefreshing(); });
  // If the player saw 0 and the price is now 50, the start is called off and the buttons are
  // unlocked. A price that has dropped from 50 to 0 passes.
  if (!manager.IsOpen() || ClimbPrice() > priceSeen) {
    OnStartEnded();
    co_return;
  }
  // The balance is compared with the price as it is after the wait. The popup is unlocked before
  // the shortage is shown.
  if (const int price = ClimbPrice(); App::UserProfile().HardCurrency() < price) {
    OnStartEnded();
    App::ShowShortage(Currency::Hard, price, "TowerOfFortunePlay");
    co_return;
  }
  // The guard is taken only once all checks have passed. It keeps the popup from being dismissed
  // until OnStartEnded releases it.
  _guard = App::ScreenManager()->ForbidDismiss(*this);
  manager.StartTowerOfFortune();
}

void TowerOfFortuneEntryPopupWindow::OnStartEnded() {
  _guard.Release();
  _playButton->SetInteractable(true);
  _freePlayButton->SetInteractable(true);
}

void TowerOfFortuneEntryPopupWindow::GoVipWindow() { OfferVip(*this); }

void TowerOfFortuneDailyVipPopup::Wire(Wiring& w) {
  w.Click(_vipButton, &TowerOfFortuneDailyVipPopup::GoVipWindow);
}

void TowerOfFortuneDailyVipPopup::GoVipWindow() { OfferVip(*this); }
