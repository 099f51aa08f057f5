/*
 * Runs the store row whose item is paid for with a video, and the popup that offers another try.
 * The row compares today's claims with the daily allowance and shows either its button or a
 * countdown to the next server day. A tap goes to the ads manager, whose StoreAdsRewardReceive
 * event brings the result back and makes the row set itself up again. The popup runs whatever
 * action RetryingData stored last.
 */
#include "commerce/store/free/ads_free_list_item.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/overlays.h"
#include "app/session.h"
#include "commerce/ads/ads_manager.h"
#include "commerce/store/window/store_window.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/world/component_class.h"
#include "metagame/records/user/extend_record.h"
#include "profile/local_profile.h"
#include "ui/wiring.h"

namespace {

// A count from an earlier day is worth nothing: three claims yesterday give 0 today. A missing
// record also gives 0.
int VideoClaimsToday() {
  const auto* record = App::UserProfile().ExtendRecordData();
  return record && record->adsFreeItem.claimTime.Date() >= App::ServerTime().Date()
             ? record->adsFreeItem.claimAdsFreeItemCount
             : 0;
}

int VideoClaimsAllowed() { return App::UserProfileData().AdsFreeItemCountPerDay(); }

}  // namespace

REGISTER_COMPONENT(AdsFreeListItem);
REGISTER_COMPONENT(NoAdsPopUP);

void AdsFreeListItem::Wire(Wiring& w) { w.Click(_getButtongObj, &AdsFreeListItem::ClaimItem); }

void AdsFreeListItem::OnCreated() {
  if (App::IsValid()) App::AdsManager().StoreAdsRewardReceive.Bind(this, &AdsFreeListItem::Claim);
}

bool* AdsFreeListItem::MissionTipFlag() const {
  const auto store = ui::Find<StoreWindow>();
  return store ? &store->AdsMissionTipAcice : nullptr;
}

void AdsFreeListItem::Setup() {
  const bool isOpen = VideoClaimsToday() < VideoClaimsAllowed();
  _claimCountText->SetText(
      LocalizationKey("store.claimedToday").GetLocalized(VideoClaimsToday(), VideoClaimsAllowed()));
  _getButtongObj->SetActive(isOpen);
  _freeTag->SetActive(isOpen);
  _timeObj->SetActive(!isOpen);
  // Counts to the next midnight of the server's day, when VideoClaimsToday drops to 0 and Setup
  // brings the button back.
  _time->CountTo(App::ServerTime().Date().AddDays(1), {.ended = [this] { Setup(); }});
}

void AdsFreeListItem::ClaimItem() {
  if (VideoClaimsToday() >= VideoClaimsAllowed() || IsInvoking("Pause")) return;
  // The empty timer is a lock: while it is pending, the check above drops further taps for one
  // second.
  Invoke("Pause", 1, [] {});
  App::AdsManager().ClainStoreAdsReward();
}

void AdsFreeListItem::Claim(bool success) {
  if (!ActiveInHierarchy()) return;
  if (!success) App::ShowErrorMessage(LocalizationKey("store.claimFailed").GetLocalized());
  Setup();
}

void NoAdsPopUP::Wire(Wiring& w) { w.Click(_retryButton, &NoAdsPopUP::Recapture); }

// Recapture disables the button, so it has to be enabled for the next showing.
void NoAdsPopUP::OnEnabled() { _retryButton->SetInteractable(true); }

void NoAdsPopUP::RetryingData(Def<Ads::PlacementData> data) {
  _retry = [data] { App::AdsManager().ShowVideo(data); };
}

void NoAdsPopUP::RetryingData(std::function<void()> action) {
  _retry = [action] { App::AdsManager().ShowStorFreeItemVider(action); };
}

void NoAdsPopUP::Recapture() {
  _retryButton->SetInteractable(false);
  Back();
  if (_retry) Invoke("Retry", 0.5f, _retry);
}
