/*
 * Collects the tunable rules of a profile behind getters and setters, and forwards lookups to the
 * current catalogue. Some values sit in wrappers, whose setters hand the new value to `Override`;
 * the other setters assign the field, so its former content is gone. The static functions keep
 * nothing here and ask `DefinitionHost` or `Catalogue` at each call. Setters do not compare fields
 * with each other, so rules that tie values together are tested in `Check`, which has to run after
 * the values are set.
 */
#pragma once

#include "core/types/ranges.h"
#include "data/catalogue.h"
#include "data/changes.h"
#include "data/overridable.h"
#include "data/tunables/tunable_records.h"

// The game-wide rules of a player's profile, and the one place where the profile looks definitions
// up.
class UserLocalProfileData final : public DefinitionAsset, public IOverridable {
 public:
  using ChestCycle = ::ChestCycle;
  using ChestRigged = ::ChestRigged;
  using ChestTankTier = ::ChestTankTier;
  using CheckInRewardsData = ::CheckInRewardsData;
  using Commander = CommanderSettings;
  using PowerUpCard = TutorialCard;
  using RevengeElement = ::RevengeElement;

  // Energy, purchases and prices
  int MaxEnergyNormalPlayer() const { return _maxEnergyNormalPlayer; }
  // Stores the value without looking at the paying player's cap, which `Check` wants to be at
  // least as high. When this one goes up, the other may have to follow.
  void SetMaxEnergyNormalPlayer(int value) { _maxEnergyNormalPlayer.Override(value); }
  int MaxEnergyPayingPlayer() const { return _maxEnergyPayingPlayer; }
  void SetMaxEnergyPayingPlayer(int value) { _maxEnergyPayingPlayer.Override(value); }
  TimeSpan TimePerNextEnergy() const { return _timePerNextEnergy; }
  // `Check` wants more than zero seconds in total; a span of exactly zero does not pass.
  void SetTimePerNextEnergy(TimeSpan value) { _timePerNextEnergy.Override(value); }
  const Def<PackItemData>& FullEnergyPack() const { return _fullEnergyPack; }
  int FirstIapBonusHC() const { return _firstIapBonusHC; }
  void SetFirstIapBonusHC(int value) { _firstIapBonusHC.Override(value); }
  int FirstIapBonusSC() const { return _firstIapBonusSC; }
  void SetFirstIapBonusSC(int value) { _firstIapBonusSC.Override(value); }
  const Def<TankPatternData>& FirstIapBonusPattern() const { return _firstIapBonusPattern; }
  // This field has no wrapper around it, so the old pattern is replaced for good, and a null `Def`
  // leaves no bonus pattern.
  void SetFirstIapBonusPattern(Def<TankPatternData> value) {
    _firstIapBonusPattern = std::move(value);
  }
  int InstantRespawnCost() const { return _instantRespawnCost; }
  void SetInstantRespawnCost(int value) { _instantRespawnCost.Override(value); }
  float GlobalTechPointsRewardMultiplier() const { return _globalTechPointsRewardMultiplier; }
  void SetGlobalTechPointsRewardMultiplier(float value) {
    _globalTechPointsRewardMultiplier.Override(value);
  }
  float TechPointConversionCostInGems() const { return _techPointConversionCostInGems; }
  void SetTechPointConversionCostInGems(float value) {
    _techPointConversionCostInGems.Override(value);
  }
  int FreeItemCountPerDay() const { return _freeItemCountPerDay; }
  void SetFreeItemCountPerDay(int value) { _freeItemCountPerDay.Override(value); }
  int AdsFreeItemCountPerDay() const { return _adsFreeItemCountPerDay; }
  void SetAdsFreeItemCountPerDay(int value) { _adsFreeItemCountPerDay.Override(value); }
  int QuellarnRewardHard() const { return _quellarnRewardHard; }
  void SetQuellarnRewardHard(int value) { _quellarnRewardHard.Override(value); }
  const std::vector<Def<AdsPlacementData>>& AdsPlacements() const { return _adsPlacements; }

