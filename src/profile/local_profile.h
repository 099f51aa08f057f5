#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "data/changes.h"
#include "data/store/buyable.h"
#include "data/store/discount_offer.h"
#include "metagame/records/fwd.h"
#include "metagame/session/user.h"
#include "profile/profile.h"
#include "profile/profile_events.h"

class DiscountCouponItem;
class ExpirableCouponQueue;
class HcRewardCouponItem;
class OrderCollection;
class PackItem;
class StoreOrder;
class UserChestSlots;
enum class PackCategory;
struct AmmosUnlockLevel;
struct ChestPrize;
struct ILevelUnlockable;
struct IRankUnlockable;
struct PlayingMode;

namespace User {

enum class CantBuyReason;

// The tech points that can pay for one purchase. These are the global points and, for a node of a
// tech tree, the points of its tank, which are spent first.
class BuyableTechPoints final : public ITechPoints {
 public:
  BuyableTechPoints(LocalProfile& profile, const IBuyable& buyable);

  int TechPoints() const override;
  // Spends the difference to the present total. Raising the total is an error.
  void SetTechPoints(int points) override;

 private:
  Ref<LocalProfile> _profile;
  std::shared_ptr<TankItem> _tank;
};

// The signed-in player: the public profile plus the private state. It is rebuilt from the user
// record at every connect, so never keep a reference to it across a `co_await`. It mirrors what the
// server has booked, and sends nothing itself. All times are the server's. The bodies are in
// profile/local/.
class LocalProfile final : public Profile, public ProfileEvents, public MetagameUser {
 public:
  using IExpirable = ::IExpirable;
  using IProfileChange = ::IProfileChange;
  using IRewards = ::IRewards;
  using ICurrencyChange = ::ICurrencyChange;
  using IEnergyChange = ::IEnergyChange;
  using ITechPointsChange = ::ITechPointsChange;
  using IVipChange = ::IVipChange;
  using IVipPointsChange = ::IVipPointsChange;
  using IFreeEnergyChange = ::IFreeEnergyChange;
  using INicknameChange = ::INicknameChange;
  using IScoreChange = ::IScoreChange;
  using CurrencyChange = ::CurrencyChange;
  using EnergyChange = ::EnergyChange;
  using TechPointsChange = ::TechPointsChange;
  using VipChange = ::VipChange;
  using VipPointsChange = ::VipPointsChange;
  using FreeEnergyChange = ::FreeEnergyChange;
  using NicknameChange = ::NicknameChange;
  using ScoreChange = ::ScoreChange;
  using AmmosUnlockLevel = ::AmmosUnlockLevel;
  using BuyableTechPoints = User::BuyableTechPoints;
  using CantBuyReason = User::CantBuyReason;
  using OpenCondition = DiscountOffer::DiscountOpenCondition;
  using ChestRewards = HandlerResponses::ChestRewards;

  // Fill it through the setters, then call `StartInventoryMonitor` and `Update`.
  explicit LocalProfile(UniqueId id = {}, UniqueId publicId = {},
                        UniqueId clanIdContributingTo = {}, DateTime lastClanContribution = {});
  ~LocalProfile() override;

  // The current world's player; null until the application has made one current.
  static const std::shared_ptr<LocalProfile>& Current();
  static void SetCurrent(std::shared_ptr<LocalProfile> profile);

  // Only the format "P" leaves out the private id, so use no other text in a log or a report. An
  // unknown format raises a format error.
  std::string GetFieldsString(bool hideId) const;
  std::string ToString() const override;
  std::string ToString(std::string_view format) const;

