// The turn of the lucky wheel, the prizes that it reveals, and the coming of the lucky hours.
#include "app/clock.h"
#include "app/overlays/app_overlays.h"
#include "app/overlays/processing.h"
#include "app/root/app_root.h"
#include "app/services.h"
#include "app/session.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "engine/world/instantiate.h"
#include "events/gashapon/gashapon_prizes.h"
#include "events/gashapon/gashapon_window.h"
#include "events/gashapon/spin_plan.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/top_bar/top_bar.h"
#include "platform/environment/app_environment.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/screen_manager.h"

using HandlerResponses::GashaponRarity;
using HandlerResponses::GashaponResultType;

namespace {

// Waits are configured in frames, so dividing by this gives seconds: 6 frames last 0.1 s.
constexpr float kFramesPerSecond = 60;

// The lucky hours are announced once for each time that they come.
std::string LuckyIntroKey() { return "PlayLuckyUE_" + App::Env().PublicGUID(); }

}  // namespace

// The lucky pool is used only when its index lies within the configured pools; otherwise the
// ordinary pool stands in. The result is a sorted copy, and the place of a prize in it is also its
// cell on the wheel.
std::vector<GashaponWindow::Reward> GashaponWindow::CurrentRewardPool() const {
  if (!_metadata) return {};
  const HandlerResponses::GashaponConfig& config = _metadata->gashaponConfig;
  const int lucky = _metadata->randIndex;
  const bool isLucky = EnableLucky() && lucky >= 0 && lucky < std::ssize(config.rewardLuckPool);
  std::vector<Reward> pool = isLucky ? config.rewardLuckPool[lucky] : config.rewardPool;
  std::ranges::stable_sort(pool, {}, &Reward::priority);
  return pool;
}

// The cell must be one of the wheel's own. A cell past the end of the pool, or one whose reward
// holds no item, is hidden, so a short pool leaves gaps instead of stale prizes.
void GashaponWindow::ShowPrize(size_t cell, int multiple) {
  const auto prize =
      cell < _pool.size() ? Gashapon::PrizeOf(_pool[cell].rewards, multiple) : std::nullopt;
  _turntableRewards[cell]->SetActive(prize.has_value());
  if (prize) _turntableRewards[cell]->Setup(*prize, _pool[cell].rarity);
}

// The multiple is cut to a whole number, so 2.5 shows doubled amounts. Outside the lucky wheel it
// is 1.
void GashaponWindow::SetTurntableRewardsInfo() {
  TakePool();
  const int multiple =
      EnableLucky() ? TruncateToInt(App::GashaponManager().LuckRewardMultipleForAnim()) : 1;
  for (size_t cell = 0; cell < _turntableRewards.size(); ++cell) {
    _turntableRewards[cell]->PlayIdle();
    ShowPrize(cell, multiple);
  }
}

// The reward with the lowest priority number comes first and supplies the picture of the top
// prize. If it holds no item, the former picture stays.
void GashaponWindow::TakePool() {
  _pool = CurrentRewardPool();
  if (const auto top = _pool.empty() ? std::nullopt : Gashapon::PrizeOf(_pool.front().rewards))
    _topPrize->SetSprite(Rewards::PictureOf(*top));
}

// An answer counts only while this page waits for one. Dismiss ends the run, so a result that
// comes after closing starts nothing.
void GashaponWindow::OnPlayed(const Result& result) {
  if (!_running || !ActiveInHierarchy()) return;
  Start("Play", Play(result));
}

