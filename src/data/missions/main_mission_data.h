/*
 * Describes one link of the main chain of missions, whose values can mostly be overridden. The
 * plain getters give the value in force, while DescriptionWithParams goes back to the authored
 * one. How the condition is read depends on the type: for a rank mission it is the rank's id as
 * text.
 */
#pragma once

#include "data/missions/described_mission.h"
#include "data/overridable.h"
#include "metagame/records/common/local_annex.h"

// RANK and UNLOCKTANK put a parameter of their own into the description; the other types use the
// caller's.
enum class MainMissionType {
  NONE,
  ALL,
  CLANDONATE,
  BATTLEPERSONAL,
  BATTLERESOURCE,
  BATTLESTRONGHOLD,
  BATTLETEAM,
  BATTLEPACK,
  BULLET,
  DRAW,
  EXPEDITE,
  FREEITEM,
  LEGIONJOIN,
  RANK,
  UNLOCKSKILL,
  UNLOCKTANK,
  UPGRADEEQUIP,
  UPGRADELEVEL,
  USEPROP,
  WIN,
  TOTALBATTLES
};

// A link of the main chain of missions.
class MainMissionData final : public DescribedMission {
 public:
  using MainMissionType = ::MainMissionType;
  // The number itself goes into the description, so the order matters: with `none` first, tier3 is
  // shown as 3.
  enum class TankTier { none, tier1, tier2, tier3, tier4, tier5, tier6, tier7 };

  // A mission for a rank or for a tank names its authored one instead.
  std::string DescriptionWithParams(const FormatArguments& parameters) const override;

  int Index() const { return _index; }
  void SetIndex(int value) { _index.Override(value); }
  int Target() const { return _target; }
  void SetTarget(int value) { _target.Override(value); }
  MainMissionType MissionType() const { return _type; }
  void SetMissionType(MainMissionType value) { _type.Override(value); }
  TankTier UnlockTankTier() const { return _tankTier; }
  void SetUnlockTankTier(TankTier value) { _tankTier.Override(value); }
  const std::string& Condition() const { return _condition; }
  void SetCondition(std::optional<std::string> value) { _condition.Override(std::move(value)); }
  const LocalAnnex& Reward() const { return _reward; }
  void SetReward(std::optional<LocalAnnex> value) { _reward.Override(std::move(value)); }
  const Def<ChestData>& GetChestData() const { return _chestData; }
  ::UniqueId GetChestDataId() const;

 private:
  Overridable<int> _index, _target;
  OverridableUnlessEmpty<MainMissionType> _type;
  OverridableUnlessEmpty<TankTier> _tankTier;
  Overridable<std::string> _condition;
  Overridable<LocalAnnex> _reward;
  // Has neither an override nor a setter, unlike the values above.
  Def<ChestData> _chestData;
  FIELDS_AND(DescribedMission, _index, _target, _type, _tankTier, _condition, _reward, _chestData)
};
