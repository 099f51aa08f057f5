// The answers of the check-in calendars.
#pragma once

#include "metagame/records/common/annex.h"
#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

// Counts by kind of crate or currency. An empty field means that the kind was not given, which
// differs from a count of 0.
struct CheckInReward {
  std::optional<int> diamondCrate, platinumCrate, goldCrate, bronzeCrate, silverCrate;
  std::optional<int> hardCurrency, softCurrency;
  FIELDS(diamondCrate, platinumCrate, goldCrate, bronzeCrate, silverCrate, hardCurrency,
         softCurrency)
};

struct CheckInEvent {
  // Active uses startDate and endDate; lastCollectedDate plays no part in it.
  DateTime startDate, lastCollectedDate, endDate;
  int rewardsCollected = 0;
  std::vector<CheckInReward> rewards;
  // May be missing, as may chestRewards; test them before use.
  std::optional<CheckInReward> reward;
  std::optional<ChestRewards> chestRewards;

  bool Active() const;

  FIELDS(startDate, lastCollectedDate, endDate, rewardsCollected, rewards, reward, chestRewards)
};

struct XmasEventReward : CheckInReward {
  std::optional<int> nCheckins;
  FIELDS_AND(CheckInReward, nCheckins)
};

// Has no end date and no Active, unlike CheckInEvent; enabled is the field that switches it.
struct XmasEvent {
  DateTime startDate;
  bool enabled = false;
  int dayIndex = 0;
  std::vector<std::string> collectedRewards;
  std::vector<XmasEventReward> rewards, bigRewards;
  // Not optional, unlike CheckInEvent::reward, so an unset reward shows in its fields being empty.
  XmasEventReward reward;
  FIELDS(startDate, enabled, dayIndex, collectedRewards, rewards, bigRewards, reward)
};

struct XmasEventBigReward {
  XmasEventReward reward;
  std::string key;
  FIELDS(reward, key)
};

namespace Metagame {

struct CheckInResult {
  std::vector<Email::Annex> rewards;
  std::vector<int> fillCheckCost, collectedList;
  // Texts, not DateTime as in CheckInEvent, so they must be parsed before a comparison with the
  // clock.
  std::string startDate, endDate;
  bool enabled = false;
  int currentNumber = 0;
  Email::Annex reward;
  std::vector<HandlerResponses::ChestRewards> chests;
  int lastUpdateTimezoneOffset = 0, checkinCycleNum = 0;
  FIELDS(rewards, fillCheckCost, collectedList, startDate, endDate, enabled, currentNumber, reward,
         chests, lastUpdateTimezoneOffset, checkinCycleNum)
};

struct DailyCheckInResult : CheckInResult {
  int fillCheckinNum = 0;
  bool bigRewardCollected = false, newPlayer = false;
  FIELDS_AND(CheckInResult, fillCheckinNum, bigRewardCollected, newPlayer)
};

struct ChestRewards {
  // The qualification is needed: inside this struct, plain ChestRewards means the struct itself.
  std::vector<HandlerResponses::ChestRewards> chests;
  FIELDS(chests)
};

}  // namespace Metagame

}  // namespace HandlerResponses
