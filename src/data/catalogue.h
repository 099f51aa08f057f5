/*
 * Holds the root record of the game's content, which is both the set that owns the definitions and
 * the typed lists through which code reaches them. The loader walks the field list at the end of
 * the struct three times: to fill lists by default, to read catalogue.json over them, and to drop
 * references that were not found. It then sorts the four progress collections and has `Check` test
 * the rules if asked to. After that the catalogue is installed in a world and found through
 * `Current`.
 */
#pragma once

#include <memory>
#include <vector>

#include "core/definitions/definition_set.h"
#include "data/definition_list.h"
#include "data/fwd.h"
#include "data/progress/league_data.h"
#include "data/progress/player_level_data.h"
#include "data/progress/rank_data.h"
#include "data/progress/vip_level_data.h"
#include "data/themes/pass_port_ui_data.h"

// The lists of all shipped definitions. Each world has its own catalogue, and so its own overrides.
// The fields are the keys of catalogue.json.
struct Catalogue : DefinitionSet {
  // Each name is a localization key and is stated in catalogue.json under the member's own name,
  // so renaming a member changes the file format.
  struct ContinentsNames {
    LocalizationKey AfricaMiddleEastIndia, AsiaPacific, Europe, LatinAmericaCaribbean,
        UnitedStatesCanadaPuertoRico, Other;
    FIELDS(AfricaMiddleEastIndia, AsiaPacific, Europe, LatinAmericaCaribbean,
           UnitedStatesCanadaPuertoRico, Other)
  };

  // How often a day, and from which level, the announcement may show.
  struct PlayerAnnouncement {
    // Both stay 0 unless catalogue.json states them.
    int _timesOfDay = 0, _levelLimit = 0;
    FIELDS(_timesOfDay, _levelLimit)
  };

  // The current world's catalogue. It is empty until one is installed.
  static Catalogue& Current();
  // Call this before any definition is used: items and `Def`s do not keep the old catalogue alive.
  static Catalogue& Install(std::shared_ptr<Catalogue> catalogue);

  // Found by the fixed `AmmoData::StandardAmmoId`, not by searching for a shell whose `Standard()`
  // is true.
  Def<AmmoData> StandardAmmo() const;
  // The first chest in list order that is marked as a tutorial chest, or null if there is none.
  Def<ChestData> TutorialChestData() const;
  // The level that unlocks the id. Empty if there is none or it is the lowest level.
  Def<PlayerLevelData> GetUnlockedLevelData(UniqueId id) const;
  Def<RankData> GetUnlockedRankData(UniqueId id) const { return ranks.Get(id); }
  // Tanks, the decals and patterns that are always for sale, and cards.
  std::vector<IRankUnlockable*> AllRankUnlockablesData() const;
  std::vector<ILevelUnlockable*> AllLevelUnlockablesData() const;
  // Null when the season has no theme.
  const PassPortUIDataId* FindPassPortUIDataId(std::string_view season) const;
  // The first entry with this theme id, or null. With two entries for one theme, the order of the
  // list decides.
  Def<GashaponWindowUIData> CurrentGashaponUiData(UniqueId themeId) const;

  // Expects sorted ranks and levels, because it takes element 0 as the lowest. Empty lists pass.
  void Check(ContentCheck& check) const;

  // The battle.
  DefinitionList<TankData> tanks;
  DefinitionList<TechTreeNodeTypeData> techTreeNodes;
  DefinitionList<CrateData> crates;
  DefinitionList<TankDecalData> tankDecals;
  DefinitionList<TankPatternData> tankPatterns;
  DefinitionList<PowerUpData> powerUps;
  DefinitionList<PowerUpCardData> powerUpCards;
  DefinitionList<DronePowerUpData> dronePowerUps;
  DefinitionList<TankTrailData> tankTrailDatas;
  DefinitionList<SkillData> skills;
  DefinitionList<AmmoData> ammo;
  DefinitionList<PlayData> playDatas;
  DefinitionList<ModeData> modes;
  DefinitionList<MapSceneData> maps;
  // Single references like these are not filled by default; they stay null unless catalogue.json
  // names them. The exceptions are the tables that the loader lists by hand, such as `fakeNames`.
  Def<PlayData> onboardingMap, onboardingArenaMap;
  Def<ModeData> norMalFreeAll;
  Def<PowerUpCardData> respawnShieldData, revengeShieldData;

  // Bots.
  Def<NameDatabase> fakeNames;
  Def<EnhancedBotNamesDatabase> enhancedBotNamesDatabase;
  Def<BotDecalDatas> botDecalData;
  Def<BotPatternDatas> botPatternData;
  Def<BotDroneDatas> botDroneData;
  Def<BotTierData> botTierData;
  // If catalogue.json leaves this out, it holds all ranks, in the order of the definition set and
  // not sorted like `ranks`.
  std::vector<Def<RankData>> botRandomRanks;

