// The daily, categorised and main missions. `serverTimeOffset` is always the client's own.
#pragma once

#include "metagame/records/clans/clan_missions.h"
#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/game_data/missions.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

// The goal is called targetValue here, but target in NewMissionState and MainMissionState, so code
// that serves them together has to map the name.
struct DailyMissionState {
  int progress = 0;
  UniqueId missionId;
  int targetValue = 0;
  bool rewardCollected = false;

  std::string ToString() const;

  FIELDS(progress, missionId, targetValue, rewardCollected)
};

struct DailyMissions {
  using DailyMission = DailyMissionState;

  double utcOffset = 0;
  DateTime lastUpdate;
  std::optional<TextMap<DailyMissionState>> missions;  // None in an answer that tells nothing.
  std::vector<ChestRewards> chestRewards;

  // Not listed in FIELDS, so it is no part of the data that travels. Code that puts a new record
  // in place of an old one has to carry it over.
  TimeSpan serverTimeOffset;

  FIELDS(utcOffset, lastUpdate, missions, chestRewards)
};

// Either part can be missing, so an answer may speak of the daily missions, the clan's mission,
// both or neither.
struct Missions {
  std::optional<DailyMissions> dailyMissions;
  std::optional<ClanMissions> clanMission;
  FIELDS(dailyMissions, clanMission)
};

// The type and category are kept as text. ToString leaves them out, along with trigger and
// refresh.
struct NewMissionState {
  std::string type;
  int target = 0, trigger = 0;
  bool refresh = false;
  int progress = 0;
  UniqueId missionId;
  bool rewardCollected = false;
  std::string category;

  std::string ToString() const;

  FIELDS(type, target, trigger, refresh, progress, missionId, rewardCollected, category)
};

// The missions of one category: "normal", "senior", "level" or "military".
struct NewMissionsResultData {
  using NewMission = NewMissionState;

  std::string category;
  DateTime lastUpdate;
  std::vector<NewMissionState> missions;
  double utcOffset = 0;

  // Left out of FIELDS as in DailyMissions. It belongs to one category's record, so it has to be
  // set in each element of newMissions.
  TimeSpan serverTimeOffset;

  FIELDS(category, lastUpdate, missions, utcOffset)
};

// Adds the categorised missions to the parts of Missions. FIELDS_AND names the base so that its
// fields go along; FIELDS would cover newMissions alone.
struct NewMissionsData : Missions {
  std::vector<NewMissionsResultData> newMissions;
  FIELDS_AND(Missions, newMissions)
};

// Also serves as AcceptNewMissionReward below, so a change here alters both.
struct UpdateNewMissionsData {
  using NewMission = NewMissionState;

  std::vector<NewMissionState> processMissions;
  FIELDS(processMissions)
};

// Differs from UpdateNewMissionsData by its chests and by the name of its list, which is missions
// here and processMissions there.
struct ClaimNewMissionsData {
  using NewMission = NewMissionState;

  std::vector<NewMissionState> missions;
  std::vector<ChestRewards> chests;
  FIELDS(missions, chests)
};

using AcceptNewMissionReward = UpdateNewMissionsData;

// Holds the missions as Metagame::NewMissions, where NewMissionsResultData has a list of
// NewMissionState; the two records cannot stand in for each other.
struct NewMissionResultDate {
  std::string category;
  DateTime lastUpdate;
  Metagame::NewMissions missions;
  FIELDS(category, lastUpdate, missions)
};

struct NewMissionResult {
  std::vector<NewMissionResultDate> newMissions;
  FIELDS(newMissions)
};

// Sent by the client.
struct UpdateMissions {
  std::string category;
  UniqueId missionId;
  int progress = 0;
  FIELDS(category, missionId, progress)
};

// Sent by the client.
struct ClaimMissions {
  std::string category;
  UniqueId missionId;
  FIELDS(category, missionId)
};

struct MainMissionState {
  int target = 0, progress = 0;
  UniqueId missionId;
  bool rewardCollected = false;
  FIELDS(target, progress, missionId, rewardCollected)
};

// The mission is optional while the rewards are not, so an answer can bring rewards without a new
// state.
struct MainMissionResult {
  using Data = MainMissionState;

  std::optional<MainMissionState> missions;
  ChestRewardsContent rewards;
  FIELDS(missions, rewards)
};

}  // namespace HandlerResponses
