/*
 * Claims the player's coupon through `App::Claim`, which gets the request, the booking and the
 * display as separate callbacks. The amounts are read once, before the request, so the popup or
 * badge shows the same gems and coins that were booked.
 */
#include "garage/rewards/claims/reward_coupon_claimer.h"

#include "app/menus/claim.h"
#include "app/requests/rewards.h"
#include "app/session.h"
#include "core/analytics/events/commerce/payments.h"
#include "data/packs/coupon_data.h"
#include "garage/rewards/claims/reward_display.h"
#include "metagame/records/store/vip.h"
#include "profile/local_profile.h"

LIVES_WITH_GARAGE(RewardCouponClaimer);

void RewardCouponClaimer::ClaimHcRewardCoupon(Ref<DailyMissionReward> place) {
  const std::shared_ptr<HcRewardCouponItem> coupon = App::UserProfile().HcRewardCoupon();
  if (!coupon || !App::UserProfile().HasVip()) return;
  if (App::ServerTime() - _lastRequestTime <= TimeSpan::FromSeconds(2)) return;
  // Set before the answer is known, so a failed claim also holds back the next one: a tap 1.5 s
  // later does nothing. A tap without VIP or a coupon does not get here and starts no wait.
  _lastRequestTime = App::ServerTime();

  using Answer = std::shared_ptr<HandlerResponses::HcRewardCouponInfo>;
  const CurrencyChange reward = coupon->Reward();
  const auto pay = [coupon, reward](const Answer&) {
    Analytics::ChangeCurrencyAnalytics(Currency::Hard, reward.HardCurrency(),
                                       "ClaimVipCouponReward");
    Analytics::ChangeCurrencyAnalytics(Currency::Soft, reward.SoftCurrency(),
                                       "ClaimVipCouponReward");
    App::UserProfile().ApplyCurrencyChange(reward);
    // Ends the coupon on the client in the same step that books its reward.
    coupon->SetExpireTime(App::ServerTime());
  };
  const auto reveal = [reward, place](const Answer&) {
    LocalAnnex shown;
    shown.hardCurrency = reward.HardCurrency();
    shown.softCurrency = reward.SoftCurrency();
    App::ShowCollected(shown, {}, place);
  };
  App::Claim<Answer>(this,
                     {.request = [coupon] { return App::ClaimHcRewardCoupon(coupon->UniqueId()); },
                      .pay = pay,
                      .reveal = reveal});
}
