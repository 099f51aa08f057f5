// The answers about the new player's period, timed events and the social page.
#pragma once

#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/game_data/events.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

// The collected rewards are uint16_t, the type of NoviceActivityReward::id, whereas EventProgress
// keeps them as int.
struct NovicePeriod {
  DateTime startDate, endDate;
  int initWin = 0, initKill = 0;
  std::vector<uint16_t> rewardCollected;
  int status = 0;
  FIELDS(startDate, endDate, initWin, initKill, rewardCollected, status)
};

// Inside this record the name ChestRewards means ChestRewardsContent and hides the namespace's own
// type of that name.
struct NoviceRewardContent {
  using Date = NovicePeriod;
  using ChestRewards = ChestRewardsContent;

  NovicePeriod palyer_novice;
  ChestRewardsContent rewards;
  FIELDS(palyer_novice, rewards)
};

namespace Metagame {

struct EventProgress {
  DateTime startDate, endDate;
  int initWin = 0, initKill = 0;
  std::vector<int> rewardCollected;
  FIELDS(startDate, endDate, initWin, initKill, rewardCollected)
};

struct EventData {
  using Item = EventProgress;

  UniqueId eid;
  // Starts as winAndKill, so a type that was not set cannot be told from a real winAndKill event.
  OfferEventType type = OfferEventType::winAndKill;
  EventProgress info;
  FIELDS(eid, type, info)
};

struct EventContent {
  std::vector<EventData> events;
  FIELDS(events)
};

// Here events is a single record, not a list as in EventContent.
struct EventResult {
  EventData events;
  std::vector<HandlerResponses::ChestRewards> chestRewards;
  FIELDS(events, chestRewards)
};

struct FackbookResult {
  DateTime concernFbRewardEndDate;
  bool concernFb = false;
  FIELDS(concernFbRewardEndDate, concernFb)
};

}  // namespace Metagame

}  // namespace HandlerResponses
