// What follows the count of the bars, in this order: the new level, the chest, the piggy bank, the
// promotion panel and the tutorial about VIP, and at last the exits.
#include "app/requests/tutorial_records.h"
#include "app/session.h"
#include "battle/audio/battle_audio.h"
#include "battle/session/tank_network_manager.h"
#include "commerce/piggy_bank/piggy_bank_manager.h"
#include "core/analytics/events/tutorial.h"
#include "garage/left_panel/garage_left_panel.h"
#include "match/hud/game_hud.h"
#include "match/results/level_up_reward.h"
#include "match/results/quellarn_panel.h"
#include "match/results/window/battle_results_window.h"
#include "match/results/window/piggy_bank_battle_reward.h"
#include "match/results/window/results_reward_panel.h"
#include "profile/local_profile.h"
#include "social/ranks/promotion/major_rankup_popup.h"
#include "social/ranks/promotion/rank_up_window.h"
#include "tutorial/windows/tutorial_window.h"
#include "ui/build.h"

namespace {

// The time in which the player can look at a bar that has started anew.
constexpr float kLookSeconds = 1.5f;
// `TutorialPhase` asks with this key and `SetUpTutorialWindow` records a date under it, so the two
// must keep using the same string.
constexpr std::string_view kGiftsPromised = "ShowGetGiftPacks";

}  // namespace

// All of these routines are started at once. Their order on the screen comes from the flags that
// each one waits on, not from the order of these calls, so a new step needs a wait of its own.
void BattleResultsWindow::StartFollowUps() {
  if (_levelUp) Start(ShowLevelUpPopup());
  if (_chestGained) Start(ShowChestWindow());
  if (_piggyBankUpdated) Start(ShowPiggyReward());
  Start(ShowPromotionPanel());
  Start(ShowVipTutorialDialog());
  Start(ShowStoreButtons());
}

Routine BattleResultsWindow::ShowLevelUpPopup() {
  co_await WaitWhile([this] { return isBountyWarMatch; });
  co_await Seconds{kLookSeconds};
  _rewardPanel->ShowDetails(false);
  _majorRankUpPopup->InitLevelUp();
}

Routine BattleResultsWindow::ShowMajorRankUpPopup() {
  co_await Seconds{kLookSeconds};
  _majorRankUpPopup->Init();
}

// Gives a new league's bar its moment before a window covers it. The callers await this after
// their own wait, so the flags count as they stand then: once `FinishRankUpWindow` has lowered
// `_rankedUp`, a new league brings the pause again.
Routine BattleResultsWindow::PauseForNewLeague() {
  if (_leagueUp && !_rankedUp) co_await Seconds{kLookSeconds};
}

Routine BattleResultsWindow::ShowChestWindow() {
  // A new level goes first, so the chest stays back until `_levelUp` is lowered.
  co_await WaitWhile([this] { return isBountyWarMatch || _levelUp; });
  co_await PauseForNewLeague();
  _rewardPanel->ShowDetails(false);
  _chestReward->SetActive(true);
  PlayFlushLight();
  // Only the player's first battle counts as this step of the tutorial.
  if (App::UserProfile().Stats().Battles == 1) Analytics::NewTutorialBattleStep8();
}

Routine BattleResultsWindow::ShowPiggyReward() {
  // The chest goes before the piggy bank: `FinishChestWindow` lowers `_chestGained` and so lets
  // this go on.
  co_await WaitWhile([this] { return isBountyWarMatch || _chestGained || _levelUp; });
  co_await PauseForNewLeague();
  _rewardPanel->ShowDetails(false);
  _PiggyBankObj->Show();
}

Routine BattleResultsWindow::ShowPromotionPanel() {
  co_await WaitWhile([this] { return _chestGained || _piggyBankUpdated; });
  // Without a reward the routine ends here and `quellarnPanelActive` is not raised.
  if (!App::Get<QuellarnController>().RewardAvailable()) co_return;
  // The flag is raised and the handler bound before the panel shows, so that closing it finds both
  // in place.
  quellarnPanelActive = true;
  _quellarnPanel->Closed.Bind(this, [this] { quellarnPanelActive = false; });
  _quellarnPanel->Show();
}

void BattleResultsWindow::FinishRankUpWindow() {
  _rankUpWindow->CloseWindow();
  _rankedUp = false;
}

// Lowering the flag is what releases `ShowPiggyReward` and `ShowPromotionPanel`. Hiding the chest
// alone would leave them waiting.
void BattleResultsWindow::FinishChestWindow() {
  _chestReward->SetActive(false);
  _chestGained = false;
}

// A commander's battle shows no deposit, so nothing would lower the flag there.
void BattleResultsWindow::OnPiggyBattleDeposit(PiggyBank::PiggyEvent type, int amount) {
  // The order of the tests matters: the manager is asked only about a battle's deposit, and not at
  // all in a commander's battle.
  if (type == PiggyBank::PiggyEvent::Battle && !Session().IsPveMode() &&
      App::PiggyBankManager().NotifyBattleRewardAtBattleEnd())
    _piggyBankUpdated = true;
}

void BattleResultsWindow::OnPiggyBankSync(PiggyBank::PiggyEvent type) {
  if (type == PiggyBank::PiggyEvent::Filled && !Session().IsPveMode()) _piggyBankUpdated = true;
}

void BattleResultsWindow::PlayDoubleReward() {
  GameHud::Find()->Audio().PlayBountryWarDoubleReward();
}

void BattleResultsWindow::PlayFlushLight() { GameHud::Find()->Audio().PlayRewardSound(); }

// The first match wins. After battle 2 a player who has yet to buy a tank gets `GetNewTank`, while
// one who has done that tutorial falls through to the test for gifts. That test accepts battle 3,
// or any count once the tank tutorial is done.
std::optional<TutroialWindowPhase> BattleResultsWindow::TutorialPhase() {
  const User::LocalProfile& player = App::UserProfile();
  const int battles = player.Stats().Battles;
  if (battles == 1) return TutroialWindowPhase::GetSupplyBox;
  if (battles == 2 && !player.BuyTankTutorialDone()) return TutroialWindowPhase::GetNewTank;
  const bool promisesGifts =
      (battles == 3 || player.BuyTankTutorialDone()) && !player.DailyCheckInTutorialDone() &&
      !GarageLeftPanel::CheckInUnlocked() && App::IsEnableTutorial(kGiftsPromised);
  return promisesGifts ? std::optional(TutroialWindowPhase::GetGiftPack) : std::nullopt;
}

void BattleResultsWindow::SetUpTutorialWindow() {
  // A player who skips the tutorial is promised nothing.
  const auto phase = TutorialPhase();
  if (!phase || App::UserProfile().Tutorials().contains("skipTutorials")) return;
  // The date is recorded only after the check for skipped tutorials, so a player who skips them
  // leaves no record of a promise.
  if (phase == TutroialWindowPhase::GetGiftPack) App::RecordTutorialDate(kGiftsPromised);
  TutorialWindow& card = ui::Build<TutorialWindow>(&Object());
  card._battleResultsWindow = this;
  card.SetUpPhase(*phase);
}
