#pragma once

// What the bodies of `LocalProfile` share. Nothing outside this folder includes it.

#include "core/server_clock.h"
#include "data/chests/user_chest_slots.h"
#include "data/store/coupons.h"
#include "data/store/order_collection.h"
#include "data/tunables/user_local_profile_data.h"
#include "metagame/records/events/military_merit.h"
#include "metagame/records/user/extend_record.h"
#include "metagame/records/user/user_state.h"
#include "profile/ads_placement_state.h"
#include "profile/amounts.h"
#include "profile/claimable_comparer.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/expired_inventory.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "profile/profile_host.h"

namespace User {

struct LocalProfile::State {
  // The account.
  UniqueId id;
  bool accountSynced = false, praise = false, concernFb = false, fixedTankReward = false;
  DateTime createdAt, lastLogin, concernFbRewardEnd;
  int lastLoginTimezoneOffset = 0, nicknameChanges = 0;
  std::optional<DateTime> bannedUntil, bannedFromChatUntil;
  std::optional<HandlerResponses::UserExtendRecord> extendRecord;
  std::optional<HandlerResponses::BuildFactory> buildFactory;

  // Balances.
  int soft = 0, hard = 0, tankShreds = 0, points = 0, techPoints = 0, energy = 0;
  DateTime nextEnergy;  // Not updated while the energy is full.
  DateTime freeEnergyEnd;

  // VIP and paying.
  static constexpr int kVipPointsUnset = -1;
  int vipPoints = kVipPointsUnset;
  Def<VipLevelData> vipLevel;
  DateTime vipStart, vipEnd, lastVipLogin, lastVipChestClaim;
  bool vipAnnounced = false, hasVipFreeTrial = false, paying = false, isNewRecharge = false;
  DateTime firstOrder, firstPay, firstPackRechargeTime;
  std::vector<int> claimDays;
  std::optional<HandlerResponses::UserFirstRecharge> firstRecharge;
  std::optional<HandlerResponses::UserFirstPackRecharge> firstPackRecharge;
  TextMap<HandlerResponses::UserAccRechargeData> accRecharge;

  // The tutorial.
#define TUTORIAL_FLAG(Name, ...) bool done##Name = false;
#include "metagame/session/tutorial_flags.def"
  bool doneTutorial = false, doneChestsTutorial = false, doneDailyCheckInTutorial = false;
  bool tutorialFinished = false, viewedPurchaseReward = false;
  int lastLevelClanTutorial = 0;
  TextMap<std::vector<int>> tutorials;

  // Seasons.
  DateTime nextLeagueReset, nextTeamRankingsReset;
  bool newLeagueStarted = false, leagueChanged = false, newTeamRankingsStarted = false;
  std::shared_ptr<HandlerResponses::UserTournaments> tournaments;
  OrderedMap<int, HandlerResponses::MilitaryMerit> passes;

  // Other players.
  UniqueId clanContributingTo;
  DateTime lastClanContribution;
  float secondsSinceClanPoll = 0;
  std::shared_ptr<FriendlyBattleParty::Party> party;
  std::shared_ptr<TeamBattleParty::Party> team;

  // Belongings.
  User::Inventory inventory;
  User::ConsumableInventory consumables;
  User::ExpiredInventory expired;
  UserChestSlots chestSlots;
  int chestsReceived = 0;
  bool tutorialChestOpening = false;

  // The store and ads.
  std::shared_ptr<DiscountCouponItem> discountCoupon;
  std::shared_ptr<HcRewardCouponItem> hcRewardCoupon;
  ExpirableCouponQueue pendingDiscountCoupons, pendingHcRewardCoupons;
  UniqueId chosenCashCoupon;
  OrderCollection orders{&ClaimableComparer::Equals};
  DiscountCollection discounts;
  IdMap<int> purchaseCounts;
  std::vector<Ads::PlacementState> adsStates;
};

// Stores the value, and tells whether that has changed anything.
template <class T>
bool Changes(T& field, std::type_identity_t<T> value) {
  if (field == value) return false;
  field = std::move(value);
  return true;
}

// -1 when no item is accepted.
template <class Item>
int FirstSlot(const Profile::Slots<Item>& slots, auto accepts) {
  const auto found =
      std::ranges::find_if(slots, [&](const auto& item) { return item && accepts(*item); });
  return found == slots.end() ? -1 : static_cast<int>(found - slots.begin());
}

template <class Gear>
int SlotOfPiece(const Profile::Slots<Gear>& slots, UniqueId id) {
  return FirstSlot(slots, [id](const Gear& piece) { return piece.Id() == id; });
}

// Adds new items of a definition. The whole amount is added even above the limit, as from a pack.
// Does nothing for an unknown definition or an amount below 1.
template <class Data>
void Grant(Inventory& inventory, const Def<Data>& data, int amount) {
  if (data && amount > 0) inventory.Add(data->CreateItem(), amount, true);
}

// Adds to the token item that the player has already: a new item would become a separate entry.
void GrantTokens(Inventory& inventory, const Def<TokenData>& token, int amount, bool fromPack);

// Reports to analytics, unless the reason is empty.
void ReportHardAndSoft(int hard, int soft, std::string_view reason);

bool IsVipOnly(const AmmoData& ammo);

}  // namespace User
