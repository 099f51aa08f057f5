// The small records of `UserLocalProfileData`, which aliases them.
#pragma once

#include "data/definition_list.h"
#include "data/fwd.h"
#include "metagame/records/common/local_annex.h"
#include "metagame/records/game_data/battle_rules.h"
#include "metagame/records/game_data/events.h"

// A chest that comes as every n-th battle chest.
struct ChestCycle {
  int Cycle = 0;
  Def<ChestData> Data;
  FIELDS(Cycle, Data)
};

// A chest that is fixed to one number in the row of battle chests.
struct ChestRigged {
  int Number = 0;
  Def<ChestData> Data;
  FIELDS(Number, Data)
};

// A chest's opening time for each tank tier.
struct ChestTankTier {
  Def<ChestData> ChestDate;
  std::vector<int> TierUnlockTime;
  FIELDS(ChestDate, TierUnlockTime)
};

struct TutorialCard {
  UniqueId Id;
  int Amount = 0;
  FIELDS(Id, Amount)
};

struct AmmosUnlockLevel {
  Def<AmmoData> Ammo;
  Def<PlayerLevelData> PlayerLevel;
  FIELDS(Ammo, PlayerLevel)
};

struct CheckInRewardsData {
  struct PackData {
    std::vector<Def<PackItemData>> packIds;
    FIELDS(packIds)
  };

  bool Enabled = false;
  int NeedBattle = 0, CycleDays = 0;
  std::vector<PackData> BuyPacks;
  FIELDS(Enabled, NeedBattle, CycleDays, BuyPacks)
};

// `User::DailyCheckinRewardData`.
struct DailyCheckinRewardData {
  static DailyCheckinRewardData Of(const HandlerResponses::Metagame::DailyCheckinReward& record) {
    return {record.config, record.newPlayerCycleDay, record.tutorialPackReward};
  }

  HandlerResponses::Metagame::DailyCheckinConfig config;
  int newPlayerCycleDay = 0;
  UniqueId tutorialPackReward;
  FIELDS(config, newPlayerCycleDay, tutorialPackReward)
};

// The price of the n-th revenge, for a band of ranks.
struct RevengeElement {
  int UseCount() const { return _useCount; }
  int Price() const { return _price; }
  bool HasRankLimit() const { return _minRankData && _maxRankData; }
  // Whether the rank is in this band. Both limits belong to the band. False if a limit is missing.
  bool LimitArea(const Def<RankData>& rank) const;

  int _useCount = 0;
  Def<RankData> _minRankData, _maxRankData;
  int _price = 0;
  FIELDS(_useCount, _minRankData, _maxRankData, _price)
};

// The multipliers of a battle's rewards, by the number of tanks in the troop.
struct TankNumData {
  using Multiplier = HandlerResponses::Metagame::SettlementRewardMultiplier;

  struct Data {
    int num = 0;
    Multiplier settlementRewardMultiplier;
    FIELDS(num, settlementRewardMultiplier)
  };

  // Null when there is no entry.
  const Multiplier* Find(int num) const;
  void Set(int num, Multiplier multiplier);

  std::vector<Data> datas;
  FIELDS(datas)
};

struct TankNumAddition {
  using TankNumData = ::TankNumData;

  std::optional<HandlerResponses::Metagame::NoviceBattleScoreMultiplier> newTutorial;
  TankNumData tankNum;
  std::vector<Def<ModeData>> tankModeIdFiler;  // The modes in which `tankNum` counts.
  FIELDS(newTutorial, tankNum, tankModeIdFiler)
};

struct CommanderSettings {
  bool Enable = false;
  Def<PlayerLevelData> LevelUnlocked;
  LocalAnnex UnlockReward;
  DefinitionList<CommanderData> Roles;
  FIELDS(Enable, LevelUnlocked, UnlockReward, Roles)
};
