#pragma once

// The configuration of features in the client's form: definitions for ids, local rewards for the
// server's. An id that the catalogue lacks becomes none.

#include "data/fwd.h"
#include "data/packs/pack_item_data.h"
#include "metagame/records/common/local_annex.h"
#include "metagame/records/fwd.h"
#include "metagame/records/game_data/activity.h"
#include "metagame/records/game_data/military_merit.h"

namespace User {

using TankShredHasActiveTime = HandlerResponses::Metagame::TankShredHasActiveTime;

// A chain of packs, of which some are bought and some claimed.
struct ConjoinedOfferLocalData {
  static ConjoinedOfferLocalData Of(const HandlerResponses::Metagame::ConjoinedOffer& record);

  const std::string& TypeStr() const { return Category; }

  DateTime StartDate, EndDate;  // Unset for a text that is no date.
  std::string Category;
  Def<PlayerLevelData> UnlockLevel;
  std::vector<Def<PackItemData>> BuyPacks, ClaimPacks;
};

struct OfferPackLocalData {
  // Also writes the dependency and the category into the pack's definition.
  static OfferPackLocalData Of(const HandlerResponses::Metagame::OfferPack& record);

  const Def<PackItemData>& Data() const { return Pack; }

  PackCategory Category = PackCategory::HardCurrency;
  Def<PackItemData> Pack, DependentPack;
  TimeSpan Duration;
};

struct MilitaryMeritLocalConfig {
  bool enabled = false;
  UniqueId eventId;
  int category = 0;
  std::string rankUnlocked;
  HandlerResponses::Metagame::DailyLimit dailyLimits;
  int rewardPerBattle = 0, rewardPerKill = 0, rewardPerTower = 0, convertLimitDays = 0;
  float convertRate = 0;
  Def<PackItemData> seniorPack, luxuryPack;
  int luxuryAddLevel = 0;
  std::vector<int> battleProgress;
  bool hasRaffleTicket = false;
  std::vector<HandlerResponses::Metagame::DailyMilitaryMeritMission> missions;
};

struct MilitaryMeritContent {
  int target = 0;
  LocalAnnex rewards, extraRewards;
};

// One season of one track of the battle pass.
struct MilitaryMeritData {
  static MilitaryMeritData Of(const HandlerResponses::Metagame::MilitaryMerit& record);

  int round = 0;
  MilitaryMeritLocalConfig config;
  std::vector<MilitaryMeritContent> contents;
};

// The offer for a first purchase.
struct NewFirstPay {
  static NewFirstPay Of(const HandlerResponses::Metagame::NewFirstPay& record);

  int needBattles = 0, durationHours = 0, claimHours = 0;
  Def<PackItemData> buyPack;
  std::vector<LocalAnnex> rewards;
  FIELDS(needBattles, durationHours, claimHours, buyPack, rewards)
};

// What a new player gets for wins and kills.
struct NoviceActivityData {
  struct Reward {
    uint16_t id = 0;
    int totalWins = 0, totalKills = 0;
    LocalAnnex reward;
    FIELDS(id, totalWins, totalKills, reward)
  };

  static NoviceActivityData Of(const HandlerResponses::Metagame::NoviceActivityContent& record);

  std::vector<Reward> conditions;
  FIELDS(conditions)
};

// The slots of the troop that have to be built.
struct BuildFactoryData {
  struct BuildSolt {
    int soltIndex = 0, minute = 0;
    Def<RankData> rank;
    int battleTotal = 0, unlockHardCurrency = 0;
    LocalAnnex reward;
    FIELDS(soltIndex, minute, rank, battleTotal, unlockHardCurrency, reward)
  };

  // The conditions for building a slot. A default value means that there is no condition.
  struct UnlockData {
    Def<RankData> rank;
    int battleTotal = std::numeric_limits<int>::min();
  };

  static BuildFactoryData Of(const HandlerResponses::Metagame::BuildFactory& record);

  std::vector<BuildSolt> equipTanks;
  FIELDS(equipTanks)
};

struct DoubleHardSoftData {
  std::string category;
  std::vector<Def<PackItemData>> packs;
};

// The notice that a level has opened a feature.
struct FunctionUnlockLocalData {
  enum class Type {
    TeamModel,
    Pattern,
    Tech,
    Ammo,
    Decal,
    Inventory,
    VIP,
    Conquest,
    DailyLegion,
    VictoryGift,
    DailyTask,
    Vault,
    Passport,
    Legion,
    TowerOfFortune,
    BattleChest,
    None,
    Drone,
    Commander
  };

  Type type = Type::TeamModel;
  Def<PlayerLevelData> levelData;
  LocalizationKey discriptionKey, discription2Key;
  Asset<Sprite> icon;
  FIELDS(type, levelData, discriptionKey, discription2Key, icon)
};

struct AccRechargeActivityContent {
  UniqueId userId, stateId;
  float target = 0;  // The spending to reach.
  LocalAnnex rewards;
};

// Rewards for total spending, in four lists of which the conditions name one.
struct AccRechargeActivity : HandlerResponses::Metagame::ActivityData {
  using Contents = std::vector<AccRechargeActivityContent>;

  // Null if the key is not the name of one of the four lists.
  Contents* operator[](std::string_view key);
  void SetContent(
      std::string_view key,
      const std::vector<HandlerResponses::Metagame::AccRechargeActivityContent>& records);

  std::vector<HandlerResponses::Metagame::AccRechargeActivityCondition> conditions;
  Contents content1, content2, content3, content4;
};

}  // namespace User
