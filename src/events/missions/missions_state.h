// What `MissionsManager` keeps. Only its own files include this.
#pragma once

#include "app/menus/feed.h"
#include "data/missions/main_mission_data.h"
#include "events/missions/clan_mission_helper.h"
#include "events/missions/clan_rounds.h"
#include "events/missions/missions_manager.h"
#include "events/missions/missions_set.h"
#include "metagame/records/events/missions.h"
#include "social/ranks/player_leaderboard_info.h"

struct MissionsManager::State {
  using MissionsPtr = std::shared_ptr<HandlerResponses::NewMissionsData>;
  using RoundPtr = std::shared_ptr<HandlerResponses::ClanMissions9Palace>;

  // The daily set, the new missions and the clan's weekly mission come in one answer. The request
  // itself stores the new missions. It is sent again when any of them has ended.
  static TaskPtr<MissionsPtr> Request();
  static bool IsWhole(const MissionsPtr& answer);
  static DateTime EndOf(const MissionsPtr& answer);
  App::Feed<MissionsPtr> missions{
      {.request = Request, .accepts = IsWhole, .expires = EndOf, .retries = true, .firstPause = 2}};
  std::shared_ptr<MissionsSet> daily;
  bool needToAskForMissions = false, mightInvokeClanMissionUpdatedEvent = false;
  int battles = -1;

  // The completion missions whose progress has been reported, with the progress that they had.
  OrderedMap<UniqueId, int> reportedCompletions;
  // Reports of progress that the server has not confirmed, with the progress known at that time.
  struct LostProgress {
    HandlerResponses::UpdateMissions report;
    int known = 0;
  };
  std::vector<LostProgress> lostProgress;
  // What the player has done at home before the first lists have come.
  std::vector<std::pair<NewMissionType, int>> earlySteps;
  LocalAnnex claimedRewards;

  std::optional<HandlerResponses::MainMissionState> mainMission;
  Def<MainMissionData> mainMissionData;

  ClanMissionHelper weekly;
  bool wasContributionTime = false;

  int roundIndex = 0;
  bool roundEnabled = false;
  RoundPtr round, lastRound;
  std::optional<DateTime> roundEnd;
  ClanRounds::Steps pendingSteps;
  // Progress that was sent without an answer, and the player's standing in the round at that time.
  struct LostSteps {
    ClanRounds::Steps steps;
    std::string standing;
  };
  std::optional<LostSteps> lostSteps;
  OrderedMap<UniqueId, int> heldCards, heldShells;  // The numbers at the last count.
  std::optional<std::vector<UniqueId>> claimedTiers;
  std::optional<std::vector<PlayerLeaderboardInfo>> members;
};
