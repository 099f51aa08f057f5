/*
 * Declares the check-in window: seven reward items, two countdown texts, a pair of prices and the
 * buttons for the pack and the rules. The private methods split the work on one result into days,
 * prices, times, rewards and coupons. The two static queries need no open window, so other code
 * can ask them before showing one.
 */
#pragma once

#include <memory>
#include <vector>

#include "metagame/records/fwd.h"
#include "ui/window.h"

class CheckInRewardItem;
namespace ui {
class TimerChip;
}

// The seven-day check-in. It shows `App::CheckInResult()`, and closes at once without one.
class CheckInPopup final : public GameScreen::Window {
 public:
  void Show() override;
  void Dismiss() override;
  void Refresh();
  void SignIn();
  void OpenCheckInPackPopup();
  void ShowRule();
  // No pack of this cycle has been bought yet.
  static bool CanBuy();
  // Today's reward has not been collected yet.
  static bool HasReward();

 private:
  using Result = HandlerResponses::Metagame::CheckInResult;

  void Defaults() override { _items.resize(7); }
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void ShowDays(const Result& result);
  void ShowPrices(const Result& result);
  void ShowTimes(const Result& result);
  void Close();
  // Takes its own share of the result, which keeps the record alive across the routine's waits
  // even if `App::SetCheckInResult` replaces the held one meanwhile.
  Routine PlayRewards(std::shared_ptr<Result> result);
  void QueueCoupons(const Result& result);
  void DropCoupons();

  bool _shown = false;
  std::vector<Ref<GameScreen::Window>> _newItemPopups;

  std::vector<Ref<CheckInRewardItem>> _items;
  Ref<ui::TimerChip> _timeText, _nextDayTimeText;
  Ref<Text> _originalPriceText, _exclusivePriceText;
  Ref<Button> _buyButton, _packButton, _ruleButton;
  Ref<SceneObject> _receivedObj, _packPanel, _packPicture;
  FIELDS_AND(GameScreen::Window, _items, _timeText, _nextDayTimeText, _originalPriceText,
             _exclusivePriceText, _buyButton, _packButton, _ruleButton, _receivedObj, _packPanel,
             _packPicture)
};