  // VIP. With this much time left or less, a VIP finishes an order for free.
  TimeSpan VipFreeAccelerateTime() const { return _vipFreeAccelerateTime; }
  void SetVipFreeAccelerateTime(TimeSpan value) { _vipFreeAccelerateTime.Override(value); }
  int PayerVipMinDays() const { return _payerVipMinDays; }
  void SetPayerVipMinDays(int value) { _payerVipMinDays.Override(value); }
  int LoginBonusNoVip() const { return _loginBonusNoVip; }
  void SetLoginBonusNoVip(int value) { _loginBonusNoVip.Override(value); }
  int LoginBonusVip() const { return _loginBonusVip; }
  void SetLoginBonusVip(int value) { _loginBonusVip.Override(value); }
  // The factors of the player's VIP level; 1 if there is no player.
  static float UpgradeSpeedMultiplier();
  static float CustomBonusTime();
  static float ChestSpeedMultiplier();
  static float PassportRewardsMultiplier();
  static float BattleRewardMultiplier();  // Also 1 in a PvE battle.
  // Not a factor like the others here: without a VIP level it is 0, so taking it off an energy
  // price changes nothing. Unlike `BattleRewardMultiplier`, it does not ask whether the battle is
  // PvE.
  static int EnergyDiscountPerBattle();

  // Offers
  int BattlesForFirstOffer() const { return _battlesForFirstOffer; }
  void SetBattlesForFirstOffer(int value) { _battlesForFirstOffer.Override(value); }
  Utils::Range BattlesForSecondAndThirdOffers() const { return _battlesForSecondAndThirdOffers; }
  void SetBattlesForSecondAndThirdOffers(Utils::Range value) {
    _battlesForSecondAndThirdOffers.Override(value);
  }
  Utils::Range BattlesForOtherOffers() const { return _battlesForOtherOffers; }
  void SetBattlesForOtherOffers(Utils::Range value) { _battlesForOtherOffers.Override(value); }
  int SmallRankOffersLevel() const { return _smallRankOffersLevel; }
  void SetSmallRankOffersLevel(int value) { _smallRankOffersLevel.Override(value); }
  const std::vector<HandlerResponses::Metagame::OfferData>& OfferDatas() const {
    return _offerDatas;
  }
  // `std::nullopt` and an empty vector are different arguments: the first brings no list, the
  // second a list without offers. `Override` receives the optional and can tell them apart, so a
  // caller must not turn one into the other. The same holds for the other setters that take an
  // optional list.
  void SetOfferDatas(std::optional<std::vector<HandlerResponses::Metagame::OfferData>> value) {
    _offerDatas.Override(std::move(value));
  }
  int GetNewPalyerChestLetTotalBattles() const { return _getNewPalyerChestLetTotalBattles; }
  // Assigned directly, while the offer settings above go through `Override`; the former count
  // cannot be got back from this object.
  void SetGetNewPalyerChestLetTotalBattles(int value) { _getNewPalyerChestLetTotalBattles = value; }

  // Chests. The slots include the VIP's.
  int ChestSlots() const { return _chestSlots; }
  // `Check` wants at least 2: 2 passes, 1 does not.
  void SetChestSlots(int value) { _chestSlots.Override(value); }
  const std::vector<Def<ChestData>>& ChestsOrder() const { return _chestsOrder; }
  // Replaces the whole list. A reference from `ChestsOrder()` then shows the new content, but
  // iterators and references to single elements from before the call must not be used any more.
  void SetChestsOrder(std::vector<Def<ChestData>> value) { _chestsOrder = std::move(value); }
  const std::vector<ChestCycle>& ChestCycles() const { return _chestCycles; }
  // Each `Cycle` has to be 1 or more, which `Check` tests entry by entry. The default of 0 in a
  // fresh `ChestCycle` does not pass, so fill it in first.
  void SetChestCycles(std::vector<ChestCycle> value) { _chestCycles = std::move(value); }
  const std::vector<ChestRigged>& ChestsRigged() const { return _chestsRigged; }
  void SetChestsRigged(std::vector<ChestRigged> value) { _chestsRigged = std::move(value); }
  bool TankTierDeliverTimeEnable() const { return tankTierDeliverTimeEnable; }
  void SetTankTierDeliverTimeEnable(bool value) { tankTierDeliverTimeEnable = value; }
  // Returns the table even while `TankTierDeliverTimeEnable()` is false. The switch and the times
  // are stored apart and not combined here, so a reader has to ask for both.
  const std::vector<ChestTankTier>& ChestTankTierUnlockTime() const { return _chestTankTier; }
  void SetChestTankTierUnlockTime(std::vector<ChestTankTier> value) {
    _chestTankTier = std::move(value);
  }