  // The account (account.cpp). The id is the proof at login: never show or log it.
  UniqueId Id() const override;
  UniqueId PublicId() const override { return Profile::PublicId(); }
  bool AccountSynced() const;
  void SetAccountSynced(bool synced);
  DateTime CreatedAtDate() const;
  void SetCreatedAtDate(DateTime date);
  DateTime LastLoginDate() const;
  void SetLastLoginDate(DateTime date);
  int LastLoginTimezoneOffset() const;
  void SetLastLoginTimezoneOffset(int offset);
  // Setting a different name uses up one of the available name changes.
  void SetNickname(std::string_view nickname) override;
  int AvaiableNicknameChanges() const;
  void SetAvaiableNicknameChanges(int changes);
  void SetCountryFlag(Def<FlagData> flag) override;
  std::optional<DateTime> BannedUntil() const;
  void SetBannedUntil(std::optional<DateTime> date);
  std::optional<DateTime> BannedFromChatUntil() const;
  void SetBannedFromChatUntil(std::optional<DateTime> date);
  bool IsBanned() const;
  bool IsBannedFromChat() const;
  bool CanUseChat() const;
  bool Praise() const;
  void SetPraise(bool praised);
  bool ConcernFb() const;
  void SetConcernFb(bool followed);
  DateTime ConcernFbRewardEndDate() const;
  void SetConcernFbRewardEndDate(DateTime date);
  bool FixedTankReward() const;
  void SetFixedTankReward(bool granted);
  // Null until the record has been set.
  HandlerResponses::UserExtendRecord* ExtendRecordData() const;
  // On a new day this resets the count of free items for ads to 0.
  void SetExtendRecordData(HandlerResponses::UserExtendRecord record);
  std::optional<HandlerResponses::BuildFactory>& BuildFactory() const;
  void SetBuildFactory(std::optional<HandlerResponses::BuildFactory> factory);

  // Currencies (currencies.cpp). The soft and hard balances may be negative.
  int SoftCurrency() const override;
  void SetSoftCurrency(int amount);
  int HardCurrency() const override;
  void SetHardCurrency(int amount);
  int TankShredCurrency() const;
  void SetTankShredCurrency(int amount);
  int PointCurrency() const;
  void SetPointCurrency(int amount);
  int TechPoints() const override;
  void SetTechPoints(int points);
  int EquippedTankTechPoints() const override;
  int TotalTechPoints() const;
  BuyableTechPoints GetTechPoints(const IBuyable& buyable) { return {*this, buyable}; }
  int ConvertToGlobalTechPoints(int techPoints) const;
  bool HasDebt() const { return SoftCurrency() < 0 || HardCurrency() < 0; }

  // Tokens (tokens.cpp). A negative change spends tokens. The setters return false if the inventory
  // refuses the change.
  int TankTokenCurrency() const;
  int GetTokenDataAmount(UniqueId id) const;
  bool SetTokenDataAmount(UniqueId id, int change);
  // The common token `commId` makes up for a shortfall.
  bool SetTokenDataAmount(UniqueId id, UniqueId commId, int change, const StoreOrder& order);
  void UserCommanderMedalChange() const { CommanderMedalChange.Raise(); }
  void UserCommanderFragmentChange() const { CommanderFragmentChange.Raise(); }

  // Energy (energy.cpp).
  int Energy() const override;
  // Clamps the energy between 0 and the maximum.
  void SetEnergy(int energy);
  int MaxEnergy() const;
  bool IsEnergyFull() const { return Energy() == MaxEnergy(); }
  bool HasEnoughEnergy(int amount) const { return HasFreeEnergy() || Energy() >= amount; }
  DateTime NextEnergyTime() const;
  void SetNextEnergyTime(DateTime time);
  TimeSpan TimeToNextEnergy() const;
  DateTime GetRechargeEnergyTime(int amount) const;
  TimeSpan GetTimeToRechargeEnergy(int amount) const;
  DateTime FullRechargeEnergyTime() const { return GetRechargeEnergyTime(MaxEnergy()); }
  TimeSpan TimeToFullRechargeEnergy() const { return GetTimeToRechargeEnergy(MaxEnergy()); }
  DateTime FreeEnergyEndingDate() const;
  void SetFreeEnergyEndingDate(DateTime date);
  TimeSpan FreeEnergyTimeLeft() const;
  bool HasFreeEnergy() const;
  void CheckEnergyRecharge();

  // VIP (vip.cpp).
  bool HasVip() const;
  bool HasBeenVip() const { return VipEndingDate().IsSet(); }
  bool IsPayerVIP() const;
  DateTime VipEndingDate() const;
  void SetVipEndingDate(DateTime date);
  DateTime VipInitialDate() const;
  void SetVipInitialDate(DateTime date);
  // The points are -1 until they are set. Setting them does not update the VIP level.
  int VipPoints() const;
  void SetVipPoints(int points);
  // These hide the base class's level number. Raising the level grants the pack of each level
  // passed, except the first time that the level is set.
  Def<VipLevelData> VipLevel() const;
  void SetVipLevel(Def<VipLevelData> level);
  bool HasVipFreeTrial() const;
  void SetHasVipFreeTrial(bool offered);
  DateTime LastVipLoginDate() const;
  void SetLastVipLoginDate(DateTime date);
  DateTime LastVipChestClaimDate() const;
  void SetLastVipChestClaimDate(DateTime date);
  // Shortens running deliveries and the unlocking of a chest, and extends the time of timed items.
  void UpdateVipBenefits();

