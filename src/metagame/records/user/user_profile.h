/*
 * Gathers what the server tells about a player into one record, from identity and troop to clan,
 * items, currencies and offers. The record has no logic of its own: the nested types come from the
 * neighbouring headers, and the `FIELDS` list at its end names the members for the field mapping.
 * The functions that read and write user records work on this type. Since the server may leave
 * members out, a default such as 0 or an empty list can mean "not sent" as well as a real value.
 */
#pragma once

#include "metagame/records/clans/clan_lists.h"
#include "metagame/records/clans/clan_store.h"
#include "metagame/records/clans/clan_war.h"
#include "metagame/records/common/badges.h"
#include "metagame/records/competition/bounty_war.h"
#include "metagame/records/record.h"
#include "metagame/records/store/discount_offer.h"
#include "metagame/records/store/remote_offer.h"
#include "metagame/records/user/commanders.h"
#include "metagame/records/user/extend_record.h"
#include "metagame/records/user/inventory_item.h"
#include "metagame/records/user/owned.h"
#include "metagame/records/user/user_state.h"

namespace HandlerResponses {

// One player: the whole state of the signed-in one, or the public card of another. The server sends
// only the members that the purpose needs.
struct UserProfile {
  using Tank = UserTank;
  using PartsLevels = UserPartsLevels;
  using TechUpgrade = UserTechUpgrade;
  using Decal = UserDecal;
  using Pattern = UserPattern;
  using Drone = UserDrone;
  using Trails = UserTrail;
  using ChestSlot = UserChestSlot;
  using Order = UserOrder;
  using InventoryItem = UserInventoryItem;
  using AdState = UserAdState;
  using RemoteOfferState = UserRemoteOfferState;
  using PlayingMode = UserPlayingMode;
  using FirstRecharge = UserFirstRecharge;
  using FirstPackRecharge = UserFirstPackRecharge;
  using AccRechargeData = UserAccRechargeData;
  using Tutorials = UserTutorials;
  using ExtendRecordData = UserExtendRecord;

  // Identity and the public card
  UniqueId id;
  std::string name;
  UniqueId countryFlagId, publicId, rankId, levelId, leagueId, previousLeague;
  bool isPrime = false;
  std::optional<ChampionshipMedal> championshipMedal;
  // Unset differs from 0 here, so test for a value before showing or comparing a rank.
  std::optional<int> globalRank;
  std::vector<UniqueId> medals;
  int availableNicknameChanges = 0;
  // `leagueScore` is text although it is called a score. Compared as strings, "9" comes after
  // "10", so ordering needs a conversion to a number first.
  std::string subLeague, previousSubLeague, leagueScore;
  std::optional<DateTime> nextLeagueReset;
  // Has three states: unset, false and true. Testing the optional itself only tells whether there
  // is a value, not whether that value is true.
  std::optional<bool> isIdentifiedGifter;
  ExtraTag extraTag;
  // An amount kept as text; it has to be parsed before any arithmetic.
  std::string estimatedExpenseDollars;
  std::optional<ChampionshipExtendBattleInfo> battleInfo;
  std::vector<Metagame::CommanderRoleResult> userCommanders;
  std::optional<DateTime> createdAt;
  // Unlike `createdAt`, this is not optional, so a record without it holds a default `DateTime`
  // and gives no other sign of that.
  DateTime serverTime;
  int lastLoginTimezoneOffset = 0;

  // The troop: the `equipped` lists have one entry for each slot
  UniqueId activeTankId;
  // For decals, patterns, drones and trails the entries are the `id` of an owned copy, not its
  // `decalId` or the like. Two copies of the same decal can therefore be told apart, and finding
  // the design takes a lookup in the owned list first.
  std::vector<UniqueId> equippedTanks, equippedDecals, equippedPatterns, equippedAmmos;
  std::vector<UniqueId> equippedDrones, equippedTrails;
  int equippedTankIndex = 0;
  UniqueId activePatternId, activeDecalId, activeDroneId, activeTrailId, powerUpCardSlot1;
  UniqueId powerUpCardSlot2, powerUpCardSlot3;
  // The two layers of optional mean different things. Without the outer value there is no deck at
  // all; an inner one without a value is an empty place. A deck of three with its middle place
  // empty still has size 3, so positions stay put.
  std::optional<std::vector<std::optional<UniqueId>>> battleDeck;

  // Battle statistics
  int totalBattles = 0, totalWins = 0, totalLoses = 0, totalKills = 0, totalDeaths = 0;
  int totalScore = 0, shotsFired = 0, shotsOnTarget = 0, distanceDriven = 0;

