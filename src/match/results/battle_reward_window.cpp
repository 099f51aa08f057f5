/*
 * Shows a battle's rewards by counting them up, while a bar moves on by the one battle that was
 * played. SetReward and Init gather the amounts in fields, and Show starts the counters and the
 * bar's routine. When the bar arrives, or the player skips, ShowPromotions presents a new level
 * first and then a new rank. The two promotion flags are shared by all these steps, and must be
 * set before Init, which lays out the bar by one of them.
 */
#include "match/results/battle_reward_window.h"

#include "app/session.h"
#include "battle/records/battle_stats.h"
#include "data/catalogue.h"
#include "data/progress/league_data.h"
#include "data/progress/player_level_data.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/ranks/promotion/rank_up_window.h"
#include "ui/widgets/counters/counters.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BattleRewardWindow);

namespace {

// The bar counts in hundredths of a battle, so that it moves smoothly.
float OnBar(int battles) { return static_cast<float>(battles) * 100; }
int Battles() { return App::UserProfile().Stats().Battles; }

}  // namespace

void BattleRewardWindow::Wire(Wiring& w) {
  w.Control("Skip", &BattleRewardWindow::FinishCounters);
  w.StartsHidden(_rewardLevelUp);
}

// The score is added to, because Init adds the battle's own score to the same field. Either may
// come first, but each should run once for a battle. The other amounts are simply replaced.
void BattleRewardWindow::SetReward(int softCurrencyReward, int hardCurrencyReward, int nSoftPacks,
                                   int nHardPacks, int nGasPacks, int nScorePacks) {
  _nDiamonds = hardCurrencyReward + nHardPacks;
  _nGas = nGasPacks;
  _nCoinLoot = nSoftPacks;
  _nCoinLeague = softCurrencyReward;
  _nScore += nScorePacks;
}

void BattleRewardWindow::Init(const TankNetwork::BattleStats& stats) {
  _kills->SetText(std::to_string(stats.kills));
  _combos->SetText(std::to_string(stats.combos));
  _oneShots->SetText(std::to_string(stats.oneShotKills));
  _revenges->SetText(std::to_string(stats.revengeKills));
  _deaths->SetText(std::to_string(stats.deaths));
  _drops->SetText(std::to_string(stats.TotalPacks()));
  _km->SetText(Format("{0:F1}", stats.distanceDriven / 1000));
  // Accuracy is a fraction, so 0.5 is shown as 50.0%.
  _accuracy->SetText(Format("{0:F1}%", stats.Accuracy() * 100));
  _nScore += stats.score;
  SetUpLevelBar();
}

// The profile already counts this battle and holds the new level, if there is one. After a
// promotion the bar therefore spans the level just completed, from the previous one to the
// current; otherwise it runs from the current to the next. If the levels need 10 and 20 battles
// and the profile has 15, the range is 1000 to 2000 and the bar starts at 1400.
void BattleRewardWindow::SetUpLevelBar() {
  constexpr float kNoEnd = 2147483648.f;
  const User::LocalProfile& player = App::UserProfile();
  const Def<PlayerLevelData> current = player.PlayerLevel();
  const auto base = _leveledUp ? Catalogue::Current().playerLevels.GetPrev(current) : current;
  const auto target = _leveledUp ? current : player.NextLevel();
  // At the last level the label says MAX, even if the bar still has the way to that level to show.
  ShowLevel(player.NextLevel() ? target : nullptr);
  // Without a level to start from the bar begins at 0, and without a target its end is so far off
  // that it hardly fills.
  _levelSlider->SetRange(base ? OnBar(base->BattlesNeeded()) : 0,
                         target ? OnBar(target->BattlesNeeded()) : kNoEnd);
  _levelSlider->SetValue(OnBar(Battles() - 1));
}

void BattleRewardWindow::ShowLevel(const Def<PlayerLevelData>& level) {
  _nextLevel->SetText(level ? level->Title() : "MAX");
}

void BattleRewardWindow::Show() {
  SetActive(true);
  _score->StartCounting(0, _nScore);
  _diamonds->StartCounting(0, _nDiamonds);
  _gas->StartCounting(0, _nGas);
  _coinLoot->StartCounting(0, _nCoinLoot);
  _coinLeague->StartCounting(0, _nCoinLeague);
  _coinTotal->StartCounting(0, _nCoinLoot + _nCoinLeague);
  _currentLeague->SetText(App::UserProfile().League()->Title());
  Start(StartCounting(OnBar(Battles() - 1), OnBar(Battles()), 1));
}

// StopAll also ends the routine that would have led to the promotions, so they are started here
// instead.
void BattleRewardWindow::FinishCounters() {
  StopAll();
  for (const Ref<NumberCounter>& counter :
       {_score, _diamonds, _gas, _coinLoot, _coinLeague, _coinTotal})
    counter->FinishCounting();
  // After a promotion the bar is left alone, because ShowLevelUpWindow sets it back to its start
  // anyway.
  if (!_leveledUp) _levelSlider->SetValue(OnBar(Battles()));
  Start(ShowPromotions());
}

Routine BattleRewardWindow::StartCounting(float start, float end, float time) {
  for (float timer = 0; timer < time; timer += Time::DeltaTime()) {
    _levelSlider->SetValue(Lerp(start, end, timer / time));
    co_await NextFrame{};
  }
  // The loop's last step falls short of the end, so the exact value is set here.
  _levelSlider->SetValue(end);
  co_await ShowPromotions();
}

Routine BattleRewardWindow::ShowPromotions() {
  if (_leveledUp) co_await ShowLevelUpWindow();
  // The flag is cleared as it is read, so that the rank's window opens once even if this routine
  // is started again.
  if (std::exchange(_rankedUp, false)) _rankUpWindow->Init(App::UserProfile().Rank());
}

Routine BattleRewardWindow::ShowLevelUpWindow() {
  constexpr float kSeconds = 2.5f;
  _levelSlider->SetValue(_levelSlider->MinValue());
  ShowLevel(App::UserProfile().NextLevel());
  _rewardLevelUp->SetActive(true);
  // The alpha is the time left, so it drops below 1 only in the last of the 2.5 seconds, while the
  // fill passes 1 after the first.
  for (float elapsed = 0; elapsed < kSeconds; elapsed += Time::DeltaTime()) {
    _gasFill->SetFillAmount(elapsed);
    _rewardLevelUp->SetAlpha(kSeconds - elapsed);
    co_await NextFrame{};
  }
  // This is cleared only at the end, so a skip in the middle starts the level's display afresh.
  _leveledUp = false;
  _rewardLevelUp->SetActive(false);
}