  // Paying (paying.cpp). Each `First...Time` can be set only once.
  bool Paying() const;
  void SetPaying(bool paying);
  bool IsPayingPlayer() const { return FirstOrderTime().IsSet(); }
  void BecamePayingUser();
  void ShowBecamePayingUserPop() const { EnergyBonusChanged.Raise(); }
  DateTime FirstOrderTime() const;
  void SetFirstOrderTime(DateTime time);
  DateTime FirstPayTime() const;
  void SetFirstPayTime(DateTime time);
  DateTime FirstPackRechargeTime() const;
  void SetFirstPackRechargeTime(DateTime time);
  bool IsNewRecharge() const;
  void SetIsNewRecharge(bool isNew);
  // Callers change these through the returned reference.
  std::vector<int>& ClaimDays() const;
  std::optional<HandlerResponses::UserFirstRecharge>& firstRecharge() const;
  std::optional<HandlerResponses::UserFirstPackRecharge>& firstPackRecharge() const;
  TextMap<HandlerResponses::UserAccRechargeData>& AccRecharge() const;

  // The tutorial (tutorial.cpp). A `Finished` setter stores the server's value and raises no event.
#define TUTORIAL_FLAG(Name, ...)   \
  bool Name##Done() const;         \
  void Set##Name##Done(bool done); \
  void Set##Name##Finished(bool done);
#include "metagame/session/tutorial_flags.def"
  bool TutorialDone() const;
  // Grants the tutorial's rewards, unless it is finished already.
  void SetTutorialDone(bool done);
  bool TutorialFinished() const;
  void SetTutorialFinished(bool finished);
  bool ChestsTutorialDone() const;
  void SetChestsTutorialDone(bool done);
  void SetChestsTutorialFinished(bool done);
  bool DailyCheckInTutorialDone() const;
  void SetDailyCheckInTutorialDone(bool done);
  void SetDailyCheckInTutorialFinished(bool done) { SetDailyCheckInTutorialDone(done); }
  int LastLevelClanTutorialDone() const;
  void SetLastLevelClanTutorialDone(int level);
  void SetLastLevelClanTutorialFinished(int level);
  bool ViewPurchaseRewardDone() const;
  void SetViewPurchaseRewardDone(bool done);
  void SetViewPurchaseRewardFinished(bool done);
  // The recorded steps, by category.
  TextMap<std::vector<int>>& Tutorials() const;
  // These flags are not stored; they reset when the profile is replaced.
  bool HasSeenUpgradeTutorialPart1 = false, HasSeenTechTutorialPart1 = false;
  bool HasSeenCustomsTutorialPart1 = false, HasSeenCustomsTutorialPart2 = false;

  // Progress (progress.cpp). Setting the stats also updates the rank and the level.
  void SetStats(const BattleStats& stats) override;
  void SetRank(Def<RankData> rank) override;
  void SetPlayerLevel(Def<PlayerLevelData> level) override;
  // Returns false if the medal is unknown or the player already has it.
  bool AddMedal(UniqueId medalId);
  // The mode that was played last, or null if it cannot be played now.
  std::shared_ptr<PlayingMode> LastPlay() const;
  void SetLastPlay(const PlayingMode* mode);
  void RefreshReminders() const { UpdateRemindersAction.Raise(); }

  // Seasons (seasons.cpp). Setting a reset date checks whether a new season has begun, so set the
  // leagues first.
  static constexpr std::string_view LastLevelKey = "LastLevelID", LastLeagueKey = "LastLeagueID";
  static constexpr std::string_view SavedSubLeagueKey = "savedSubLeague";
  static constexpr std::string_view SavedLeagueKey = "savedLeagueId";
  static constexpr std::string_view SavedSubTeamRankingKey = "savedSubTeamRanking";
  void SetLeague(Def<LeagueData> league) override;
  DateTime NextLeagueReset() const;
  void SetNextLeagueReset(DateTime date);
  DateTime NextTeamRankingsReset() const;
  void SetNextTeamRankingsReset(DateTime date);
  bool NewLeagueStarted() const;
  void SetNewLeagueStarted(bool started);
  bool LeagueChanged() const;
  void SetLeagueChanged(bool changed);
  bool NewTeamRankingsStarted() const;
  void SetNewTeamRankingsStarted(bool started);
  const std::shared_ptr<HandlerResponses::UserTournaments>& Tournaments() const;
  void SetTournaments(std::shared_ptr<HandlerResponses::UserTournaments> tournaments);
  void UpdateTournament(HandlerResponses::UserTournament tournament);
  // The battle passes, by category.
  OrderedMap<int, HandlerResponses::MilitaryMerit>& AllMilitaryMeritData() const;
  HandlerResponses::MilitaryMerit* GetMilitaryMeritData(int category) const;
  bool PassportOpen() const;
  void ApplyPassScoreChangeAtMission(int passScore);