  // The tutorial
  const std::vector<PowerUpCard>& TutorialCards() const { return _tutorialCards; }
  void SetTutorialCards(std::vector<PowerUpCard> value) { _tutorialCards = std::move(value); }
  int TutorialChestSoftAmount() const { return _tutorialChestSoftAmount; }
  void SetTutorialChestSoftAmount(int value) { _tutorialChestSoftAmount.Override(value); }
  int TutorialChestHardAmount() const { return _tutorialChestHardAmount; }
  void SetTutorialChestHardAmount(int value) { _tutorialChestHardAmount.Override(value); }
  int TutorialChestTechTreePoints() const { return _tutorialChestTechTreePoints; }
  void SetTutorialChestTechTreePoints(int value) { _tutorialChestTechTreePoints.Override(value); }
  const CurrencyChange& TutorialCurrencyRewards() const { return _tutorialCurrencyRewards; }
  void SetTutorialCurrencyRewards(CurrencyChange value) {
    _tutorialCurrencyRewards.Override(std::move(value));
  }
  // Builds a new `CurrencyChange` at each call, copied from the stored reward. The caller can
  // therefore keep or alter the result without touching the setting. The list holds one change
  // even if the reward itself is empty.
  ProfileChanges TutorialRewards() const {
    return {std::make_shared<CurrencyChange>(TutorialCurrencyRewards())};
  }
  const std::vector<Def<PowerUpCardData>>& GiftPacksCards() const { return _giftPacksCards; }
  void SetGiftPacksCards(std::vector<Def<PowerUpCardData>> value) {
    _giftPacksCards = std::move(value);
  }

  // The levels from which features are open
  const Def<PlayerLevelData>& PowerUpUnlockLevel() const { return _powerUpUnlockLevel; }
  // Hands the level on even if it is null; how an empty level is treated is left to
  // `OverridableUnlessEmpty`. The four setters below work the same way.
  void SetPowerUpUnlockLevel(Def<PlayerLevelData> value) {
    _powerUpUnlockLevel.Override(std::move(value));
  }
  const Def<PlayerLevelData>& CustomUnlockLevel() const { return _customUnlockLevel; }
  void SetCustomUnlockLevel(Def<PlayerLevelData> value) {
    _customUnlockLevel.Override(std::move(value));
  }
  const Def<PlayerLevelData>& ChampionshipUnlockLevel() const { return _championshipUnlockLevel; }
  void SetChampionshipUnlockLevel(Def<PlayerLevelData> value) {
    _championshipUnlockLevel.Override(std::move(value));
  }
  const Def<PlayerLevelData>& DroneUnlockLevel() const { return _droneUnlockLevel; }
  void SetDroneUnlockLevel(Def<PlayerLevelData> value) {
    _droneUnlockLevel.Override(std::move(value));
  }
  const Def<PlayerLevelData>& TrailUnlockLevel() const { return _trailUnlockLevel; }
  void SetTrailUnlockLevel(Def<PlayerLevelData> value) {
    _trailUnlockLevel.Override(std::move(value));
  }
  // The leading `::` is needed: inside this class the plain name means the getter, which hides the
  // record of the same name.
  const std::vector<::AmmosUnlockLevel>& AmmosUnlockLevel() const { return _ammosUnlockLevel; }
  void SetAmmosUnlockLevel(std::optional<std::vector<::AmmosUnlockLevel>> value) {
    _ammosUnlockLevel.Override(std::move(value));
  }

