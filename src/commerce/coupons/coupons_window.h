// The panel of the coupons that VIP levels bring, which the garage's side bar opens. See
// docs/vip.md.
#pragma once

#include "engine/canvas/text/text.h"
#include "ui/kit/marks.h"
#include "ui/window.h"

class CouponItem;
class DailyMissionReward;
class ExpirableCouponQueue;

// A coupon that waits for its turn.
class CouponQueueListItem final : public ui::Widget {
 public:
  void Setup(std::string benefit) { _benefit->SetText(std::move(benefit)); }

 private:
  Ref<Text> _benefit;
  FIELDS(_benefit)
};

// The running coupon of one kind, and those that wait behind it.
class RunningCouponPanel final : public ui::Widget {
 public:
  // Null shows that none runs.
  void Setup(const std::shared_ptr<CouponItem>& coupon, const ExpirableCouponQueue& waiting);

  Event<> Pressed;

 private:
  void Wire(Wiring& w) override;

  std::vector<Ref<CouponQueueListItem>> _queue;

  Ref<Image> _picture;
  Ref<Text> _benefit, _description;
  Ref<ui::TimerChip> _time;
  Ref<Button> _button;
  Ref<SceneObject> _queuePanel, _queueContent;
  Template<CouponQueueListItem> _queueItem;
  FIELDS(_picture, _benefit, _description, _time, _button, _queuePanel, _queueContent, _queueItem)
};

class CouponsWindow final : public GameScreen::Window {
 public:
  void Setup();
  // A member uses the coupon; any other player is led to the membership.
  void PressedDiscountCoupon();
  void PressedRewardCoupon();

  void Show() override;

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  static void ShowMembership();

  Ref<RunningCouponPanel> _discountCoupon, _hcRewardCoupon;
  Ref<DailyMissionReward> _hcRewardAnim;
  Ref<SceneObject> _storePanel;  // For players without VIP.
  Ref<Button> _storeButton;
  FIELDS_AND(GameScreen::Window, _discountCoupon, _hcRewardCoupon, _hcRewardAnim, _storePanel,
             _storeButton)
};