  // Locks (locks.cpp). A null lock counts as unlocked.
  bool IsRankUnlocked(const IRankUnlockable* lock) const;
  bool IsSameRank(const IRankUnlockable* lock) const;
  bool IsPlayerLevelUnlocked(const ILevelUnlockable* lock) const;
  bool IsPartyLevelUnlocked(const ILevelUnlockable* lock) const;
  bool IsPlayerLevelUnlockedForTeamWar() const;
  bool IsTeamTipLevelUnlocked() const { return Level() > 6; }
  // Owning a medal's parent counts as owning the medal.
  bool HasMedalRequirements(std::span<const Def<MedalData>> medals) const;
  bool IsPackUnlockedTournamentMedal(PackItem& pack) const;
  bool UnlockedChampionship() const;
  bool UnlockedPowerUps() const;
  bool UnlockedCustoms() const;
  bool UnlockedDrone() const;
  int DroneUnlockdLevel() const;
  bool UnlockedTrail() const;
  int TrailUnlockdLevel() const;
  // Always false for the standard ammunition. `level` receives the player level that is needed.
  bool AmmoUnlocked(const Def<AmmoData>& ammo, int* level = nullptr) const;
  bool UnlockedAmmo() const;
  bool UnlockedAmmoFilterVIP() const;
  int FreeItemCountPerDayDate() const;

  // Clan, party and team (groups.cpp).
  UniqueId ClanId() const override { return Profile::ClanId(); }
  UniqueId ClanIdContributingTo() const;
  void SetClanIdContributingTo(UniqueId clan);
  DateTime LastClanMissionContributionDate() const;
  void SetLastClanMissionContributionDate(DateTime date);
  bool ContributingToClan() const;
  void ClanFinishedUpdate(bool changedClan);
  // Call it every frame in which an accepted application should be noticed.
  void CheckIfApplicationAccepted();
  const std::shared_ptr<FriendlyBattleParty::Party>& CurrentParty() const;
  void SetCurrentParty(std::shared_ptr<FriendlyBattleParty::Party> party);
  bool HasParty() const { return CurrentParty() != nullptr; }
  FriendlyBattleParty::PartyMember* CurrentPartyMembership() const;
  bool IsMemberOfParty() const { return CurrentPartyMembership() != nullptr; }
  const std::shared_ptr<TeamBattleParty::Party>& CurrentTeam() const;
  void SetCurrentTeam(std::shared_ptr<TeamBattleParty::Party> team);
  bool HasTeam() const { return CurrentTeam() != nullptr; }
  // Despite the name, the player's own entry.
  TeamBattleParty::PartyMember* CurrentTeamMembers() const;
  bool IsTeamLeader() const;
  void TeamBattleTrySwitchToAvailableTank();

  // What is owned (belongings.cpp).
  User::Inventory& Inventory() const;
  User::ConsumableInventory& ConsumableInventory() const;
  User::ExpiredInventory& Expiredinventory() const;
  // After this call, new gear gets its expiry date and is equipped, and the events of the owned
  // tanks are forwarded to the profile's.
  void StartInventoryMonitor();
  int MaxTankTier() const;
  bool HasTankOfTier(int tier) const;
  bool HasTank(const Def<TankData>& tank) const;
  // These look the item up by the id of its definition.
  bool HasInventoryDecalId(UniqueId id) const;
  bool HasInventoryPatternId(UniqueId id) const;
  bool HasInventoryDroneId(UniqueId id) const;
  bool HasInventoryTrailId(UniqueId id) const;
  TimeSpan GetExpirableDurationNoVip(const IExpirable& item) const;
  // The duration with the VIP bonus, even if the player has no VIP.
  TimeSpan GetExpirableDurationWithVip(const IExpirable& item) const;
  TimeSpan GetExpirableDuration(const IExpirable& item) const;
  DateTime GetExpirableExpireTimeNoVip(const IExpirable& item) const;
  DateTime GetExpirableExpireTime(const IExpirable& item) const;

