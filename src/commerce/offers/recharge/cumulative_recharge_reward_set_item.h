#pragma once

#include "data/activity/feature_records.h"
#include "engine/canvas/scrolling/list_view.h"
#include "ui/kit/progress_track.h"

// One step of the cumulative recharge, as its cell shows it.
struct RechargeStep {
  User::AccRechargeActivityContent content;
  int previousTarget = 0, target = 0;
  int points = 0, oldPoints = 0;  // Current, and when the page was last closed.
  bool claimed = false;
  float delay = 0;  // Seconds before the bar moves. The steps are filled one after another.

  bool IsReached() const { return points >= target; }
  bool HasReward() const { return IsReached() && !claimed; }
};

// A step on the track. A tap shows its rewards below.
class CumulativeRechargeRewardSetItem final : public ui::Cell {
 public:
  Event<const RechargeStep&> Tapped;

  void Setup(const RechargeStep& step);
  // Marks the step whose rewards are shown.
  void SetOpen(int target) { _selection->SetActive(_step.target == target); }
  // The reward is paid even if the page has been closed by then.
  void ClaimAccumulativeActivityReward();
  static void ShowStoreScreen();

 private:
  void Wire(Wiring& w) override;
  void OnFrame() override;
  void ShowBar();

  RechargeStep _step;
  float _shownPoints = 0, _wait = 0;

  Ref<Text> _integralText;
  Ref<ui::Meter> _progressBar;
  Ref<SceneObject> _selection, _effectGo, _giftIconGo, _claimedIconGo;
  Ref<Button> _receiveButton, _storeButton;
  FIELDS_AND(ui::Cell, _integralText, _progressBar, _selection, _effectGo, _giftIconGo,
             _claimedIconGo, _receiveButton, _storeButton)
};
