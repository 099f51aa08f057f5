/*
 * Shows the gift for a returned player and claims it when the popup is dismissed.
 * ReturnGiftController hears of new gifts from the offer manager, hands the last one to the popup
 * and queues it. The popup holds that offer until Dismiss, then takes it out and sends the claim.
 * The held offer and the id of the last claimed one together keep the same gift from being queued
 * twice.
 */
#include "commerce/return_gift/regression_activities_reward_popup.h"

#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "core/analytics/events/commerce/rewards.h"
#include "data/rewards/annexes.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "metagame/records/store/special_offer.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(RegressionActivitiesRewardItem);
REGISTER_COMPONENT(RegressionActivitiesRewardPopup);
LIVES_WITH_GARAGE(ReturnGiftController);

void RegressionActivitiesRewardPopup::Wire(Wiring& w) {
  // The button only goes back; the claim itself is made in Dismiss, which other ways of closing
  // reach as well.
  w.Control("Collect", &RegressionActivitiesRewardPopup::Back);
}

void RegressionActivitiesRewardPopup::Setup(std::shared_ptr<const Offer> offer) {
  localData = std::move(offer);
}

void RegressionActivitiesRewardPopup::Show() {
  Window::Show();
  SpawnRewardItem();
}

void RegressionActivitiesRewardPopup::SpawnRewardItem() {
  // Removes the cells of an earlier showing first, as Dismiss leaves them in place.
  for (const auto& cell : std::exchange(RewardItemGoList, {})) cell->Object().DestroyNow();
  if (!localData) return;
  for (const auto& entry :
       PassportUtil::GetList(Utils::ConvertLocalAnnex(localData->rewards), false)) {
    auto& cell = Instantiate(_rewardItem, _rewardParentGo.Get());
    cell.SetActive(true);
    cell.Setup(entry);
    RewardItemGoList.push_back(&cell);
  }
}

void RegressionActivitiesRewardPopup::Dismiss() {
  Window::Dismiss();
  // A dismissal while the application is shutting down sends no claim.
  if (App::IsValid() && App::ScreenManager()) CliamReward();
}

// After a failure the server's next answer brings the gift again.
void RegressionActivitiesRewardPopup::CliamReward() {
  // Taking the offer out makes a second call harmless and lets HasValue return false, so the next
  // gift can be queued.
  const auto offer = std::exchange(localData, nullptr);
  if (!offer) return;
  // Set before the request, so that a refresh arriving while the claim is under way does not queue
  // the gift again.
  _collected = offer->stateId;
  App::Get<SpecialRemoteOfferController>().ClaimOfferReward(
      *offer, [self = Ref(this)](bool claimed) {
        if (claimed) return Analytics::ClaimRegressionActivitiesReward();
        // The popup may be gone by the time of the answer, hence the test. Clearing the id lets
        // QueueGift accept this gift once more.
        if (self) self->_collected = {};
      });
}

bool RegressionActivitiesRewardPopup::HasCollected(const Offer& offer) const {
  return offer.stateId == _collected;
}

void ReturnGiftController::OnCreated() {
  App::SpecialRemoteOfferManager().RegressionActivitiesRefreshed.Bind(
      this, &ReturnGiftController::QueueGift);
}

void ReturnGiftController::QueueGift() {
  const auto gifts = App::SpecialRemoteOfferManager().ReturnGifts();
  if (gifts.empty()) return;
  const auto popup = ui::Get<RegressionActivitiesRewardPopup>();
  // A gift that is waiting or on display must not be replaced, since Setup would overwrite it
  // before it is claimed.
  if (popup->HasValue() || popup->HasCollected(*gifts.back())) return;
  popup->Setup(gifts.back());
  App::ScreenManager()->EnqueueWindow(popup, GameScreen::WindowPriority::RegressionActivities);
}