  // Account links and bans
  bool facebookSync = false, gamecenterSync = false, googleplaySync = false;
  // These are moments and not flags: whether a ban still holds depends on a comparison with the
  // current time. The two are independent of each other.
  std::optional<DateTime> bannedUntil, bannedFromChatUntil;

  // Clan
  std::optional<Clans::ClanWarResult> clanWar;
  std::optional<ClanWarDate> clanWarDate;
  // A list, despite the singular name, and it may be empty.
  std::vector<Clans::ClanUserCard> clanCard;
  std::optional<Clans::ClanStore> clanStore;
  UniqueId clanId;
  std::string clanName;
  int clanLevel = 0;
  UniqueId clanIdContributingTo;
  DateTime lastClanMissionContributionDate;
  std::optional<Clans::UserClansList> clans;

  // VIP and coupons
  int vipPoints = 0;
  // Each of these can be missing on its own, so a `vipEndingDate` does not imply a
  // `vipInitialDate`.
  std::optional<DateTime> vipEndingDate, vipInitialDate, lastLoginDate, lastVipLoginDate;
  std::optional<DateTime> lastVipChestClaimDate;
  UniqueId activeCouponId;
  std::optional<DateTime> activeCouponExpiringDate;
  // Holds the ids of pending coupons only; the active one has its own id and expiry date above.
  std::vector<UniqueId> pendingCouponsIds;
  UniqueId activeVipHcRewardId;
  std::optional<DateTime> activeVipHcRewardExpiringDate;
  std::vector<UniqueId> pendingVipHcRewardsIds;

  // Owned items; a free chest slot has no value
  std::vector<UserTank> tanks;
  std::vector<UserDecal> decals;
  std::vector<UserPattern> patterns;
  std::vector<UserDrone> drones;
  std::vector<UserTrail> trails;
  std::vector<UserInventoryItem> inventoryItems;
  // The expired lists use the same types as the owned ones but are separate. A search for an `id`
  // in `decals` does not cover `expiredDecals`, so code that must find either has to look in both.
  std::vector<UserDecal> expiredDecals;
  std::vector<UserPattern> expiredPatterns;
  std::vector<UserDrone> expiredDrones;
  std::vector<UserTrail> expiredTrails;
  // Each maps an id to a number. An id that is not in the map has no entry, which is different
  // from an entry of 0.
  IdMap<int> cardCollection, ammoCollection, tokenCollection;
  // The position in the list is the slot. With a chest, a gap and a chest the size is 3 though
  // only two chests are there, so count the entries with a value and do not erase the gaps.
  std::vector<std::optional<UserChestSlot>> chestSlots;
  int numberReceivedChests = 0;

  // Currencies and energy
  int softCurrency = 0, hardCurrency = 0, tankShredCurrency = 0, pointCurrency = 0, energy = 0;
  // The player's own points; each `UserTank` has a member of the same name for itself.
  int techTreePoints = 0;
  std::optional<DateTime> freeEnergyEndingDate, nextEnergy;

  // Tutorials
  bool finishedTutorial = false, finishedCustomsTutorial = false, finishedTanksTutorial = false;
  bool finishedBattleTutorial = false, finishedEditUserTutorial = false;
  // Spelled "finish" where its neighbours have "finished"; the `FIELDS` list uses the same
  // spelling, so both must change together.
  bool finishMilitaryMeritTutorial = false, finishedPatternTutorial = false;
  bool finishedTechUnLockTutorial = false, finishedBattleFieldTutorial = false;
  bool finishedBuyTankTutorial = false, finishedGameModelTutorial = false;
  bool finishedVipClubTutorial = false, finishedTournamentTutorial = false;
  bool finishedLegionTutorial = false, finishedLeagueTutorial = false;
  bool finishedTechTreeTutorial = false, finishedInventoryTutorial = false;
  bool finishedPowerUpsTutorial = false, finishedChestsTutorial = false;
  bool finishedBattlePackTutorial = false, finishedAmmoTutorial = false;
  bool finishedConsumeTutorial = false, finishedDailyCheckInTutorial = false;
  bool finishedNoviceTutorial = false;
  // Unset is distinct from level 0.
  std::optional<int> lastLevelClanTutorialFinished;
  bool viewedPurchaseReward = false;
  // Keyed by text, with a list of numbers for each key. It is separate from the flags above, and
  // nothing here keeps the two in step.
  TextMap<std::vector<int>> tutorials;

