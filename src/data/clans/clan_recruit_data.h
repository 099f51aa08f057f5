/*
 * Holds the level range, the waiting days and the reward of the clan invitation. IsEnable reads
 * the getters each time it is called, so a value changed through a setter counts from the next
 * call on.
 */
#pragma once

#include "data/interfaces.h"
#include "data/overridable.h"
#include "metagame/records/common/local_annex.h"

// When the garage invites a player into a clan, and what joining pays.
class ClanRecruitData final : public DefinitionAsset, public IOverridable {
 public:
  bool IsEnable() const;
  int MinLevelUnlocked() const { return _minLevelUnlocked; }
  void SetMinLevelUnlocked(int value) { _minLevelUnlocked.Override(value); }
  int MaxLevelUnlocked() const { return _maxLevelUnlocked; }
  // Nothing here compares the two ends; a maximum below the minimum makes IsEnable false for every
  // level.
  void SetMaxLevelUnlocked(int value) { _maxLevelUnlocked.Override(value); }
  int DaysSinceInstall() const { return _daysSinceInstall; }
  void SetDaysSinceInstall(int value) { _daysSinceInstall.Override(value); }
  const LocalAnnex& Rewards() const { return _rewards; }
  void SetRewards(std::optional<LocalAnnex> value) { _rewards.Override(std::move(value)); }

 private:
  Overridable<int> _minLevelUnlocked, _maxLevelUnlocked, _daysSinceInstall;
  Overridable<LocalAnnex> _rewards;
  FIELDS(_minLevelUnlocked, _maxLevelUnlocked, _daysSinceInstall, _rewards)
};