  // What is worn (equipment.cpp).
  UniqueId EquippedTankId() const override;
  void SetEquippedTank(std::shared_ptr<TankItem> tank) override;
  void SetCustomEquippedTank(std::shared_ptr<TankItem> tank) override;
  void SetEquippedDecal(std::shared_ptr<TankDecalItem> decal) override;
  void SetEquippedPattern(std::shared_ptr<TankPatternItem> pattern) override;
  void SetEquippedDrone(std::shared_ptr<DroneItem> drone) override;
  void SetEquippedTrail(std::shared_ptr<TankTrailItem> trail) override;
  void SetBattleDeck(Deck deck) override;
  void SetPowerUpCardSlot(Def<PowerUpCardData> card, int slot, bool notifiyServer);
  // Each returns the slot from which the item was removed, or -1.
  int UnequipCustomsById(UniqueId id);
  int UnequipDronesById(UniqueId id);
  int UnequipTrailsById(UniqueId id);
  bool HaveAvailableDrone() const;
  bool HaveAvailableTrail() const;
  // Equips the ammunition in the slot. Returns false if it is already there or needs VIP.
  bool EquippedAmmo(int slot, std::shared_ptr<AmmoItem> ammo);
  std::vector<std::shared_ptr<AmmoItem>> GetCanEquippedAmmos() const;
  // Call these after tanks have changed slots. Each tank then wears its slot's customs and drone,
  // and the equipped index points at the equipped tank again.
  void UpdateTanksEquippedItems();
  void UpdateEquippedTanks();
  void TryChangeEquippedTankByTier(int tier);

  // Changes that come with time (frame_checks.cpp). `Update` is called once a frame.
  void Update();
  void ItemExpiredHandle(const IExpirable& item);
  // Replaces one VIP ammunition of a player without VIP; true when none was replaced.
  bool CheckVipAmmosInternal();

  // Coupons (coupons.cpp).
  const std::shared_ptr<DiscountCouponItem>& DiscountCoupon() const;
  void SetDiscountCoupon(std::shared_ptr<DiscountCouponItem> coupon);
  const std::shared_ptr<HcRewardCouponItem>& HcRewardCoupon() const;
  void SetHcRewardCoupon(std::shared_ptr<HcRewardCouponItem> coupon);
  ExpirableCouponQueue& PendingDiscountCoupons() const;
  ExpirableCouponQueue& PendingHcRewardCoupons() const;
  // The cash coupon for the next purchase: the chosen one, else the first to expire.
  UniqueId DiscountCashCouponId() const;
  void SetDiscountCashCouponId(UniqueId id);

  // The store's buyer (buyer.cpp, claim.cpp).
  OrderCollection& Orders() const;
  DiscountCollection& Discounts() const;
  IdMap<int>& PurchaseCounts() const;
  BuyableInfo GetBuyableInfo(const IBuyable& buyable) const;
  // A delivery with at most this much time left can be finished for free.
  TimeSpan MinTimeToClaim() const;
  // Returns no value if the item can be bought.
  std::optional<CantBuyReason> WhyCantBuy(IBuyable& buyable) const;
  bool CanBuy(IBuyable& buyable) const { return !WhyCantBuy(buyable); }
  ClaimableList FilterClaimables(IBuyable& buyable) const;
  void Claim(IBuyable& buyable);
  // The tiers that the active offer covers.
  std::vector<int> TankHasDiscountTier() const;
  bool HasDiscountOffer(std::string_view type, DateTime startDate, DateTime endDate) const;
  bool HasDiscountOffer(PackCategory, DateTime startDate, DateTime endDate) const;
  // Returns an `OpenCondition` as the number that is sent to the server.
  int GetDiscountOpenCondition(std::string_view type, UniqueId itemId) const override;
  OpenCondition GetDiscountOpenCondition(PackCategory) const { return OpenCondition::All; }
  OpenCondition ConvertDiscountCondition(OpenCondition condition, DateTime startDate,
                                         DateTime endDate) const;
  bool HasTankShredPackId(UniqueId id) const;
  void AddTankShredPackId(UniqueId id);