Routine GashaponWindow::Play(Result result) {
  // Waits until the popup that confirms the payment of a lucky spin has closed.
  co_await WaitWhile{[] { return AppRoot::Get().Overlays().processing->ActiveSelf(); }};
  ClearRewardItems();
  // Of several prizes, the last decides where the light stops. Its cell is found by priority, the
  // same field that orders the pool.
  const int priority = result.rewards.back().priority;
  const auto stop = std::ranges::find(_pool, priority, &Reward::priority);
  const bool skips = _skipAnimToggle->ActiveSelf();
  // A prize that is not in the pool is passed as -1. Skipping the animation asks for no full
  // rounds, but the plan is still played step by step.
  const auto steps = SpinPlan(
      static_cast<int>(_turntableRewards.size()), _startIndex,
      stop == _pool.end() ? -1 : static_cast<int>(stop - _pool.begin()),
      {.rounds = skips ? 0 : _totalRound, .frames = _playNextFrame, .slowing = _decelerateFrames});
  for (const auto& cell : _turntableRewards) cell->PlayIdle();
  _metadata->gashapon = result.gashapon;
  SetChestInfos(true);
  if (!EnableLucky()) SetButtonInfo();  // The free spin is used up.
  for (const SpinStep& step : steps) {
    GashaponTurntableItem& cell = *_turntableRewards[step.cell];
    ui::Sounds().GashaponPlay();
    // The loop must go by reference, because the last step is recognised by its address. That step
    // does not wait for its own frames, and its cell becomes the start of the next spin.
    if (&step == &steps.back()) {
      cell.PlayTwinkleTwo();
      _startIndex = step.cell;
    } else {
      cell.PlayTwinkleThree();
      co_await Seconds{static_cast<float>(step.frames) / kFramesPerSecond};
    }
  }
  co_await Seconds{static_cast<float>(_playRewardsDelayFrame) / kFramesPerSecond};
  co_await ShowRewards(result);
  // OnMetadata leaves the page alone during a run, so a record that arrived meanwhile is taken up
  // here, once the prizes have been seen. The buttons follow, because they are drawn from it.
  TakeRecord();
  SetButtonInfo();
  StopRun();
  RewardsDisplay(result);
}

// Only active children are destroyed, so an inactive one stays. The two items for single prizes
// belong to the page and are merely hidden for reuse.
void GashaponWindow::ClearRewardItems() {
  for (const auto& item : _rewardsContent->Children()) {
    if (item->ActiveSelf()) item->Destroy();
  }
  _rewardsPanel->SetActive(false);
  _normalRewardItem->SetActive(false);
  _luckyRewardItem->SetActive(false);
  _noRewardsParent->SetActive(true);
}

// A single prize uses one of the page's two fixed items, while several are instantiated into the
// panel. Ten prizes take 10 x 0.16 + 0.5 = 2.1 s.
Routine GashaponWindow::ShowRewards(Result result) {
  constexpr float kNextSeconds = 0.16f, kLastSeconds = 0.5f;
  const bool lucky = result.gashaponType == GashaponResultType::luck;
  const bool single = result.rewards.size() == 1;
  ClearRewardItems();
  if (single)
    _noRewardsParent->SetActive(false);
  else
    _rewardsPanel->SetActive(true);
  for (const Reward& reward : result.rewards) {
    const auto prize = Gashapon::PrizeOf(reward.rewards);
    // A reward without an item is passed over with neither sound nor pause.
    if (!prize) continue;
    GashaponRewardItem& item = !single ? Instantiate(*_rewardTemplate, _rewardsContent.Get())
                               : lucky ? *_luckyRewardItem
                                       : *_normalRewardItem;
    item.SetActive(true);
    item.Setup(*prize, reward.rarity);
    // Blue is the one rarity that does not shine, unless the spin was a lucky one.
    item.SetEffect(lucky || reward.rarity != GashaponRarity::Blue);
    if (!single)
      item.PlayMultiple();
    else
      lucky ? item.PlayLuckySingle() : item.PlayNormalSingle();
    ui::Sounds().GashaponReward();
    co_await Seconds{kNextSeconds};
  }
  if (lucky && single) co_await CountLuckyPrize(result.rewards.front());
  co_await Seconds{kLastSeconds};
}

// First shows the simple amount of the prize, and then counts up to the multiplied one.
Routine GashaponWindow::CountLuckyPrize(Reward reward) {
  constexpr float kPause = 0.4f;
  co_await Seconds{kPause};
  // Counting starts at 2 because ShowRewards has already shown the simple amount. A multiple of 3
  // gives two steps, x2 and x3, and with the pauses takes 0.4 + 2 x 0.4 = 1.2 s. Below 2 nothing
  // is counted.
  for (int times = 2; times <= TruncateToInt(reward.rewardMultiple); ++times) {
    if (const auto prize = Gashapon::PrizeOf(reward.rewards, times))
      _luckyRewardItem->Setup(*prize, reward.rarity);
    ui::Animate(_luckyRewardItem->Object(), "bump");
    ui::Sounds().GashaponReward();
    co_await Seconds{kPause};
  }
}

