#pragma once

#include "events/integral_shop/integral_shop_manager.h"
#include "events/integral_shop/light_sequence.h"
#include "ui/screens/dismiss_guard.h"
#include "ui/window.h"

class IntegralShopCardItem;
namespace ui {
class Meter;
class PriceButton;
class RedDot;
class TimerChip;
}  // namespace ui

// The lottery of the points war: the pool on tiles, and the draws. What is drawn is greyed until
// the pool is refilled. The manager books a draw before the light begins to run.
class IntegralShopLotteryWindow final : public GameScreen::Window {
 public:
  void Show() override;
  void Dismiss() override;

  void PlayGashaponOnce() { Play(1); }
  void PlayGashaponTen() { Play(10); }
  void SkipAnimation();
  // Offers to refill the pool for gems.
  void ResetTimes();
  // The grand prize glows until it has been won, unless something lies over the page.
  void ShowEffect(bool show);
  // Opens the shop on this tab.
  void JumpToShow() { App::IntegralShopManager().ShowIntegralWindow(this); }
  // False, with a toast, during a draw.
  bool RunningCheck() const;

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;

  void Play(int times);
  bool ConditionCheck(int times);
  void StartRun();
  void StopRun();
  // Shows the season's pool and the player's place in it.
  void Refresh();
  void InitAllCard();
  void InitPrice();
  void RefreshLuckyValue();
  void IntegralShopLotteryResult(const IntegralShopManager::Draw& draw);
  Routine PlayAnimation();
  void FnishAnimation();
  IntegralShopCardItem* CardOf(int id) const;
  // What the entries of the draw hold, in the order in which they were drawn.
  std::vector<LocalAnnex> Prizes() const;

  IntegralShopManager::Draw _draw;
  std::vector<HandlerResponses::IntegralRewardPool> _pool;  // That of the draw.
  // The entries that stand on the slots; the grand prize has the one in the middle.
  std::vector<std::pair<int, Ref<IntegralShopCardItem>>> AllActivityCard;
  GameScreen::DismissGuard _guard;

  std::vector<Ref<IntegralShopCardItem>> _cards;
  Ref<IntegralShopCardItem> _grandPrize;
  Ref<ui::PriceButton> _playOnce, _playTenth, _resetButton;
  Ref<ui::RedDot> _canLotteryAlert, _canLotteryAlertTenTh;
  Ref<ui::TimerChip> _lotteryEndTime, _resetTimeText;
  Ref<ui::Meter> _luckyMeter;
  Ref<Button> _skipButton, _luckyButton, _noClickMask;
  Ref<Image> _skipAniBtn;
  Ref<SceneObject> _effectBorder, _effectLines;
  Ref<Text> _left;
  float minWait = 0.1f, maxWait = 0.5f;
  int minDoAniTimes = 12, accelOfcopies = 6, deAccelOfcopies = 6;
  FIELDS_AND(GameScreen::Window, _cards, _grandPrize, _playOnce, _playTenth, _resetButton,
             _canLotteryAlert, _canLotteryAlertTenTh, _lotteryEndTime, _resetTimeText, _luckyMeter,
             _skipButton, _luckyButton, _skipAniBtn, _effectBorder, _effectLines, _noClickMask,
             _left, minWait, maxWait, minDoAniTimes, accelOfcopies, deAccelOfcopies)
};
