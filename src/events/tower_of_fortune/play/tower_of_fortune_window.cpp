/*
 * Turns the manager's answers into what the player sees during a run. A picked card sends a play
 * request; OnPlayed then hands the answer to the board and, by the run's state, lets the climb go
 * on, shows the bomb popup or shows the finale. After a won floor, BoardCleared moves the map and
 * deals new cards, and the map's OnNextFloor updates the top panel and the side labels. A bomb
 * leads to a request to continue or to finish, whose answers arrive in OnContinued and OnFinished.
 */
#include "events/tower_of_fortune/play/tower_of_fortune_window.h"

#include "app/menu_flags.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/ads/ads_manager.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/store.h"
#include "engine/world/component_class.h"
#include "events/tower_of_fortune/play/tower_bottom_bar.h"
#include "events/tower_of_fortune/play/tower_cards_panel.h"
#include "events/tower_of_fortune/play/tower_map.h"
#include "events/tower_of_fortune/play/tower_pieces.h"
#include "events/tower_of_fortune/play/tower_run_popups.h"
#include "events/tower_of_fortune/play/tower_top_panel.h"
#include "events/tower_of_fortune/tower_of_fortune_manager.h"
#include "events/tower_of_fortune/tower_rewards.h"
#include "profile/local_profile.h"
#include "ui/kit/price_button.h"
#include "ui/screen_manager.h"
#include "ui/windows/description_popup.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TowerOfFortuneWindow);

namespace {

const ui::Key<DescriptionPopup> kTowerRules{"TowerRules"};

// There must be an active run, because the pointer is dereferenced as it is.
const TowerOfFortuneData& OpenTowerRun() {
  return *App::TowerOfFortuneManager().ActiveTowerOfFortune();
}

}  // namespace

void TowerOfFortuneWindow::Wire(Wiring& w) {
  w.Click(_ruleButton, &TowerOfFortuneWindow::OpenRulePopup);
  w.On(_cardsPanel->CardClicked, [] { App::TowerOfFortuneManager().PlayActiveTowerOfFortune(); });
  w.On(_cardsPanel->BoardCleared, &TowerOfFortuneWindow::GoToNextFloor);
  w.On(_skipDelays->SkipDelays, [this] { _cardsPanel->Skip(); });
  w.On(_bottomBar->ExitTapped, &TowerOfFortuneWindow::AppendConfirmExitPopup);
  w.On(_map->OnNextFloor, &TowerOfFortuneWindow::Refresh);
  w.On(_safeZoneSideLabel->Tapped, [this] { _onboarding->ShowOnboarding(1, true, false); });
  w.On(_resupplyZoneSideLabel->Tapped, [this] { _onboarding->ShowOnboarding(2, true, false); });
  w.On(_bombPopup->GiveUp, &TowerOfFortuneWindow::AppendConfirmGiveUpPopup);
  w.On(_bombPopup->Continue, &TowerOfFortuneWindow::ContinueClicked);
  w.On(_bombPopup->PlayOnForFree, &TowerOfFortuneWindow::WatchVideo);
  w.StartsHidden(_bombPopup, _skipDelays);
}

void TowerOfFortuneWindow::OnCreated() {
  Window::OnCreated();
  TowerOfFortuneManager& manager = App::TowerOfFortuneManager();
  manager.TowerOfFortunePlayed.Bind(this, &TowerOfFortuneWindow::OnPlayed);
  manager.TowerOfFortuneContinued.Bind(this, &TowerOfFortuneWindow::OnContinued);
  manager.TowerOfFortuneFinished.Bind(this, &TowerOfFortuneWindow::OnFinished);
  manager.TowerOfFortuneFailedToPlay.Bind(this, &TowerOfFortuneWindow::OnRequestFailed);
  manager.TowerOfFortuneFailedToContinue.Bind(this, &TowerOfFortuneWindow::OnRequestFailed);
  manager.TowerOfFortuneFailedToFinish.Bind(this, &TowerOfFortuneWindow::OnRequestFailed);
  // The number of gems is shown because the player needs them to continue after a bomb. He can also
  // buy gems here.
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.HardCurrencyChanged.Bind(this, &TowerOfFortuneWindow::ShowGems);
    ShowGems();
  });
}

void TowerOfFortuneWindow::Setup(const SceneObject* cardTemplate,
                                 const SceneObject* mapCellTemplate) {
  const TowerOfFortuneData& run = OpenTowerRun();
  const int floors = App::TowerOfFortuneManager().Metadata()->numOfFloors;
  // A bomb popup left from an earlier Setup is put away first, which also restores the order of
  // the parts before the run is shown.
  CloseBombPopup();
  _bottomBar->Setup();
  _map->Setup(floors, run.Floor, mapCellTemplate);
  _topPanel->Setup(floors, run.Floor);
  _cardsPanel->Setup({*_bottomBar, *_audio, *_skipDelays, *_onboarding}, cardTemplate);
  _safeZoneSideLabel->Setup(run.NextLuckyFloor(), floors);
  _resupplyZoneSideLabel->Setup(run.NextSuperLuckyFloor(), floors);
  // A run that was left at a bomb resumes there, at once and without the delay used after a pick.
  if (run.State == TowerOfFortuneState::InContinue) AppendBombPopup();
}