void GashaponWindow::RewardsDisplay(const Result& result) {
  if (result.chestRewards.empty()) return;
  const auto popup = ui::Get<ObtainItemPopupView>();
  popup->Resets();
  // The first chest reward also fills the popup's own data, so the list must not be empty here.
  ObtainItemPopupView::SetRewardDisplay(result.chestRewards.front(), popup->ObtainData);
  popup->SetRewardDisplay(result.chestRewards);
  popup->FinishAdd();
}

// The stored start gets a minute of tolerance. With 12:00:00 stored, a start at 12:00:40 counts as
// the same lucky hours, and one at 12:05:00 as new. Without a readable stored time, the default
// DateTime is compared. The caller must have a record.
bool GashaponWindow::IsLuckyIntroDue() const {
  constexpr double kSameTimeSeconds = 60;
  if (!_metadata->isLuck || !_metadata->gashapon.luckTurnTime) return false;
  const auto last = DateTime::Parse(Service<Settings>().GetString(LuckyIntroKey()));
  return *_metadata->gashapon.luckTurnTime > last.value_or(DateTime()).AddSeconds(kSameTimeSeconds);
}

// Requires a start time in the record, which IsLuckyIntroDue has checked before the flag is set.
// The flag is cleared first, or OnFrame would open the notice again.
void GashaponWindow::TryChangeLuckyPopup() {
  _luckyIntroDue = false;
  Service<Settings>().SetString(LuckyIntroKey(), _metadata->gashapon.luckTurnTime->ToString());
  const auto notice = ui::Get<GashaponTipsPopup>();
  notice->Setup(App::GashaponManager().LuckRewardMultipleForAnim(),
                _metadata->gashaponConfig.luck.activeDurationHours);
  // The wheel changes only after the notice has closed, and only if the page is still open with a
  // record.
  notice->Closed.BindOnce(this, [this] {
    if (ActiveInHierarchy() && _metadata) Start("ChangeToLucky", ChangeToLucky());
  });
  App::ScreenManager()->AppendNewWindow(notice);
  ui::Sounds().PlayRewardSound();
}

// The prizes change one after another, and then their amounts grow.
Routine GashaponWindow::ChangeToLucky() {
  constexpr float kFlashSeconds = 0.6f, kCellSeconds = 0.07f, kGrowSeconds = 0.3f;
  // The guard lives as long as this routine, so the page cannot be dismissed halfway through the
  // change.
  const GameScreen::DismissGuard guard = App::ScreenManager()->ForbidDismiss(*this);
  // The mask also tells OnMetadata to keep its hands off the page until the change is over.
  _mask->SetActive(true);
  _luckyFlash->SetActive(true);
  ClearRewardItems();
  // The type must change before the calls below, so that buttons, feed and title are drawn for the
  // lucky wheel.
  _gashaponType = GashaponType::Lucky;
  SetButtonInfo();
  SetTurntableInfo();
  FillFeed();
  if (const auto bar = ui::Find<TopBar>()) bar->SetNameOrTitleContent();
  ui::Sounds().GashaponTriggerLuckyOne();
  co_await Seconds{kFlashSeconds};
  // The new pool is taken only after the flash, so the old prizes stay visible during it.
  TakePool();
  for (size_t cell = 0; cell < _turntableRewards.size(); ++cell) {
    const auto prize = cell < _pool.size() ? Gashapon::PrizeOf(_pool[cell].rewards) : std::nullopt;
    _turntableRewards[cell]->SetActive(prize.has_value());
    if (prize) _turntableRewards[cell]->SetupOnlyIcon(*prize, _pool[cell].rarity);
    _turntableRewards[cell]->PlayTwinkleThree();
    ui::Sounds().GashaponPlay();
    co_await Seconds{kCellSeconds};
  }
  ui::Sounds().GashaponTriggerLuckyTwo();
  const int multiple = TruncateToInt(App::GashaponManager().LuckRewardMultipleForAnim());
  // Starting at 1 brings the plain amounts in first, since the cells have shown only icons so far.
  // A multiple of 3 gives three passes of 0.3 s.
  for (int times = 1; times <= multiple; ++times) {
    for (size_t cell = 0; cell < _turntableRewards.size(); ++cell) ShowPrize(cell, times);
    co_await Seconds{kGrowSeconds};
  }
  // Sets every cell back to idle and draws the final amounts once more.
  SetTurntableRewardsInfo();
  _luckyFlash->SetActive(false);
  _mask->SetActive(false);
}
