// The rounds of the battle pass.
#pragma once

#include "metagame/records/common/annex.h"
#include "metagame/records/events/integral_mission_type.h"
#include "metagame/records/record.h"

namespace HandlerResponses::Metagame {

// All limits start at 0, so a limit of 0 and one that was not given look alike here.
struct DailyLimit {
  int kills = 0, win = 0, mission = 0, battle = 0, battleMode = 0, powerupsUsedrecord = 0;
  int battleModeWin = 0, hitsAtEnemyRearrecord = 0, maxComboMultiplier = 0;
  int commanderUpgraderecord = 0;
  FIELDS(kills, win, mission, battle, battleMode, powerupsUsedrecord, battleModeWin,
         hitsAtEnemyRearrecord, maxComboMultiplier, commanderUpgraderecord)
};

struct DailyMilitaryMeritMission {
  // Kept as text and not as the enum, so a kind that this client doesn't know survives reading and
  // writing unchanged. Code that must tell such a kind from a real `login` has to look here and
  // not at Type().
  std::string type;
  // Stands beside the single number targetVal. The two are mapped separately, and nothing here
  // fills one from the other.
  std::vector<UniqueId> targetVals;
  int targetVal = 0, rewardScore = 0, dailyLimit = 0;

  // `login` for a text that names no kind.
  IntegralMissionType Type() const;

  FIELDS(type, targetVals, targetVal, rewardScore, dailyLimit)
};

// Has no number of its own, so a step is known by its place in MilitaryMerit::contents or by its
// target. Sorting or filtering that list would lose the place.
struct MilitaryMeritContent {
  int target = 0;
  Email::Annex rewards, extraRewards;
  FIELDS(target, rewards, extraRewards)
};

// Document holds a list of these, so code that wants one round has to pick it, and `enabled` is
// false unless the data sets it.
struct MilitaryMerit {
  int round = 0, category = 0;
  bool enabled = false;
  UniqueId eventId;
  // A text here, although Pack, Custom and Drone hold a UniqueId under the same name, so it needs
  // converting before the two are compared.
  std::string rankUnlocked;
  DailyLimit dailyLimits;
  int rewardPerBattle = 0, rewardPerKill = 0, rewardPerTower = 0, convertLimitDays = 0;
  float convertRate = 0;
  UniqueId seniorPackId, luxuryPackId;
  int luxuryAddLevel = 0;
  std::vector<int> battleProgress;
  bool hasRaffleTicket = false;
  std::vector<MilitaryMeritContent> contents;
  std::vector<DailyMilitaryMeritMission> mission;
  FIELDS(round, category, enabled, eventId, rankUnlocked, dailyLimits, rewardPerBattle,
         rewardPerKill, rewardPerTower, convertLimitDays, convertRate, seniorPackId, luxuryPackId,
         luxuryAddLevel, battleProgress, hasRaffleTicket, contents, mission)
};

}  // namespace HandlerResponses::Metagame