void TowerOfFortuneWindow::Append() { App::ScreenManager()->AppendWindow(this); }

void TowerOfFortuneWindow::Enqueue(std::function<void()> presented, float delay) {
  App::ScreenManager()->EnqueueWindow(
      this, GameScreen::WindowPriority::High, [presented](auto&) { presented(); }, delay);
}

void TowerOfFortuneWindow::Close() {
  ClosePopups();
  App::ScreenManager()->Close(this);
}

void TowerOfFortuneWindow::ClosePopups() {
  // The check keeps this from building a popup just to close it.
  for (const auto* popup : {&Windows::TowerGiveUp, &Windows::TowerExit})
    if (popup->IsBuilt()) (*popup)->Close();
  if (const auto finale = ui::Find<TowerOfFortuneScreenFinale>()) finale->Close();
  CloseRulePopup();
}

void TowerOfFortuneWindow::Show() {
  Window::Show();
  _audio->StartMusic();
}

void TowerOfFortuneWindow::Dismiss() {
  _audio->StopMusic();
  Window::Dismiss();
}

void TowerOfFortuneWindow::OnBackKey() {
  // The first part that applies takes the key: an open explanation turns its page, the bomb popup
  // asks about giving up, and the board asks about leaving. While a pick is being answered or
  // shown, none applies and the key does nothing.
  if (_onboarding->IsOpen())
    _onboarding->Next();
  else if (_bombShown)
    AppendConfirmGiveUpPopup();
  else if (_cardsPanel->CanPick())
    AppendConfirmExitPopup();
}

void TowerOfFortuneWindow::ShowGems() {
  _HardCurrencyLabel->Show(Currency::Hard, App::UserProfile().HardCurrency());
}

void TowerOfFortuneWindow::OpenRulePopup() {
  _audio->PlayPopupOpen();
  kTowerRules->SetDescriptionKeys({"tower.rules", "tower.rules.climb", "tower.rules.bomb",
                                   "tower.rules.safe", "tower.rules.leave", "tower.rules.daily"});
  App::ScreenManager()->AppendWindow(kTowerRules);
}

void TowerOfFortuneWindow::CloseRulePopup() {
  if (kTowerRules.IsBuilt()) App::ScreenManager()->Close(kTowerRules);
}

// ---- The floors ----

void TowerOfFortuneWindow::OnPlayed() {
  // An answer that arrives while the window is hidden is not shown. Setup builds the screen from
  // the run's state when it is called again.
  if (!ActiveInHierarchy()) return;
  _cardsPanel->OnPlaySuccess(App::TowerOfFortuneManager().ActiveTowerOfFortunePlayData());
  const TowerOfFortuneState state = OpenTowerRun().State;
  // After a won floor nothing more happens here: the panel raises BoardCleared when the cards are
  // gone, and that moves the climb on.
  if (state == TowerOfFortuneState::Playing) return;
  if (state == TowerOfFortuneState::Finished)
    AppendScreenFinalePopup();
  else
    AppendBombPopupWithDelay(0.8f);
}

void TowerOfFortuneWindow::GoToNextFloor() {
  _audio->PlayMapFloorChanging();
  // The map announces the floor only when the marker arrives, so the top panel and the labels
  // change later, in Refresh, while the new cards are dealt at once.
  _map->GoToNextFloor();
  _cardsPanel->SetupCardsOnScreen();
}

void TowerOfFortuneWindow::Refresh() {
  const TowerOfFortuneData& run = OpenTowerRun();
  _audio->PlayTopPanelFloorChanging();
  _topPanel->GoToNextFloor();
  _safeZoneSideLabel->SetNewFloor(run.NextLuckyFloor());
  _resupplyZoneSideLabel->SetNewFloor(run.NextSuperLuckyFloor());
}

// The server may have handled the request although it failed here. The garage fetches the state of
// the run, closes this window, and offers to continue.
void TowerOfFortuneWindow::OnRequestFailed() {
  Log::Warning("The tower of fortune did not answer");
  App::TowerOfFortuneManager().RefreshMetadata();
}

// ---- The bomb ----

void TowerOfFortuneWindow::AppendBombPopup() {
  const TowerOfFortuneData& run = OpenTowerRun();
  const auto& metadata = App::TowerOfFortuneManager().Metadata();
  if (!_bombShown) RotateOrder(true);
  _bottomBar->DeactivateExitButton();
  // A video is offered only if all conditions agree: an ad is available, this run may still use
  // one, and the metadata is loaded and allows it.
  const bool hasVideo = AdsManager::IsAvailable() && run.CanWatchAdForContinue() && metadata &&
                        metadata->canWatchAdForContinue;
  _bombPopup->Append(run.ContinueCost, hasVideo);
  _audio->PlayNegativeFeedback();
  _audio->PlaySkullLaugh();
}

