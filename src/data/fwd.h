// The definitions and items by name. A `Def<T>` field needs no more than this.
#pragma once

#include "core/fwd.h"

namespace engine {
class Material;
class ObjectTemplate;
class Sprite;
class Texture;
}  // namespace engine

template <class T>
class Def;

struct BuyableInfo;
struct Catalogue;
struct IBuyable;
struct IClaimable;
struct IProfileChange;
struct TankAttributes;
struct TankAttributesChange;
class ContentCheck;
class InventoryItem;

namespace User {
class Activity;
}

class ActivityData;
class AdsPlacementData;
class AmmoData;
class BattlePackData;
class BotDecalDatas;
class BotDroneDatas;
class BotPatternDatas;
class BotTierData;
class BountyWarSuitData;
class ChampionshipMedalData;
class ChestData;
class ClanBadgeData;
class ClanData;
class ClanMissionData;
class ClanRecruitData;
class ClanWarData;
class CommanderData;
class ConjoinedOfferBoxTankUIData;
class CrateData;
class DronePowerUpData;
class EnhancedBotNamesDatabase;
class FlagData;
class GashaponWindowUIData;
class HcRewardCouponData;
class IapId;
class IntegralLootData;
class LeagueData;
class LeagueStepRewardData;
class MainMissionData;
class MapSceneData;
class MedalData;
class MissionData;
class ModeData;
class NameDatabase;
class NewMissionData;
class PackCouponData;
class PackItemData;
class PiggyBankData;
class PlayData;
class PlayerLevelData;
class PowerUpCardData;
class PowerUpData;
class PowerUpShopData;
class RankData;
class SkillData;
class SkipDeliveryData;
class SocialCardItemData;
class SocialLimitItemData;
class SocialMemberItemData;
class SocialPackItemData;
class StringImageDict;
class TankCustomsData;
class TankData;
class TankDecalData;
class TankPatternData;
class TankTrailData;
class TeamRewardData;
class TeamTierData;
class TechTreeNodeTypeData;
class TokenData;
class TournamentData;
class TournamentRewardData;
class UnlimitedEnergyData;
class UserLocalProfileData;
class VipLevelData;

class AmmoItem;
class CommanderItem;
class DroneItem;
class PowerUpCardItem;
class SocialCardItem;
class TankCustomsItem;
class TankDecalItem;
class TankItem;
class TankPatternItem;
class TankTrailItem;
class TokenItem;
