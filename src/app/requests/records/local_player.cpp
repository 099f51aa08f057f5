// Fills the private part of the profile, which only its owner sees, from a user record.
#include "app/requests/records/builder_steps.h"
#include "app/requests/records/offers.h"
#include "app/requests/records/profile_builder.h"
#include "core/server_clock.h"
#include "data/catalogue.h"
#include "data/packs/coupon_data.h"
#include "profile/ads_placement_state.h"
#include "profile/local_profile.h"
#include "social/accounts/account_links.h"

namespace HandlerResponses {
namespace {

using User::LocalProfile;

// A date the record lacks becomes a default `DateTime`, which `IsSet` later tells apart from a
// real one.
DateTime OrUnset(std::optional<DateTime> date) { return date.value_or(DateTime()); }

void ReadPurse(const UserProfile& record, LocalProfile& profile) {
  profile.SetSoftCurrency(record.softCurrency);
  profile.SetHardCurrency(record.hardCurrency);
  profile.SetTankShredCurrency(record.tankShredCurrency);
  profile.SetPointCurrency(record.pointCurrency);
  profile.SetTechPoints(record.techTreePoints);
  // Paying raises the most energy there can be, and new energy moves the time of the next.
  profile.SetPaying(record.paying);
  profile.SetEnergy(record.energy);
  // Without a recorded time the next energy is due now by the server's clock. It has to follow
  // `SetEnergy`, which would otherwise move the recorded time.
  profile.SetNextEnergyTime(record.nextEnergy.value_or(ServerClock::Now()));
  profile.SetFreeEnergyEndingDate(OrUnset(record.freeEnergyEndingDate));
}

void ReadTutorial(const UserProfile& record, LocalProfile& profile) {
  profile.SetTutorialFinished(record.finishedTutorial);
// The .def file expands this once for each flag it lists. A flag added there is read here too, as
// long as the record has a field called `key` and the profile has a matching setter; further
// arguments are ignored.
#define TUTORIAL_FLAG(Name, key, ...) profile.Set##Name##Finished(record.key);
#include "metagame/session/tutorial_flags.def"
  profile.SetChestsTutorialFinished(record.finishedChestsTutorial);
  profile.SetDailyCheckInTutorialFinished(record.finishedDailyCheckInTutorial);
  profile.SetLastLevelClanTutorialFinished(record.lastLevelClanTutorialFinished.value_or(0));
  profile.SetViewPurchaseRewardFinished(record.viewedPurchaseReward);
  profile.Tutorials() = record.tutorials;
}

void ReadPayments(const UserProfile& record, LocalProfile& profile) {
  profile.SetFirstOrderTime(OrUnset(record.firstRechargeTime));
  // `IsNewFrecharge` reads this time back from the profile, so it must be set before the call
  // below. It shares its source with the first order's time.
  profile.SetFirstPayTime(OrUnset(record.firstRechargeTime));
  profile.SetFirstPackRechargeTime(OrUnset(record.firstPackRechargeTime));
  profile.AccRecharge() = record.cumulativeRecharge;
  profile.firstRecharge() = record.firstRecharge;
  profile.firstPackRecharge() = record.firstPackRecharge;
  // Without a first pack recharge the list is emptied, so no claimed days stay behind from an
  // earlier record.
  profile.ClaimDays() =
      record.firstPackRecharge ? record.firstPackRecharge->claimDays : std::vector<int>();
  profile.SetIsNewRecharge(IsNewFrecharge(record, profile));
  // Only the offers in the record are written; a count the profile already holds for another offer
  // stays.
  for (const auto& [id, state] : record.remoteOffers) profile.PurchaseCounts()[id] = state.count;
}

void ReadVip(const UserProfile& record, LocalProfile& profile) {
  profile.SetVipEndingDate(OrUnset(record.vipEndingDate));
  profile.SetVipInitialDate(OrUnset(record.vipInitialDate));
  profile.SetVipPoints(record.vipPoints);
  // The level is not taken from the record but worked out from the points with the current
  // catalogue, so the catalogue must be in place before a profile is read.
  profile.SetVipLevel(Catalogue::Current().vipLevels.GetByVipPoints(record.vipPoints));
  profile.SetLastVipLoginDate(OrUnset(record.lastVipLoginDate));
  profile.SetLastVipChestClaimDate(OrUnset(record.lastVipChestClaimDate));
}

void ReadAccount(const UserProfile& record, LocalProfile& profile) {
  profile.SetCreatedAtDate(OrUnset(record.createdAt));
  profile.SetLastLoginDate(OrUnset(record.lastLoginDate));
  profile.SetLastLoginTimezoneOffset(record.lastLoginTimezoneOffset);
  profile.SetAvaiableNicknameChanges(record.availableNicknameChanges);
  // One linked account of the three is enough. Game Center counts here but has no place in
  // `AccountLinks`, which gets the other two.
  profile.SetAccountSynced(record.facebookSync || record.gamecenterSync || record.googleplaySync);
  Service<AccountLinks>() = {record.facebookSync, record.googleplaySync};
  profile.SetBannedUntil(record.bannedUntil);
  profile.SetBannedFromChatUntil(record.bannedFromChatUntil);
  profile.SetPraise(record.praise);
  profile.SetConcernFb(record.concernFb);
  profile.SetConcernFbRewardEndDate(record.concernFbRewardEndDate);
  profile.SetNextLeagueReset(OrUnset(record.nextLeagueReset));
  profile.SetNextTeamRankingsReset(OrUnset(record.nextLeagueReset));
  profile.SetBuildFactory(record.buildFactory);
  profile.SetExtendRecordData(record.extendRecord);
}

void ReadAds(const UserProfile& record, LocalProfile& profile) {
  for (const auto& [id, stored] : record.adsStates) {
    Ads::PlacementState* state = profile.GetAdsPlacementStateByUniqueId(id);
    // The record may name a placement that the profile has no state for; it is skipped and the
    // others are still read.
    if (!state) continue;
    state->_cycleStartDate = stored.cycleStartDate;
    state->_cycleCount = stored.cycleCount;
    // This stays as the server sent it, while `_cycleCount` also grows on the device.
    // `PayOfflineAds` compares it with the state noted when a video was watched offline.
    state->_recorded = stored;
  }
}

// Makes a new item from the coupon's definition, or returns null when the id has none. Without an
// end, the expiry is the unset date.
template <class T>
std::shared_ptr<typename T::Item> Coupon(const DefinitionList<T>& list, UniqueId id,
                                         std::optional<DateTime> end = {}) {
  const Def<T> data = Known(list, id, "coupon");
  if (!data) return nullptr;
  const auto coupon = data->CreateItem();
  coupon->SetExpireTime(OrUnset(end));
  return coupon;
}

// Keeps the order of the ids and leaves out those without a definition, so the queue can be
// shorter than the list. Waiting coupons get no expiry date; only the active one has an end in the
// record.
ExpirableCouponQueue Coupons(const auto& list, const std::vector<UniqueId>& ids) {
  ExpirableCouponQueue queue;
  for (const UniqueId id : ids) {
    if (auto coupon = Coupon(list, id)) queue.Enqueue(std::move(coupon));
  }
  return queue;
}

void ReadCoupons(const UserProfile& record, LocalProfile& profile) {
  const Catalogue& all = Catalogue::Current();
  profile.SetDiscountCoupon(
      Coupon(all.iapDiscountCoupons, record.activeCouponId, record.activeCouponExpiringDate));
  profile.PendingDiscountCoupons() = Coupons(all.iapDiscountCoupons, record.pendingCouponsIds);
  profile.SetHcRewardCoupon(Coupon(all.hcRewardCoupons, record.activeVipHcRewardId,
                                   record.activeVipHcRewardExpiringDate));
  profile.PendingHcRewardCoupons() = Coupons(all.hcRewardCoupons, record.pendingVipHcRewardsIds);
}

}  // namespace

std::shared_ptr<LocalProfile> CreateLocal(const UserProfile& record) {
  const auto profile =
      std::make_shared<LocalProfile>(record.id, record.publicId, record.clanIdContributingTo,
                                     record.lastClanMissionContributionDate);
  Deserialize(record, *profile);
  DeserializeLocal(record, *profile);
  return profile;
}

// Works for a new profile and for one that already exists, since it writes through setters and
// replaces the coupon queues. Purchase counts and discount offers are added to what is there.
void DeserializeLocal(const UserProfile& record, LocalProfile& profile) {
  ReadPurse(record, profile);
  ReadTutorial(record, profile);
  ReadPayments(record, profile);
  ReadVip(record, profile);
  ReadAccount(record, profile);
  ReadAds(record, profile);
  ReadCoupons(record, profile);
  RestoreBelongings(record, profile);
  // Ordered part and tech upgrades are looked up on the tanks in the inventory, so the belongings
  // must be restored first.
  RestoreOrders(record, profile);
  for (const DiscountOffer& offer : record.discountOffers)
    profile.Discounts().AddOffer(Create(offer));
  profile.StartInventoryMonitor();
  profile.Update();
}

// True when the record has a first pack recharge and the profile a first pay time, or when both
// are missing; one without the other gives false. A player who has never paid thus gets true. The
// pay time comes from the profile, so it must have been read before.
bool IsNewFrecharge(const UserProfile& record, const LocalProfile& profile) {
  return record.firstPackRecharge.has_value() == profile.FirstPayTime().IsSet();
}

}  // namespace HandlerResponses