  // Social rewards and checking in
  const std::optional<HandlerResponses::Metagame::PraiseReview>& PraiseReview() const {
    return _praiseReview;
  }
  void SetPraiseReview(std::optional<HandlerResponses::Metagame::PraiseReview> value) {
    _praiseReview = std::move(value);
  }
  const std::optional<HandlerResponses::Metagame::FackbookReward>& ConcernFbReward() const {
    return _concernFbReward;
  }
  void SetConcernFbReward(std::optional<HandlerResponses::Metagame::FackbookReward> value) {
    _concernFbReward = std::move(value);
  }
  const std::optional<DailyCheckinRewardData>& DailyCheckinReward() const {
    return _dailyCheckinReward;
  }
  void SetDailyCheckinReward(std::optional<DailyCheckinRewardData> value) {
    // The stored type is itself an optional, so `Override` gets an optional of an optional.
    // Passing `value` directly would wrap an empty one into a filled outer optional that holds an
    // empty reward. The test turns it into an empty outer optional instead, so "no value given"
    // stays distinct from "set to no reward".
    _dailyCheckinReward.Override(value ? std::make_optional(value) : std::nullopt);
  }
  const std::optional<CheckInRewardsData>& CheckInRewards() const { return _checkInRewardsData; }
  void SetCheckInRewards(std::optional<CheckInRewardsData> value) {
    // Needs the same two layers as `SetDailyCheckinReward`, for the same reason.
    _checkInRewardsData.Override(value ? std::make_optional(value) : std::nullopt);
  }
  int LastTimeZone() const { return _lastTimeZone; }
  void SetLastTimeZone(int value) { _lastTimeZone = value; }

  // Free upgrades
  const std::vector<int>& TankTierFreeSpeed() const { return _tankTierFreeSpeed; }
  void SetTankTierFreeSpeed(std::vector<int> value) { _tankTierFreeSpeed = std::move(value); }
  const std::vector<UniqueId>& TankFreeUpgradeParts() const { return _tankFreeUpgradeParts; }
  void SetTankFreeUpgradeParts(std::vector<UniqueId> value) {
    _tankFreeUpgradeParts = std::move(value);
  }
  const std::vector<HandlerResponses::Metagame::TankFreeSpeedElement>& TankFreeSpeedElements()
      const {
    return _tankFreeSpeedElements;
  }
  void SetTankFreeSpeedElements(
      std::optional<std::vector<HandlerResponses::Metagame::TankFreeSpeedElement>> value) {
    _tankFreeSpeedElements.Override(std::move(value));
  }
  // Goes through the list at each call. An empty list gives false, and an id that occurs twice
  // counts the same as one that occurs once.
  bool IsTankFreeUpgradePart(UniqueId partId) const;
  // The id and the free tech flag have to be in the same entry. If a tank has one entry with the
  // flag off and a second with it on, the result is true; with the first alone it is false.
  bool IsTankFreeTech(UniqueId tankId) const;

  // Battles. Below the two ranks a respawn is free, and the score is multiplied.
  const Def<RankData>& RankFreeRevive() const { return _rankFreeRevive; }
  void SetRankFreeRevive(Def<RankData> value) { _rankFreeRevive = std::move(value); }
  const Def<RankData>& RankDoubleScore() const { return _rankDoubleScore; }
  void SetRankDoubleScore(Def<RankData> value) { _rankDoubleScore = std::move(value); }
  // There are two things to test before use: the optional itself, and then the pointer from
  // `tankNum.Find`, which is null for a tank count without an entry.
  const std::optional<TankNumAddition>& AdditionData() const { return _additionData; }
  void SetAdditionData(std::optional<TankNumAddition> value) { _additionData = std::move(value); }
  // An element that lacks a rank limit gives false in `LimitArea` for every rank. Use
  // `HasRankLimit` to tell such an element from one whose band does not hold the rank.
  const std::vector<RevengeElement>& RevengePrice() const { return _revengePrice; }
  void SetRevengePrice(std::optional<std::vector<RevengeElement>> value) {
    _revengePrice.Override(std::move(value));
  }

