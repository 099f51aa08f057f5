// The weekly clan mission, and the grid of nine missions.
#pragma once

#include "metagame/records/record.h"

namespace HandlerResponses {

struct ClanMissionState {
  UniqueId missionId;
  int progress = 0;

  std::string ToString() const;

  FIELDS(missionId, progress)
};

struct ClanMissions {
  using ClanMission = ClanMissionState;

  // Test before use: the flags and the contribution beside it exist even without a mission.
  std::optional<ClanMissionState> mission;
  bool canClaim = false, claimed = false;
  int ownContribution = 0;
  DateTime lastUpdate;

  // Set by the client, never sent.
  TimeSpan serverTimeOffset;

  std::string ToString() const;

  // `serverTimeOffset` is not listed, so mapping neither reads nor writes it and the client has to
  // set it itself.
  FIELDS(mission, canClaim, claimed, ownContribution, lastUpdate)
};

struct ClanContribution {
  IdMap<int> contributions;
  FIELDS(contributions)
};

// Adds the mission to the contributions it inherits, so code that takes a `ClanContribution` also
// accepts this.
struct FullClanMission : ClanContribution {
  std::optional<ClanMissions> clanMission;
  // `FIELDS_AND` names the base so that `contributions` is mapped too; plain `FIELDS` would cover
  // only `clanMission`.
  FIELDS_AND(ClanContribution, clanMission)
};

struct ClanMissionRewadIds {
  // The spelling is part of the mapped name, so changing it would change what is read.
  std::vector<UniqueId> clanMissionRewadIds;
  FIELDS(clanMissionRewadIds)
};

struct PalaceMissionState {
  UniqueId id;
  std::string type;
  bool isover = false;
  int target = 0, currVal = 0;
  FIELDS(id, type, isover, target, currVal)
};

struct PalaceContribution {
  UniqueId uid, publicId;
  int rank = 0, score = 0;
  DateTime updateTime;
  std::vector<UniqueId> claimGroupIds;
  bool isShareReward = false, isClaim = false;
  FIELDS(uid, publicId, rank, score, updateTime, claimGroupIds, isShareReward, isClaim)
};

struct PalaceContributions {
  int allScore = 0;
  std::vector<PalaceContribution> playerInfos, historyRanks;
  FIELDS(allScore, playerInfos, historyRanks)
};

struct ClanMissions9Palace {
  using MissionState = PalaceMissionState;
  using ContributionResult = PalaceContributions;
  using Contribution = PalaceContribution;

  UniqueId id, clanId;
  // A plain list, with nothing here that holds it to nine entries, so check the size before
  // indexing the grid.
  std::vector<PalaceMissionState> mission;
  PalaceContributions contributions;
  DateTime lastUpdate, createdAt, updatedAt;
  FIELDS(id, clanId, mission, contributions, lastUpdate, createdAt, updatedAt)
};

struct ClanMissions9PalaceResult {
  std::optional<ClanMissions9Palace> clanMission;
  bool enabled = false;
  FIELDS(clanMission, enabled)
};

// Sent by the client.
struct ClanMission9PalaceSetMission {
  UniqueId id;
  int num = 0;
  FIELDS(id, num)
};

}  // namespace HandlerResponses