void TowerOfFortuneWindow::AppendBombPopupWithDelay(float seconds) {
  // The delay leaves the opened bomb visible on the board before the popup covers it.
  Invoke("Bomb", seconds, [this] { AppendBombPopup(); });
}

void TowerOfFortuneWindow::CloseBombPopup() {
  if (_bombShown) RotateOrder(false);
  _bombPopup->Back();
}

// Redistributes only the sibling indices that these four parts hold, so they stay among the same
// places. With indices 2, 3, 5 and 6, the bar moves from 2 to 6 while the bomb is shown, and the
// cards, the skip switch and the popup take 2, 3 and 5. Passing false restores the listed order.
void TowerOfFortuneWindow::RotateOrder(bool bombShown) {
  _bombShown = bombShown;
  std::vector<SceneObject*> order{&_bottomBar->Object(), &_cardsPanel->Object(),
                                  &_skipDelays->Object(), &_bombPopup->Object()};
  std::vector<int> places;
  for (const SceneObject* part : order) places.push_back(part->SiblingIndex());
  std::ranges::sort(places);
  if (bombShown) std::ranges::rotate(order, order.begin() + 1);
  for (size_t i = 0; i < order.size(); ++i) order[i]->SetSiblingIndex(places[i]);
}

void TowerOfFortuneWindow::ContinueClicked() {
  // A free continue has a cost of 0, so it passes the check of the gems but still asks for
  // confirmation. The flag is captured, so the request matches what the player confirmed.
  const bool isFree = App::TowerRefreshBombTimes() > 0;
  const int cost = isFree ? 0 : OpenTowerRun().ContinueCost;
  if (App::UserProfile().HardCurrency() < cost)
    return App::ShowShortage(Currency::Hard, cost, "TowerOfFortuneContinue");
  const std::string question = LocalizationKey("purchase.climbOn").GetLocalized();
  App::Store().ConfirmPurchase(question, cost, Currency::Hard, [isFree] {
    App::TowerOfFortuneManager().ContinueActiveTowerOfFortune(false, isFree);
  });
}

void TowerOfFortuneWindow::WatchVideo() {
  // The first flag marks a continue by video, the second a free one.
  App::AdsManager().ShowTowerOfFortuneContinueVideo(
      [] { App::TowerOfFortuneManager().ContinueActiveTowerOfFortune(true, false); });
}

void TowerOfFortuneWindow::OnContinued() {
  // The popup goes first and the parts return to their order, so the board is uncovered when Rearm
  // lets the player pick from the same cards.
  CloseBombPopup();
  _cardsPanel->Rearm();
}

// ---- The end ----

void TowerOfFortuneWindow::AppendConfirmGiveUpPopup() {
  Windows::TowerGiveUp->Append([] { App::TowerOfFortuneManager().FinishActiveTowerOfFortune(); });
}

void TowerOfFortuneWindow::AppendConfirmExitPopup() {
  Windows::TowerExit->Append([] { App::TowerOfFortuneManager().FinishActiveTowerOfFortune(); });
}

// Waits a moment, so that the player can look at the last prizes.
void TowerOfFortuneWindow::AppendScreenFinalePopup() {
  Invoke("Finale", 2, [this] {
    const auto finale = ui::Get<TowerOfFortuneScreenFinale>();
    // The finale may have been shown before, and a second binding would start the rewards twice on
    // one tap.
    finale->Collected.RemoveAll(this);
    finale->Collected.Bind(this, &TowerOfFortuneWindow::OnCollectRewardsClick);
    finale->Append();
  });
}

void TowerOfFortuneWindow::OnFinished() {
  ClosePopups();
  // No card can be picked while the rewards are shown.
  _cardsPanel->Lock();
  // A run that was given up ends without a display of rewards, and so does one whose window is
  // hidden.
  if (ActiveInHierarchy() && !OpenTowerRun().GaveUp) {
    Start("End", GiveRewardsAndClose(false));
    return;
  }
  Close();
  App::TowerOfFortuneManager().RefreshMetadata();
}

void TowerOfFortuneWindow::OnCollectRewardsClick() {
  ClosePopups();
  if (ActiveInHierarchy()) Start("End", GiveRewardsAndClose(true));
}

// The music becomes quiet, because the run is over and the prizes have their own sounds.
Routine TowerOfFortuneWindow::GiveRewardsAndClose(bool fromTop) {
  constexpr float kQuietMusic = 0.35f;
  _audio->StopMusic(kQuietMusic);
  // This refers to the rewards inside the manager's run and is used across the wait, so the run
  // must stay in place until the display ends. The refresh therefore comes last.
  const TowerOfFortuneRewardsData& rewards = OpenTowerRun().Rewards;
  if (fromTop)
    co_await App::ShowNonScalarTowerRewards(rewards);
  else
    co_await App::ShowTowerRewards(rewards);
  Close();
  App::TowerOfFortuneManager().RefreshMetadata();
}
