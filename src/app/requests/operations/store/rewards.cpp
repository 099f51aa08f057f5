// Free items and energy, the VIP's daily rewards, and the rewards for videos, reviews and
// following.
#include "app/offline.h"
#include "app/session.h"
#include "data/rewards/ads_placement_data.h"
#include "metagame/records/events/timed_events.h"
#include "metagame/records/store/free_items.h"
#include "metagame/records/store/vip.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/ads_placement_state.h"
#include "profile/local_profile.h"

namespace Metagame = HandlerResponses::Metagame;
using HandlerResponses::HcRewardCouponInfo;
using HandlerResponses::StoreAdsFreeItem;
using HandlerResponses::StoreFreeItem;
using HandlerResponses::UserExtendRecord;
using HandlerResponses::VipLoginPoints;
using HandlerResponses::Metagame::VipChestRewardsContent;

Reply<StoreFreeItem> MetagameHandlerClient::GetStoreFreeItem() {
  return Call<StoreFreeItem>(
      {.route = "metagame.storeHandler.getActiveFreeItem", .turn = Turn::Queued});
}

// Changes nothing in the profile here, whereas ClaimStoreAdsFreeItem stores the claimed state. A
// caller that shows the free item must see to its state itself.
TaskPtr<bool> MetagameHandlerClient::ClaimStoreFreeItem() {
  return CallOk({.route = "metagame.storeHandler.claimFreeItem"});
}

Reply<StoreAdsFreeItem> MetagameHandlerClient::ClaimStoreAdsFreeItem() {
  return Call<StoreAdsFreeItem>(
      {.route = "metagame.storeHandler.claimAdsFreeItem"}, [](StoreAdsFreeItem& claimed) {
        // The profile may have no extended record. The claimed state is then not stored there and
        // reaches only the caller.
        if (UserExtendRecord* record = App::UserProfile().ExtendRecordData())
          record->adsFreeItem = claimed.adsFreeItem;
      });
}

TaskPtr<bool> MetagameHandlerClient::QuellarnRewardState(std::string_view url) {
  // The route takes records of more than one sort by its shape: the category says which it is, and
  // the url goes in as its content.
  return CallOk({.route = "metagame.userHandler.setExtendRecord",
                 .keys = {{"category", "quellarn"}, {"content", url}}});
}

// The balance of hard currency is read at the call and sent beside the reward's id, before the
// coupon's own effect is known.
Reply<HcRewardCouponInfo> MetagameHandlerClient::ClaimHcRewardCoupon(UniqueId rewardId) {
  return Call<HcRewardCouponInfo>(
      {.route = "metagame.storeHandler.claimHcRewardCoupon",
       .keys = {{"rewardId", rewardId}, {"hardCurrency", Asker().HardCurrency()}},
       .raises = true});
}

Reply<VipLoginPoints> MetagameHandlerClient::GetVipLoginPoints(int timeZone) {
  return Call<VipLoginPoints>(
      {.route = "metagame.storeHandler.askForVipPointsLogin", .keys = {{"tz", timeZone}}});
}

Reply<VipChestRewardsContent> MetagameHandlerClient::GetVipChestClaim(int timeZone) {
  return Call<VipChestRewardsContent>(
      {.route = "metagame.storeHandler.askForVipChestClaim", .keys = {{"tz", timeZone}}},
      [](VipChestRewardsContent& chest) {
        // An answer without a date leaves the earlier claim date in the profile, so it is not
        // overwritten with an unset one.
        if (chest.lastVipChestClaimDate.IsSet())
          App::UserProfile().SetLastVipChestClaimDate(chest.lastVipChestClaimDate);
      });
}

// True hides the VIP status, although the method's name may suggest the reverse. The profile
// follows only in the callback, so the call itself does not change what the player sees.
TaskPtr<bool> MetagameHandlerClient::VipPublicInformation(bool hide) {
  return CallOk({.route = "metagame.userHandler.setExtraTag",
                 .keys = {{"key", "isVipHide"}, {"value", hide}}},
                [hide] { App::UserProfile().Extratag().isVipHide = hide; });
}

TaskPtr<bool> MetagameHandlerClient::WatchedAd(const Ads::PlacementData& placement,
                                               DateTime watchedAt, UniqueId ammoId) {
  Json::Object keys{{"adid", placement.UniqueId()},
                    {"softCurrency", Asker().SoftCurrency()},
                    {"hardCurrency", Asker().HardCurrency()}};
  const auto* rewarding = dynamic_cast<const AdsPlacementData*>(&placement);
  // Energy is sent only for a placement that gives some. The cast yields null for other kinds of
  // placement, and a reward of 0 adds no key either.
  if (rewarding && rewarding->EnergyReward().Energy() > 0)
    keys.push_back({"energy", Asker().Energy()});
  keys.push_back({"timestamp", watchedAt});
  keys.push_back({"ammoid", ammoId});
  // The record holds a plain pointer to the placement and may end up in the offline list, so the
  // placement must live on well after this call.
  App::WatchedVideo watched{const_cast<Ads::PlacementData*>(&placement), ammoId};
  // A placement that has no state in the profile is still reported, but nothing is counted for it
  // here.
  if (Ads::PlacementState* state = App::UserProfile().GetAdsPlacementState(watched.placement)) {
    // Copied before the two changes below, so an offline entry keeps the state from before this
    // viewing. If the count is 2 and the cycle does not roll over, the entry holds 2 and the
    // profile 3.
    watched.recorded = state->_recorded;
    // The cycle is brought up to the time of viewing before the count goes up. The other way
    // round, the viewing would be added to a cycle that may be over.
    placement.RollOver(state->_recorded.cycleStartDate, state->_recorded.cycleCount, watchedAt);
    ++state->_recorded.cycleCount;
  }
  const auto conclude = [watched](const Response& response) {
    // An empty body means that no answer came, and the viewing is kept for later. A refusal has a
    // body and is not kept. In neither case is the count above taken back.
    if (response.body.IsNull()) App::AddOfflineWatchedAd(watched);
    return response.succeeded;
  };
  return CallWith<bool>({.route = "metagame.userHandler.watchedAd",
                         .keys = std::move(keys),
                         .turn = Turn::Queued,
                         .raises = true},
                        conclude);
}

TaskPtr<bool> MetagameHandlerClient::GiveReviewChest() {
  return CallOk({.route = "metagame.metagameHandler.giveReviewReward", .turn = Turn::Queued});
}

TaskPtr<bool> MetagameHandlerClient::GiveFackBookChest() {
  return CallOk({.route = "metagame.metagameHandler.giveConcernFbReward", .turn = Turn::Queued});
}

TaskPtr<bool> MetagameHandlerClient::UpdateConcernFbRewardEndDate() {
  return CallWith<bool>(
      {.route = "metagame.metagameHandler.updateConcernFbRewardEndDate", .turn = Turn::Queued},
      [](const Response& response) {
        const auto state = FromJson<Metagame::FackbookResult>(response.body);
        // A success whose body can't be read counts as a failure. Both profile values are
        // therefore written together or not at all.
        if (!response.succeeded || !state) return false;
        App::UserProfile().SetConcernFb(state->concernFb);
        App::UserProfile().SetConcernFbRewardEndDate(state->concernFbRewardEndDate);
        return true;
      });
}

// Only asks the server for the refill. The energy in the profile is not changed here, so a caller
// that shows it must update it in another way.
TaskPtr<bool> MetagameHandlerClient::RefilEnergy() {
  return CallOk(
      {.route = "metagame.userHandler.refilMyEnergyPlease", .turn = Turn::Queued, .raises = true});
}