  // Commanders
  const Commander& CommanderConfig() const { return _commander; }
  // Replaces the whole record: switch, level, reward and roles. To change one of them, copy
  // `CommanderConfig()`, edit the copy and pass that, or the others fall back to what the new
  // record holds.
  void SetCommanderConfig(Commander value) { _commander = std::move(value); }
  // Does not look at `Enable`, so the roles are returned even while commanders are off.
  // `CommanderLevelUnlocked` does look at it.
  const DefinitionList<CommanderData>& CommanderDatas() const { return _commander.Roles; }
  const LocalAnnex& CommanderUnlcokReward() const { return _commander.UnlockReward; }
  // None while commanders are off.
  Def<PlayerLevelData> CommanderLevelUnlocked() const;

  // The catalogue
  static const auto& Tanks() { return Catalogue::Current().tanks; }
  // These getters ask for the current catalogue at each call, so fetch the list again instead of
  // keeping the reference if the catalogue may change. Their return type is deduced from the body,
  // which is why the bodies stay in the header and `catalogue.h` is included here.
  static const auto& TankDecals() { return Catalogue::Current().tankDecals; }
  static const auto& TankPatterns() { return Catalogue::Current().tankPatterns; }
  static const auto& TankTrailDatas() { return Catalogue::Current().tankTrailDatas; }
  static const auto& DronePowerUps() { return Catalogue::Current().dronePowerUps; }
  static const auto& TechTreeNodes() { return Catalogue::Current().techTreeNodes; }
  static const auto& PowerUpCards() { return Catalogue::Current().powerUpCards; }
  static const auto& Skills() { return Catalogue::Current().skills; }
  static const auto& Ammo() { return Catalogue::Current().ammo; }
  static const auto& Flags() { return Catalogue::Current().flags; }
  static const auto& Medals() { return Catalogue::Current().medals; }
  static const auto& TankTokenDatas() { return Catalogue::Current().tankTokenDatas; }
  static const auto& Ranks() { return Catalogue::Current().ranks; }
  // The order matters: `CommanderLevelUnlocked` takes element 0 when commanders are on but have no
  // level of their own.
  static const auto& PlayerLevels() { return Catalogue::Current().playerLevels; }
  static const auto& Leagues() { return Catalogue::Current().leagues; }
  static const auto& VipLevels() { return Catalogue::Current().vipLevels; }
  static const auto& Packs() { return Catalogue::Current().packs; }
  static const auto& Chests() { return Catalogue::Current().chests; }
  static const auto& Tournaments() { return Catalogue::Current().tournaments; }
  static const auto& IapDiscountCoupons() { return Catalogue::Current().iapDiscountCoupons; }
  static const auto& HcRewardCoupons() { return Catalogue::Current().hcRewardCoupons; }
  static Def<ChestData> TutorialChest() { return Catalogue::Current().TutorialChestData(); }
  // The product with this id on the running platform, or none.
  static Def<IapId> IapIdMap(std::string_view productId);

  // Tests the values held at the moment of the call; a setter used later is not covered until this
  // runs again. A new rule that compares two fields belongs here, because each setter sees its own
  // value alone.
  void Check(ContentCheck& check) const override;