  // Purchases, offers and events
  std::optional<DateTime> firstOrderTime;
  bool paying = false;
  // The orders carry a `claimed` flag of their own, so being in this list is not the only sign of
  // their state.
  std::vector<UserOrder> pendingOrders;
  std::vector<DiscountOffer> discountOffers;
  IdMap<UserAdState> adsStates;
  bool praise = false, concernFb = false;
  DateTime concernFbRewardEndDate;
  TextMap<UserAccRechargeData> cumulativeRecharge;
  std::optional<UserFirstRecharge> firstRecharge;
  std::optional<UserFirstPackRecharge> firstPackRecharge;
  // The two recharge structs above have a `tirggerTime` of their own; these times are separate
  // members and may be unset while a struct is present.
  std::optional<DateTime> firstRechargeTime, firstPackRechargeTime;
  // `firstRecharge` and `firstPackRecharge` each have a `claimDays` too. This one belongs to the
  // profile itself, so take care which of the three is meant.
  std::vector<int> claimDays;
  bool isNewRecharge = false;
  // The two maps are easy to confuse: this one holds whole offers, while `remoteOffers` below
  // holds just a count for each id.
  IdMap<RemoteOffer> ordersRemoteOffers;
  IdMap<UserRemoteOfferState> remoteOffers;
  std::optional<BuildFactory> buildFactory;
  // Not optional, so it can be read without a check; when nothing was sent, its lists are empty
  // and its flags false.
  UserExtendRecord extendRecord;
  std::vector<UserPlayingMode> playModes;
  // Lists the members in the order of their declarations. A new member needs an entry here as
  // well, or the field mapping does not know of it.
  FIELDS(id, name, countryFlagId, publicId, rankId, levelId, leagueId, previousLeague, isPrime,
         championshipMedal, globalRank, medals, availableNicknameChanges, subLeague,
         previousSubLeague, leagueScore, nextLeagueReset, isIdentifiedGifter, extraTag,
         estimatedExpenseDollars, battleInfo, userCommanders, createdAt, serverTime,
         lastLoginTimezoneOffset, activeTankId, equippedTanks, equippedDecals, equippedPatterns,
         equippedAmmos, equippedDrones, equippedTrails, equippedTankIndex, activePatternId,
         activeDecalId, activeDroneId, activeTrailId, powerUpCardSlot1, powerUpCardSlot2,
         powerUpCardSlot3, battleDeck, totalBattles, totalWins, totalLoses, totalKills, totalDeaths,
         totalScore, shotsFired, shotsOnTarget, distanceDriven, facebookSync, gamecenterSync,
         googleplaySync, bannedUntil, bannedFromChatUntil, clanWar, clanWarDate, clanCard,
         clanStore, clanId, clanName, clanLevel, clanIdContributingTo,
         lastClanMissionContributionDate, clans, vipPoints, vipEndingDate, vipInitialDate,
         lastLoginDate, lastVipLoginDate, lastVipChestClaimDate, activeCouponId,
         activeCouponExpiringDate, pendingCouponsIds, activeVipHcRewardId,
         activeVipHcRewardExpiringDate, pendingVipHcRewardsIds, tanks, decals, patterns, drones,
         trails, inventoryItems, expiredDecals, expiredPatterns, expiredDrones, expiredTrails,
         cardCollection, ammoCollection, tokenCollection, chestSlots, numberReceivedChests,
         softCurrency, hardCurrency, tankShredCurrency, pointCurrency, energy, techTreePoints,
         freeEnergyEndingDate, nextEnergy, finishedTutorial, finishedCustomsTutorial,
         finishedTanksTutorial, finishedBattleTutorial, finishedEditUserTutorial,
         finishMilitaryMeritTutorial, finishedPatternTutorial, finishedTechUnLockTutorial,
         finishedBattleFieldTutorial, finishedBuyTankTutorial, finishedGameModelTutorial,
         finishedVipClubTutorial, finishedTournamentTutorial, finishedLegionTutorial,
         finishedLeagueTutorial, finishedTechTreeTutorial, finishedInventoryTutorial,
         finishedPowerUpsTutorial, finishedChestsTutorial, finishedBattlePackTutorial,
         finishedAmmoTutorial, finishedConsumeTutorial, finishedDailyCheckInTutorial,
         finishedNoviceTutorial, lastLevelClanTutorialFinished, viewedPurchaseReward, tutorials,
         firstOrderTime, paying, pendingOrders, discountOffers, adsStates, praise, concernFb,
         concernFbRewardEndDate, cumulativeRecharge, firstRecharge, firstPackRecharge,
         firstRechargeTime, firstPackRechargeTime, claimDays, isNewRecharge, ordersRemoteOffers,
         remoteOffers, buildFactory, extendRecord, playModes)
};

}  // namespace HandlerResponses

// Keeps the files that include this header from instantiating this large mapping themselves; the
// one instantiation is in user_profile.cpp.
extern template const Type& engine::TypeOf<HandlerResponses::UserProfile>();
