/*
 * Defines a clan's weekly mission in two parts: the authored curves and weekday, and the running
 * state that the item keeps. CreateItem with the server's answer fills an item in. Level, the
 * targets, the rewards and completion are worked out from the accumulated progress on each call.
 * BeginClaimIsoWeekday splits the week into contributing and collecting, and the times left count
 * from the week of LastAssignmentDate, so that date must be set before they are asked for.
 */
#pragma once

#include "data/item.h"
#include "data/missions/described_mission.h"
#include "data/overridable.h"
#include "metagame/records/fwd.h"

// Declared ahead, since the definition names its item while the item's inline methods need the
// complete definition.
class ClanMissionItem;

// A goal that a whole clan pushes for a week. The targets and rewards of its levels grow by
// A * level * level + B * level + C.
class ClanMissionData final : public DescribedMission {
 public:
  using Item = ClanMissionItem;

  // Gives an item with no progress and default dates; its times mean nothing until
  // LastAssignmentDate is set.
  std::shared_ptr<ClanMissionItem> CreateItem();
  std::shared_ptr<ClanMissionItem> CreateItem(const HandlerResponses::ClanMissions& missionJson);

  const Asset<engine::Sprite>& Sprite() const { return _rewardSprite; }
  // Stands beside what each member has done.
  const Asset<engine::Sprite>& DeedSprite() const { return _deedSprite; }
  int AProgressEquationCoefficient() const { return _aProgressEquationCoefficient; }
  // Items read the coefficients through Data() and follow an override on the next call. The
  // attributes and the bar, however, keep what CreateItem worked out.
  void SetAProgressEquationCoefficient(int value) { _aProgressEquationCoefficient.Override(value); }
  int BProgressEquationCoefficient() const { return _bProgressEquationCoefficient; }
  void SetBProgressEquationCoefficient(int value) { _bProgressEquationCoefficient.Override(value); }
  int CProgressEquationCoefficient() const { return _cProgressEquationCoefficient; }
  void SetCProgressEquationCoefficient(int value) { _cProgressEquationCoefficient.Override(value); }
  int ARewardEquationCoefficient() const { return _aRewardEquationCoefficient; }
  void SetARewardEquationCoefficient(int value) { _aRewardEquationCoefficient.Override(value); }
  int BRewardEquationCoefficient() const { return _bRewardEquationCoefficient; }
  void SetBRewardEquationCoefficient(int value) { _bRewardEquationCoefficient.Override(value); }
  int CRewardEquationCoefficient() const { return _cRewardEquationCoefficient; }
  void SetCRewardEquationCoefficient(int value) { _cRewardEquationCoefficient.Override(value); }
  int MaxMissionLevel() const { return _maxMissionLevel; }
  void SetMaxMissionLevel(int value) { _maxMissionLevel.Override(value); }
  // The day on which contributing ends and collecting begins: 1 is Monday, 7 Sunday.
  int BeginClaimIsoWeekday() const { return _beginClaimIsoWeekday; }
  void SetBeginClaimIsoWeekday(int value) { _beginClaimIsoWeekday.Override(value); }

  void Check(ContentCheck& check) const override;

 private:
  Asset<engine::Sprite> _rewardSprite, _deedSprite;
  Overridable<int> _aProgressEquationCoefficient, _bProgressEquationCoefficient;
  Overridable<int> _cProgressEquationCoefficient, _aRewardEquationCoefficient;
  Overridable<int> _bRewardEquationCoefficient, _cRewardEquationCoefficient, _maxMissionLevel;
  Overridable<int> _beginClaimIsoWeekday;
  FIELDS_AND(DescribedMission, _rewardSprite, _deedSprite, _aProgressEquationCoefficient,
             _bProgressEquationCoefficient, _cProgressEquationCoefficient,
             _aRewardEquationCoefficient, _bRewardEquationCoefficient, _cRewardEquationCoefficient,
             _maxMissionLevel, _beginClaimIsoWeekday)
};

// The running mission. Its week is that of `LastAssignmentDate`.
class ClanMissionItem final : public DataItem, public MissionProgress {
 public:
  explicit ClanMissionItem(Def<ClanMissionData> data) : DataItem(std::move(data)) {}

  // Numbers the days as BeginClaimIsoWeekday does, so the two can be compared.
  static int Iso8601WeekDay(DateTime date);

  Def<ClanMissionData> Data() const { return DataAs<ClanMissionData>(); }

  // How many targets have been reached.
  int Level() const;
  // Counts from 0: index 0 holds the target that leads to level 1. A level outside the range is
  // clamped to the nearest one.
  int GetLevelTarget(int level) const;
  // Level 0 needs its own case, because index -1 would be clamped to the first target, which has
  // not been reached yet.
  int GetLastTarget() const { return Level() == 0 ? 0 : GetLevelTarget(Level() - 1); }
  // At the top level this is the last target again, as the index is clamped.
  int GetNextTarget() const { return GetLevelTarget(Level()); }
  bool IsComplete() const { return Level() >= Data()->MaxMissionLevel(); }
  bool HasNextLevel() const { return !IsComplete(); }

  int GetReward(int64_t level) const;
  int GetReward() const { return GetReward(Level()); }
  int GetRewardGold(int level) const { return GetReward(level); }
  // Widened before adding, so that 1 more than the largest int does not overflow.
  int NextLevelReward() const { return GetReward(int64_t{Level()} + 1); }
  int GetCurrentLevelRewardIncrement() const;

  bool UserContributed() const { return UserContribution != 0; }
  bool CanContribute() const { return IsContributionTime() && !IsComplete(); }
  // The server's flag decides, not the phase of the week.
  bool CanCollect() const override { return CanClaim; }
  bool Collected() const override { return RewardCollected; }
  bool ShowProgressBar() const override { return CanContribute(); }

  // With weekday 5 this counts down to Friday 00:00, four days after Monday, and is negative
  // afterwards.
  TimeSpan TimeLeftToContribute() const { return Until(Data()->BeginClaimIsoWeekday() - 1.0); }
  // Seven days after Monday 00:00 is the start of the next week.
  TimeSpan TimeToNextMission() const { return Until(7); }
  // The time that is left of the present phase.
  TimeSpan TimeRemaining() const {
    return IsContributionTime() ? TimeLeftToContribute() : TimeToNextMission();
  }
  bool IsContributionTime() const { return TimeLeftToContribute() >= TimeSpan::Zero(); }
  // True during the first two seconds of the time for collecting.
  bool EnteredCollectionTime() const;
  bool GotMissionDataDuringGrindPhase() const;

  std::string ToString() const override;

  // The first fixes the week that the times count from; the second records when the server's
  // answer was taken in.
  DateTime LastAssignmentDate, LastReceivedMissionDate;
  // Until adds this to the device's UTC time. CreateItem does not set it.
  TimeSpan ServerTimeOffset;
  ::UniqueId ClanId;
  int AccumulatedProgress = 0, UserContribution = 0;
  // The progress within the present level, and how much that level needs.
  int CurrentAttribute = 0, GoalAttribute = 0, LastCurrentAttribute = 0, LastGoalAttribute = 0;
  bool CanClaim = false, RewardCollected = false, CollectResponseFail = false;
  bool NeedHardSetup = false, ForceShow = false;

 private:
  // Time left to a point that many days after Monday 00:00 of the mission's week; negative once it
  // has passed.
  TimeSpan Until(double daysIntoWeek) const;
};