 private:
  Overridable<int> _maxEnergyNormalPlayer, _maxEnergyPayingPlayer;
  Overridable<TimeSpan> _timePerNextEnergy;
  Def<PackItemData> _fullEnergyPack;
  Overridable<int> _firstIapBonusHC, _firstIapBonusSC;
  Def<TankPatternData> _firstIapBonusPattern;
  Overridable<int> _instantRespawnCost;
  Overridable<float> _globalTechPointsRewardMultiplier = 0.05f;
  // Has to stay a float: the starting cost of 0.1 would become 0 as an int.
  Overridable<float> _techPointConversionCostInGems = 0.1f;
  Overridable<int> _freeItemCountPerDay, _adsFreeItemCountPerDay, _quellarnRewardHard;
  std::vector<Def<AdsPlacementData>> _adsPlacements;
  Overridable<TimeSpan> _vipFreeAccelerateTime;
  // Each name needs its own initializer; the 8 applies to `_payerVipMinDays` alone.
  Overridable<int> _payerVipMinDays = 8, _loginBonusNoVip = 1, _loginBonusVip = 4;
  Overridable<int> _battlesForFirstOffer;
  Overridable<Utils::Range> _battlesForSecondAndThirdOffers, _battlesForOtherOffers;
  Overridable<int> _smallRankOffersLevel;
  Overridable<std::vector<HandlerResponses::Metagame::OfferData>> _offerDatas;
  int _getNewPalyerChestLetTotalBattles = 0;
  Overridable<int> _chestSlots;
  std::vector<Def<ChestData>> _chestsOrder;
  std::vector<ChestCycle> _chestCycles;
  std::vector<ChestRigged> _chestsRigged;
  // Spelled without the leading underscore of the other fields. `FIELDS` lists it under this name,
  // so both have to be renamed together.
  bool tankTierDeliverTimeEnable = false;
  std::vector<ChestTankTier> _chestTankTier;
  std::vector<PowerUpCard> _tutorialCards;
  Overridable<int> _tutorialChestSoftAmount, _tutorialChestHardAmount;
  Overridable<int> _tutorialChestTechTreePoints;
  Overridable<CurrencyChange> _tutorialCurrencyRewards;
  std::vector<Def<PowerUpCardData>> _giftPacksCards;
  OverridableUnlessEmpty<Def<PlayerLevelData>> _powerUpUnlockLevel, _customUnlockLevel;
  OverridableUnlessEmpty<Def<PlayerLevelData>> _championshipUnlockLevel, _droneUnlockLevel;
  OverridableUnlessEmpty<Def<PlayerLevelData>> _trailUnlockLevel;
  Overridable<std::vector<::AmmosUnlockLevel>> _ammosUnlockLevel;
  std::optional<HandlerResponses::Metagame::PraiseReview> _praiseReview;
  std::optional<HandlerResponses::Metagame::FackbookReward> _concernFbReward;
  Overridable<std::optional<DailyCheckinRewardData>> _dailyCheckinReward;
  Overridable<std::optional<CheckInRewardsData>> _checkInRewardsData;
  // Starts at 0, so a time zone of 0 cannot be told from one that was never set.
  int _lastTimeZone = 0;
  std::vector<int> _tankTierFreeSpeed;
  std::vector<UniqueId> _tankFreeUpgradeParts;
  Overridable<std::vector<HandlerResponses::Metagame::TankFreeSpeedElement>> _tankFreeSpeedElements;
  // Either rank can be null, so test it before comparing through it, as
  // `RevengeElement::LimitArea` does with its limits.
  Def<RankData> _rankFreeRevive, _rankDoubleScore;
  std::optional<TankNumAddition> _additionData;
  Overridable<std::vector<RevengeElement>> _revengePrice;
  Commander _commander;
  // Names each data member of the class, in the order of declaration. C++ does not collect members
  // by itself, so a new field has to be added here by hand as well.
  FIELDS(_maxEnergyNormalPlayer, _maxEnergyPayingPlayer, _timePerNextEnergy, _fullEnergyPack,
         _firstIapBonusHC, _firstIapBonusSC, _firstIapBonusPattern, _instantRespawnCost,
         _globalTechPointsRewardMultiplier, _techPointConversionCostInGems, _freeItemCountPerDay,
         _adsFreeItemCountPerDay, _quellarnRewardHard, _adsPlacements, _vipFreeAccelerateTime,
         _payerVipMinDays, _loginBonusNoVip, _loginBonusVip, _battlesForFirstOffer,
         _battlesForSecondAndThirdOffers, _battlesForOtherOffers, _smallRankOffersLevel,
         _offerDatas, _getNewPalyerChestLetTotalBattles, _chestSlots, _chestsOrder, _chestCycles,
         _chestsRigged, tankTierDeliverTimeEnable, _chestTankTier, _tutorialCards,
         _tutorialChestSoftAmount, _tutorialChestHardAmount, _tutorialChestTechTreePoints,
         _tutorialCurrencyRewards, _giftPacksCards, _powerUpUnlockLevel, _customUnlockLevel,
         _championshipUnlockLevel, _droneUnlockLevel, _trailUnlockLevel, _ammosUnlockLevel,
         _praiseReview, _concernFbReward, _dailyCheckinReward, _checkInRewardsData, _lastTimeZone,
         _tankTierFreeSpeed, _tankFreeUpgradeParts, _tankFreeSpeedElements, _rankFreeRevive,
         _rankDoubleScore, _additionData, _revengePrice, _commander)
};
