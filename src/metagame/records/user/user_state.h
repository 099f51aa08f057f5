// A player's progress in ads, modes, recharges and offers.
#pragma once

#include "metagame/records/game_data/activity.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

struct UserAdState {
  // Has no value when no cycle start is known, so check it before working out how old the cycle
  // is.
  std::optional<DateTime> cycleStartDate;
  int cycleCount = 0;
  FIELDS(cycleStartDate, cycleCount)
};

struct UserRemoteOfferState {
  int count = 0;
  FIELDS(count)
};

struct UserPlayingMode {
  // Either id may be missing, independently of the other.
  std::optional<UniqueId> modeId, mapId;
  bool isRotative = false;
  // An unset start or end is not a date and must not be compared as one.
  std::optional<DateTime> startDate, endDate;
  int freeBattleNum = 0, limitBuyBattleNum = 0, buyBattleNumPrice = 0, buyBattleNum = 0;
  FIELDS(modeId, mapId, isRotative, startDate, endDate, freeBattleNum, limitBuyBattleNum,
         buyBattleNumPrice, buyBattleNum)
};

struct UserFirstRecharge {
  std::vector<int> claimDays;
  // The `FIELDS` list has the same spelling, so a rename must cover both.
  DateTime tirggerTime;
  bool isNewRecharge = false;
  FIELDS(claimDays, tirggerTime, isNewRecharge)
};

// Like `UserFirstRecharge` but without `isNewRecharge`; the types are unrelated, so neither can
// stand in for the other.
struct UserFirstPackRecharge {
  std::vector<int> claimDays;
  DateTime tirggerTime;
  FIELDS(claimDays, tirggerTime)
};

struct UserAccRechargeData {
  Metagame::AccRechargeActivityCondition conditions;
  int totalRecharge = 0;
  // Floats, while `totalRecharge` is an int; an exact comparison works only for values a float can
  // represent.
  std::vector<float> receivedRewards;
  FIELDS(conditions, totalRecharge, receivedRewards)
};

struct UserTutorials {
  std::string category;
  int finishStep = 0;
  FIELDS(category, finishStep)
};

// The building of one slot of the troop.
struct BuildSolt {
  // The slot is stated explicitly, so it need not equal the position of the entry in `equipTanks`.
  int soltIndex = 0;
  bool isClaim = false;
  int buildTime = 0;
  std::optional<DateTime> buildOverTime;
  FIELDS(soltIndex, isClaim, buildTime, buildOverTime)
};

struct BuildFactory {
  std::vector<BuildSolt> equipTanks;
  FIELDS(equipTanks)
};

}  // namespace HandlerResponses