  // Single grants (changes.cpp). A reason that is not empty goes to analytics.
  void ApplyChanges(const ProfileChanges& changes, std::string_view reason = {});
  // Ignores a change of score.
  void ApplyChange(const IProfileChange& change, std::string_view reason = {},
                   bool getTankShredCurrency = true);
  void ApplyEnergyChange(const IEnergyChange& change);
  void ApplyCurrencyChange(const ICurrencyChange& change, bool getTankShredCurrency = true);
  void ApplyTechPointsChange(const ITechPointsChange& change);
  void ApplyVipChange(const IVipChange& change);
  void ApplyVipPointsChange(const IVipPointsChange& change);
  void ApplyFreeEnergyChange(const IFreeEnergyChange& change);
  void ApplyNicknameChange(const INicknameChange& change);
  void ApplyScoreChange(const IScoreChange& change);
  // Grants what claiming the order leaves out: score, tank shreds and tokens.
  void AppChangeConjoinedPackTool(const HandlerResponses::Metagame::Pack& pack);
  void GetVipRenewReward();

  // Bundles (reward_bundles.cpp). Timed things and chests arrive with the server's inventory.
  void Reward(const ChestRewards& rewards, std::string_view reason = {});
  void TournamentReward(const HandlerResponses::TournamentChestRewards& rewards);
  void ApplyEmailAnnex(const HandlerResponses::Email::LocalAnnex& annex,
                       std::span<const ChestRewards> rewards, bool closeScreen, bool openChest,
                       std::string_view reason);
  void ApplyEmailAnnex(const HandlerResponses::Email::Annex& annex,
                       std::span<const ChestRewards> rewards, std::string_view reason);
  // Shows the bonus for renewing the subscription.
  void ShowReward();
  void FackBookRewardHandler();
  void PraiseReviewHandler();

  // Chests (chests.cpp).
  UserChestSlots& ChestSlots() const;
  int ChestsReceived() const;
  void SetChestsReceived(int count);
  // The player's `count`-th battle chest, or an empty `Def` if the tunables list no chests.
  Def<ChestData> GetChest(int count) const;
  Def<ChestData> GetChestData(int count) const { return GetChest(count); }
  ChestPrize RewardBattleChest();
  ChestPrize RewardTutorialChest();
  bool TutorialChestOpening() const;
  void SetTutorialChestOpening(bool opening);
  void TutorialChestOpenHandler(int timeElapsed);
  void ChestOpenedHandler(int slot, const ChestRewards& rewards) const {
    ChestOpened.Raise(slot, rewards);
  }
  void ChestOpenedHandler(const Def<ChestData>& chest, const ChestRewards& rewards) const {
    StoreChestOpened.Raise(chest, rewards);
  }
  void ChestErrorHandler() const { ChestError.Raise(); }
  // The slot that last got a new chest, or -1; `SetChestsNewIndex` looks for one.
  int ChestsNewIndex() const;
  void SetChestsNewIndex();

  // Ads (ads_user.cpp). A state is null for an unknown placement.
  bool CanShowAds() const;
  std::vector<Def<Ads::PlacementData>> AdsPlacements() const;
  Ads::PlacementState* GetAdsPlacementState(const Def<Ads::PlacementData>& placement) const;
  Ads::PlacementState* GetAdsPlacementStateByUniqueId(UniqueId id) const;
  void ApplyAdsRewards(const Def<Ads::PlacementData>& placement);

 private:
  struct State;

  void AddCurrencies(int soft, int hard, int tankShreds = 0, int points = 0);
  void AddEquippedTankTechPoints(int points);
  void ApplyAnnexAmounts(const HandlerResponses::Email::AnnexAmounts& annex);
  void GrantTank(const Def<TankData>& tank);
  bool HasMedal(UniqueId medalId) const;

  void OnInventoryItemAdded(const std::shared_ptr<InventoryItem>& item);
  void OnInventoryItemRemoved(const std::shared_ptr<InventoryItem>& item);
  void OnItemEquipped(const std::shared_ptr<InventoryItem>& item);
  void MonitorTankChanges(const std::shared_ptr<TankItem>& tank);
  void UnmonitorTankChanges(TankItem& tank);

  void CheckExpiringItems();
  void CheckRewardCoupons();
  void CheckEquippedAmmos();

  void ClaimOne(const std::shared_ptr<IClaimable>& claimable, const IBuyable& from);
  void QueueCoupon(std::shared_ptr<DiscountCouponItem> coupon);
  void QueueCoupon(std::shared_ptr<HcRewardCouponItem> coupon);

  std::unique_ptr<State> _state;
};

}  // namespace User