  // The player's progress.
  Def<UserLocalProfileData> userProfileData;
  // This collection and the next three are sorted once they are read, so the order in
  // catalogue.json has no effect. Code may take the first level or rank as the lowest.
  PlayerLevelDataCollection playerLevels;
  RankDataCollection ranks;
  LeagueDataCollection leagues;
  VipLevelDataCollection vipLevels;
  std::vector<Def<LeagueStepRewardData>> leagueStepRewards;
  DefinitionList<MedalData> medals;
  DefinitionList<ChampionshipMedalData> championshipMedals;
  DefinitionList<FlagData> flags;

  // Goods.
  DefinitionList<PackItemData> packs;
  DefinitionList<ChestData> chests;
  // Both lists have the same class, so one that catalogue.json leaves out receives every coupon,
  // including those meant for the other. State both to keep them apart.
  DefinitionList<PackCouponData> iapDiscountCoupons, iapDiscountCashCoupons;
  DefinitionList<HcRewardCouponData> hcRewardCoupons;
  DefinitionList<TokenData> tankTokenDatas;
  DefinitionList<BattlePackData> battlePacks;
  DefinitionList<UnlimitedEnergyData> unlimitedEnergyPacks;
  std::vector<Def<IapId>> iapIds;
  Def<PiggyBankData> piggyBankData;
  Def<PowerUpShopData> powerUpShopData;
  Def<SkipDeliveryData> skipDeliveryData;

  // Missions and competitions.
  Def<User::Activity> activity;
  DefinitionList<ActivityData> activityDatas;
  DefinitionList<MissionData> missions;
  DefinitionList<NewMissionData> newMissions;
  DefinitionList<ClanMissionData> clanMissions;
  DefinitionList<MainMissionData> mainMissions;
  DefinitionList<TournamentData> tournaments;
  DefinitionList<BountyWarSuitData> bountyWarSuitDatas;
  std::vector<Def<TournamentRewardData>> tournamentRewards;
  std::vector<Def<TeamRewardData>> teamRewardDatas;
  std::vector<Def<TeamTierData>> teamTierDatas;
  Def<IntegralLootData> integralLootData;

  // Clans.
  Def<ClanData> clan;
  Def<ClanRecruitData> clanRecruitData;
  Def<ClanWarData> clanWarData;
  // The three lists share one class too: a badge part belongs to a list only because
  // catalogue.json puts it there, and a list left out holds the parts of all three.
  DefinitionList<ClanBadgeData> clanBadgeShapes, clanBadgeOverlays, clanBadgeSymbols;
  DefinitionList<SocialCardItemData> socialCardItemDatas;
  DefinitionList<SocialMemberItemData> socialMemberItemDatas;
  DefinitionList<SocialLimitItemData> socialLimitItemDatas;
  DefinitionList<SocialPackItemData> socialPackItemDatas;

  // The menus.
  ContinentsNames continents;
  // This and the three plain values below come from catalogue.json alone, as there are no
  // definitions to fill them from.
  PlayerAnnouncement playerAnnouncementData;
  int tankTipUnlockLevel = 0;
  std::string emilEnableTimeStr;
  int emilEnableSaveDays = 0;
  Def<StringImageDict> offesIconsDict;
  // These are held by value, and `FindPassPortUIDataId` hands out pointers to them, so changing
  // the vector makes such pointers invalid.
  std::vector<PassPortUIDataId> passPortUIDataIds;
  std::vector<Def<ConjoinedOfferBoxTankUIData>> conjoinedOfferTankUIData;
  std::vector<Def<GashaponWindowUIData>> gashaponWindowUIData;

  // A new member must be added here as well. Otherwise it is neither filled by default nor read,
  // and its key in catalogue.json has no field to go to.
  FIELDS(tanks, techTreeNodes, crates, tankDecals, tankPatterns, powerUps, powerUpCards,
         dronePowerUps, tankTrailDatas, skills, ammo, playDatas, modes, maps, onboardingMap,
         onboardingArenaMap, norMalFreeAll, respawnShieldData, revengeShieldData, fakeNames,
         enhancedBotNamesDatabase, botDecalData, botPatternData, botDroneData, botTierData,
         botRandomRanks, userProfileData, playerLevels, ranks, leagues, vipLevels,
         leagueStepRewards, medals, championshipMedals, flags, packs, chests, iapDiscountCoupons,
         iapDiscountCashCoupons, hcRewardCoupons, tankTokenDatas, battlePacks, unlimitedEnergyPacks,
         iapIds, piggyBankData, powerUpShopData, skipDeliveryData, activity, activityDatas,
         missions, newMissions, clanMissions, mainMissions, tournaments, bountyWarSuitDatas,
         tournamentRewards, teamRewardDatas, teamTierDatas, integralLootData, clan, clanRecruitData,
         clanWarData, clanBadgeShapes, clanBadgeOverlays, clanBadgeSymbols, socialCardItemDatas,
         socialMemberItemDatas, socialLimitItemDatas, socialPackItemDatas, continents,
         playerAnnouncementData, tankTipUnlockLevel, emilEnableTimeStr, emilEnableSaveDays,
         offesIconsDict, passPortUIDataIds, conjoinedOfferTankUIData, gashaponWindowUIData)
};
