// The buttons that leave the results, and the tutorial about VIP that they wait for.
#include "app/menu_flags.h"
#include "app/requests/tutorial_records.h"
#include "app/scenes.h"
#include "app/session.h"
#include "battle/session/tank_network_manager.h"
#include "core/analytics/events/tutorial.h"
#include "engine/canvas/controls/button.h"
#include "engine/storage/settings.h"
#include "garage/upgrades/customs_store_window.h"
#include "match/hud/game_hud.h"
#include "match/results/window/battle_results_window.h"
#include "match/results/window/offers_controller.h"
#include "match/results/window/results_reward_panel.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"

namespace {

constexpr int kVipTutorialBattle = 2;

int BattlesFought() { return App::UserProfile().Stats().Battles; }

}  // namespace

// After every second lost battle, six times in all, another exit leads to the upgrades.
void BattleResultsWindow::SwitchButton() {
  constexpr int kMostShowingsBefore = 5;
  if (!CustomsStoreWindow::IsAvailable()) return;
  Settings& settings = Service<Settings>();
  const std::string id = App::UserProfile().PublicId().ToString();
  const int losses = settings.GetInt(id + "SetLoserChanges1");
  int shown = settings.GetInt(id + "SetMaxLoserChanges1");
  // The count must differ from the one of the last offer, or a win after the second defeat would
  // bring the offer again. Offers thus come at 2, 4 and 6 defeats, and `shown` passes the test
  // with 0 to 5.
  _offersUpgrade = losses % 2 == 0 && shown <= kMostShowingsBefore &&
                   losses != settings.GetInt(id + "SetOldLoserChanges1") &&
                   !Session().IsBountyWarMode();
  if (_offersUpgrade) {
    settings.SetInt(id + "SetOldLoserChanges1", losses);
    settings.SetInt(id + "SetMaxLoserChanges1", ++shown);
  }
  Log::Debug("<color=#ff0000>battles:{},isShow:{},maxBattles:{}</color>", losses, _offersUpgrade,
             shown);
}

Routine BattleResultsWindow::ShowStoreButtons() {
  // Both conditions are read again while waiting, so a popup that falls due during the tutorial
  // also holds the buttons back.
  co_await WaitWhile([this] { return PopupsAreDue() || WaitAnimOver(); });
  co_await Seconds{1};
  _detaileButton->SetInteractable(true);
  _upgradeButtonGo->SetActive(_offersUpgrade);
  _goOnButtonGo->SetActive(!_offersUpgrade);
  // Both of these leave the results too, and the store is closed after the first battle.
  const bool sellsVip = BattlesFought() > 1 && !App::UserProfile().HasVip();
  _subscriptionButton->SetActive(sellsVip);
  _buyVip->SetActive(sellsVip && !Session().IsTeamMatchMode() && !Session().IsBountyWarMode() &&
                     !Session().IsIntegralWarMode());
  if (!_offersUpgrade) SetUpTutorialWindow();  // Only one of the two fits.
}

// With `show` set, a due offer takes the place of the exit and the player stays in the results. A
// pending VIP tutorial or bounty war mode skips the offer.
void BattleResultsWindow::ContinuePressed(bool show) {
  App::IsBackHome() = true;
  if (show && _offersController->IsShowing() && !HasVipTutotical() && !Session().IsBountyWarMode())
    return _offersController->ShowOffer();
  if (BattlesFought() == 1) Analytics::FinishFirstBattleClickBackMainMenu();
  ExitGameHud();
}

void BattleResultsWindow::ExitGameHud() {
  Session().IsPveMode() ? GoToCommanderPve() : GameHud::Find()->Exit();
}
void BattleResultsWindow::GoToUpgrade() { GameHud::Find()->GoToUpgradeWindow(); }
void BattleResultsWindow::GoToCommanderPve() { GameHud::Find()->GoToCommanderPVEPanel(); }

// If an offer is due, it opens on the spot and the flag becomes false, so the results stay. If
// none is due, the flag becomes true and the results are left.
void BattleResultsWindow::BuyVipPressed() {
  ShowVipWindow(true);
  VipShowWindow();
  if (App::IsVipconClick()) ExitGameHud();
}

void BattleResultsWindow::ShowVipWindow(bool isVipActiveButton) {
  if (isVipActiveButton && _offersController->IsShowing()) _offersController->ShowOffer();
}

void BattleResultsWindow::VipShowWindow() {
  App::IsVipconClick() = !_offersController->IsShowing();
}

// The exits do not depend on the server's record of the last step, which may never come.
bool BattleResultsWindow::HasVipTutotical() const {
  return BattlesFought() == kVipTutorialBattle && !_vipTutorialOver &&
         !App::GetTutorialsDate(TutorialType::VIPTutorial, 2);
}

// True while there is still something to wait for, despite the name. In the second battle that is
// the tutorial, otherwise the bounty war animation.
bool BattleResultsWindow::WaitAnimOver() const {
  return BattlesFought() == kVipTutorialBattle ? HasVipTutotical() : _waitBountyWarAnimOver;
}

Routine BattleResultsWindow::ShowVipTutorialDialog() {
  co_await WaitWhile([this] { return PopupsAreDue(); });
  co_await Seconds{0.6};
  if (BattlesFought() == kVipTutorialBattle && !App::GetTutorialsDate(TutorialType::VIPTutorial, 1))
    co_await PlayVipTutorial();
  // Set even when the tutorial was not played. If step 1 is on record but step 2 is not,
  // HasVipTutotical would otherwise stay true and ShowStoreButtons would wait without end.
  _vipTutorialOver = true;
}

Routine BattleResultsWindow::PlayVipTutorial() {
  _vipTutorialHomePane->SetActive(true);
  VipTutoticalMaskUse(true);
  _rewardPanel->SetVipTutoricalRewardInfo(false);
  _rewardPanel->RefreshVipColorInfo();
  // Sets _vipTutorialPaused, so it has to come before the wait, which would otherwise fall
  // straight through.
  VipTutorialAnimStop();
  co_await WaitWhile([this] { return _vipTutorialPaused; });
  VipTutoticalMaskUse(false);
  // Marks the tutorial as over, which releases the wait in ShowStoreButtons.
  CompleteVipTutorialAnim();
  _rewardPanel->IsVipColorSet(App::UserProfile().HasVip(), true);
}

void BattleResultsWindow::TryOpenVipWindow() {
  if (BattlesFought() != kVipTutorialBattle) return;
  // Called in the tutorial's battle even if no offer is due; the line after it opens the offer
  // only if there is one.
  VipTutorialAnimPlay();
  ShowVipWindow(true);
}

void BattleResultsWindow::VipTutorialAnimStop() {
  _vipTutorialPaused = true;
  // Step 1 is recorded when the pause begins, not when it ends, so once it is on record a tutorial
  // broken off halfway is not played again.
  App::RecordTutorialStepDateResponse(TutorialType::VIPTutorial, 1);
}

void BattleResultsWindow::CompleteVipTutorialAnim() {
  // Set ahead of the request for step 2, so the exits open whether or not that is recorded.
  _vipTutorialOver = true;
  App::RecordTutorialStepDateResponse(TutorialType::VIPTutorial, 2);
  _vipTutorialHomePane->SetActive(false);
  _detaileButton->SetInteractable(true);
}

// The mask and the raised VIP column go together: both are switched on for the tutorial and both
// must be undone after it.
void BattleResultsWindow::VipTutoticalMaskUse(bool isMaskShow) {
  _tutoricalMask->SetActive(isMaskShow);
  _rewardPanel->SetVipColumnOnTop(isMaskShow);
}
