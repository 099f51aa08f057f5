/*
 * Draws one step of the recharge track, lets its bar rise to the current points and claims its
 * reward. Setup starts the bar at the old points; OnFrame then moves _shownPoints, and ShowBar
 * redraws from it. A claim goes through App::Claim, and BookRechargeStep records the paid step,
 * hands over the rewards and refreshes the offer.
 */
#include "commerce/offers/recharge/cumulative_recharge_reward_set_item.h"

#include "app/menus/claim.h"
#include "app/services.h"
#include "app/session.h"
#include "app/shared/show_rules.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/store/window/store_window.h"
#include "core/analytics/events/commerce/store.h"
#include "core/analytics/events/progression.h"
#include "core/text/amount_texts.h"
#include "core/text/format.h"
#include "engine/world/component_class.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "metagame/records/clans/clan_gifts.h"
#include "metagame/records/store/special_offer.h"
#include "metagame/session/metagame_handler_client.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CumulativeRechargeRewardSetItem);

namespace {

using RewardsPtr = std::shared_ptr<HandlerResponses::Clans::OfferRewards>;

constexpr float kSecondsToFill = 0.667f;

void BookRechargeStep(const User::AccRechargeActivityContent& step, const RewardsPtr& answer) {
  SpecialRemoteOfferManager& offers = App::SpecialRemoteOfferManager();
  std::vector<float> targets;
  // Another event may be active by the time the answer comes. The step is then not recorded in it,
  // but the rewards below are still given.
  if (const auto offer = offers.ActiveRecharge(); offer && offer->stateId == step.stateId) {
    if (!offer->dyData) offer->dyData.emplace();
    if (!offer->dyData->recharge) offer->dyData->recharge.emplace();
    // The unrounded target is stored, as Steps in the recharge window finds the claimed steps by
    // comparing it for equality.
    offer->dyData->recharge->receivedRewards.push_back(step.target);
    for (const auto& gear : offer->gears) targets.push_back(gear.target);
    std::ranges::sort(targets);
    // The place counts from 1 in ascending order: with targets 500, 100 and 1000, a claim of 500
    // reports 2.
    const auto place = std::ranges::find(targets, step.target) - targets.begin() + 1;
    Analytics::SendCumulativeRechargeCliamThinkingLogEvent(static_cast<int>(place),
                                                           offer->id.ToString());
  }
  constexpr std::string_view kReason = "ClaimCumulativeRechargeReward";
  if (App::ScreenManager()) {
    ui::Get<ObtainItemPopupView>()->AddEmailAnnexMergeRewards(
        step.rewards, answer->chestRewards, answer->randomPowerUpCards, false, kReason);
  } else {
    App::ClaimEmailAnnexRewards(step.rewards, answer->chestRewards, false, kReason);
  }
  Analytics::SendTankTokenChangeThinkingLogEvent("AddForCumulativeRecharge",
                                                 step.rewards.tankShredCurrency);
  // This comes last, so that whatever it refreshes already finds the target among the received
  // ones.
  offers.BuyRefreshRecharge();
}

}  // namespace

void CumulativeRechargeRewardSetItem::Wire(Wiring& w) {
  w.Click(_receiveButton, &CumulativeRechargeRewardSetItem::ClaimAccumulativeActivityReward);
  w.Click(_storeButton, &CumulativeRechargeRewardSetItem::ShowStoreScreen);
  w.OwnClick([this] { Tapped.Raise(_step); });
}

void CumulativeRechargeRewardSetItem::Setup(const RechargeStep& step) {
  _step = step;
  _integralText->SetText(Format("{0:N0}", step.target));
  _effectGo->SetActive(step.HasReward());
  _giftIconGo->SetActive(!step.claimed);
  _claimedIconGo->SetActive(step.claimed);
  _receiveButton->SetActive(step.HasReward());
  // At most one button is on: with a target of 500, 300 points offer the store, 500 offer the
  // claim, and a claimed step offers neither.
  _storeButton->SetActive(!step.claimed && !step.IsReached());
  _shownPoints = static_cast<float>(step.oldPoints);
  _wait = step.delay;
  ShowBar();
}

// The words tell what is missing now, while the bar still rises.
void CumulativeRechargeRewardSetItem::ShowBar() {
  const auto from = static_cast<float>(_step.previousTarget);
  if (_shownPoints >= static_cast<float>(std::min(_step.points, _step.target)))
    return _progressBar->ShowStretch(_step.points, _step.previousTarget, _step.target);
  const int missing = std::max(_step.target - _step.points, 0);
  // For a stretch from 100 to 500 with 200 points shown, the share is (200 - 100) / 400 = 0.25.
  // Points below the stretch give a negative share, which the clamp turns into 0.
  _progressBar->ShowShare(
      Clamp01((_shownPoints - from) / (static_cast<float>(_step.target) - from)),
      missing > 0 ? LocalizationKey("kit.toGo").GetLocalized(Utils::MinifyLong(missing)) : "");
}

void CumulativeRechargeRewardSetItem::OnFrame() {
  const auto points = static_cast<float>(_step.points);
  if (_shownPoints >= points) return;
  _wait -= Time::DeltaTime();
  if (_wait > 0) return;
  // The speed follows from the gain, so a rise takes 0.667 seconds whatever its size: from 100 to
  // 700 points it is about 900 a second. The min stops it exactly at the current points, after
  // which OnFrame returns early.
  const float rise = static_cast<float>(_step.points - _step.oldPoints) / kSecondsToFill;
  _shownPoints = std::min(_shownPoints + rise * Time::DeltaTime(), points);
  ShowBar();
}

void CumulativeRechargeRewardSetItem::ClaimAccumulativeActivityReward() {
  // The callbacks hold their own copy, since _step changes if the cell is set up for another step
  // before the answer comes.
  const User::AccRechargeActivityContent step = _step.content;
  const bool started = App::Claim<RewardsPtr>(
      this, {.id = fmt::format("recharge {} {}", step.stateId, step.target),
             .button = _receiveButton,
             .forbidDismiss = true,
             .request =
                 [step] {
                   return App::GetMetagameHandlerClient().ClaimAccumulativeActivityReward(
                       step.stateId, step.target);
                 },
             .pay = [step](const RewardsPtr& answer) { BookRechargeStep(step, answer); },
             // The server may have paid although its answer was lost.
             .failed = [] { App::ResyncServer(); }});
  if (started) ui::Sounds().PlayRewardSound();
}

void CumulativeRechargeRewardSetItem::ShowStoreScreen() {
  ui::Get<StoreWindow>()->ShowHard();
  App::ScreenManager()->ShowScreen(Screens::Store);
  ui::Sounds().PlayBottomBarButtons();
  App::RegisterOffersSeen();
}
