/*
 * Shows the kills and wins of the novice period as steps with gifts, and claims those gifts.
 * Refresh builds the steps from the activity's conditions and subtracts the period's initial kills
 * and wins from the profile's totals. Show first clears what another player left in the settings,
 * because their keys are the same for each player. Back and Dismiss can both claim, and
 * _claimedOnBack keeps the second from repeating the first.
 */
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "data/activity/activity.h"
#include "engine/storage/settings.h"
#include "events/event_state.h"
#include "events/missions/victory_gift.h"
#include "events/victory_gift/step_gift_window.h"
#include "garage/rewards/claims/garage_home_claim_reward_controller.h"
#include "match/start_battle_controller.h"
#include "metagame/records/events/timed_events.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(VictoryGiftWindow);

namespace {

// What the window last showed to the player who opened it last on this device.
constexpr char kBattles[] = "PastBattleNum", kWins[] = "PastCurrentWins", kPlayer[] = "PlayerID",
               kHasShown[] = "HadShowVictoryGift", kSeenWins[] = "RecordWinSessions";

// Without the content all wins count. With 25 wins and an initWin of 20 the result is 5. It can
// fall below 0, so Refresh raises it to 0 for display.
int WinsSinceStart() {
  const auto& content = App::NoviceRewardContent();
  return App::UserProfile().Stats().Wins - (content ? content->palyer_novice.initWin : 0);
}

}  // namespace

// While it is open, amounts are written out in full.
void VictoryGiftWindow::OnCreated() {
  StepGiftWindow::OnCreated();
  Service<Utils::AmountDisplay>().isVictoryGiftActive = VictoryGift::IsWindowOpen;
}

// The first time, the gifts appear one by one.
void VictoryGiftWindow::Show() {
  constexpr float kPause = 0.15f;
  Settings& settings = Service<Settings>();
  const std::string player = App::UserProfile().Id().ToString();
  // With no stored player the default equals the current one, so nothing is deleted.
  if (settings.GetString(kPlayer, player) != player) {
    for (const char* key : {kBattles, kWins, kHasShown, kSeenWins}) settings.DeleteKey(key);
    _shownKills = 0;
  }
  settings.SetString(kPlayer, player);
  _claimedOnBack = false;
  StepGiftWindow::Show();
  if (const std::string first = player + "FirstShowVictoryGift"; !settings.HasKey(first)) {
    settings.SetString(first, "True");
    for (float delay = 0; const Ref<VictoryGiftItem>& item : _items) item->Reveal(delay += kPause);
  } else {
    Shock();
  }
}

void VictoryGiftWindow::Back() {
  if (!_claimedOnBack && HasReward()) {
    _claimedOnBack = true;  // If the claim fails, the next tap still closes.
    return Claim(true);
  }
  App::ScreenManager()->Close(this);
}

void VictoryGiftWindow::Dismiss() {
  StepGiftWindow::Dismiss();
  if (!App::IsValid()) return;
  Settings& settings = Service<Settings>();
  // Stored before the checks below, so that the numbers are kept even when nothing is claimed.
  settings.SetInt(kBattles, App::UserProfile().Stats().Battles);
  settings.SetInt(kWins, WinsSinceStart());
  settings.SetInt(kHasShown, 1);
  // The first tap on "back" has claimed the rewards, or has tried to.
  if (_claimedOnBack || !HasReward() || !App::ScreenManager() || App::ChangingScene()) return;
  // After the end, the server takes no more claims.
  const auto& content = App::NoviceRewardContent();
  if (content && App::ServerTime() < content->palyer_novice.endDate) Claim(true);
}

void VictoryGiftWindow::ShowModeSeletScreen() {
  ui::Sounds().PlayBottomBarButtons();
  App::ScreenManager()->Close(this);
  App::Get<StartBattleController>().NextBattle();
}

void VictoryGiftWindow::Shock() {
  if (HasReward()) ui::Animate(*_stepParent, "shake");
}

void VictoryGiftWindow::Refresh() {
  const auto& content = App::NoviceRewardContent();
  if (!content) return;  // Refreshed again after the connect.
  Entered();
  const HandlerResponses::NovicePeriod& period = content->palyer_novice;
  Steps steps;
  for (const auto& condition : App::Activity()._noviceActivity.conditions) {
    // A step begins where the one before ended: totals of 10 and 30 give 0 to 10 and 10 to 30. The
    // conditions must come in rising order, as they are not sorted here.
    steps.push_back({.id = condition.id,
                     .from = steps.empty() ? 0 : steps.back().target,
                     .target = condition.totalKills,
                     .reward = condition.reward,
                     .collected = std::ranges::count(period.rewardCollected, condition.id) > 0});
  }
  const auto& stats = App::UserProfile().Stats();
  const int kills = stats.Kills - period.initKill;
  // Each step gets the kills shown last time beside the current ones, and the exchange keeps the
  // current ones for the next refresh.
  ShowSteps(steps, kills, std::vector(steps.size(), std::exchange(_shownKills, kills)),
            "killTask.killGoal", "victoryGift.kills");
  ShowWins(std::max(WinsSinceStart(), 0));
  CountTo(period.endDate);
}

void VictoryGiftWindow::ShowWins(int wins) {
  Settings& settings = Service<Settings>();
  _winsText->SetText(LocalizationKey("killTask.wins").GetLocalized(wins));
  // Compared before the new count is stored, so a rise from 3 to 5 bumps the text once, and the
  // next refresh with 5 does not.
  if (wins > settings.GetInt(kSeenWins)) ui::Animate(_winsText->Object(), "bump");
  settings.SetInt(kSeenWins, wins);
}

void VictoryGiftWindow::Claim(bool all) {
  App::Get<GarageHomeClaimRewardController>().TryClaimNoviceReward(all);
}
