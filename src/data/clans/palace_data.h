/*
 * Holds the settings of one clan event: its start and length, its limits, its missions and group
 * rewards, the rank rewards and the shard reward. The start is kept as text and parsed again on
 * each StarDateTime call, so a new text takes effect at once. SetShardReward is the one setter
 * that also touches a second field, the share icon.
 */
#pragma once

#include "data/identified_definition.h"
#include "data/overridable.h"
#include "metagame/records/common/local_annex.h"

// Forward declarations are enough, as the event holds just Def handles to both classes.
class Clan9PalaceMissionData;
class Clan9PalaceRewardData;

// One event of a clan's grid of nine missions.
class Clan9PalaceData final : public IdentifiedDefinition, public IOverridable {
 public:
  // What all members get once the clan has the score.
  struct ShardRewardConfig {
    int score = 0;
    LocalAnnex reward;
    FIELDS(score, reward)
  };

  const std::string& StarTime() const { return _starTime; }
  // The text is not checked here; one that is no date shows up only as an empty StarDateTime.
  void SetStarTime(std::string value) { _starTime.Override(std::move(value)); }
  // In UTC; none for a text that is no date.
  std::optional<DateTime> StarDateTime() const;
  int DurationHours() const { return _durationHours; }
  void SetDurationHours(int value) { _durationHours.Override(value); }
  int ClaimRankRewardHours() const { return _claimRankRewardHours; }
  void SetClaimRankRewardHours(int value) { _claimRankRewardHours.Override(value); }
  int LimitMemberNum() const { return _limitMemberNum; }
  void SetLimitMemberNum(int value) { _limitMemberNum.Override(value); }
  int LimitScore() const { return _limitScore; }
  void SetLimitScore(int value) { _limitScore.Override(value); }
  int ShareLimit() const { return _shareLimit; }
  void SetShareLimit(int value) { _shareLimit.Override(value); }
  int MissionLimit() const { return _missionLimit; }
  void SetMissionLimit(int value) { _missionLimit.Override(value); }

  // Neither the missions nor the group rewards have a setter, unlike the other settings of the
  // event.
  const std::vector<Def<Clan9PalaceMissionData>>& Clan9PalaceMissions() const {
    return _clan9PalaceMissions;
  }
  const std::vector<Def<Clan9PalaceRewardData>>& Clan9PalaceReward() const {
    return _clan9PalaceReward;
  }
  const std::vector<LocalAnnex>& ScoreRank() const { return _scoreRank; }
  void SetScoreRank(std::optional<std::vector<LocalAnnex>> value) {
    _scoreRank.Override(std::move(value));
  }

  const ShardRewardConfig& ShardReward() const { return _shardReward; }
  // The icon follows the reward's headline, which should be a chest.
  void SetShardReward(ShardRewardConfig config);
  // Keeps its former picture when the new reward is empty, is headed by something other than a
  // chest, or has no item in its first entry.
  const Asset<Sprite>& ShareIcon() const { return _shareIcon; }

 private:
  OverridableUnlessEmpty<std::string> _starTime;
  Overridable<int> _durationHours, _claimRankRewardHours, _limitMemberNum, _limitScore;
  Overridable<int> _shareLimit, _missionLimit;
  std::vector<Def<Clan9PalaceMissionData>> _clan9PalaceMissions;
  std::vector<Def<Clan9PalaceRewardData>> _clan9PalaceReward;
  Overridable<std::vector<LocalAnnex>> _scoreRank;
  Overridable<ShardRewardConfig> _shardReward;
  // A plain field, not an Overridable: SetShardReward assigns it directly.
  Asset<Sprite> _shareIcon;
  FIELDS_AND(IdentifiedDefinition, _starTime, _durationHours, _claimRankRewardHours,
             _limitMemberNum, _limitScore, _shareLimit, _missionLimit, _clan9PalaceMissions,
             _clan9PalaceReward, _scoreRank, _shardReward, _shareIcon)
};
