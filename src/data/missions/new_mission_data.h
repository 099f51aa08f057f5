/*
 * Describes a mission by type, target, trigger, refresh flag and rewards, each authored in content
 * and replaceable at run time. The getters answer with the value in force, whereas `GoToScreen`
 * looks at the authored type and trigger, so overriding either leaves the destination as it was.
 * The id can be replaced too, but through a plain field beside the authored ones.
 */
#pragma once

#include "data/missions/mission_data.h"
#include "data/missions/mission_destination.h"

// NONE must keep the zero value, because `OverridableUnlessEmpty` takes a zero enumerator as no
// override.
enum class NewMissionType {
  NONE,
  NEWBUILDTANKSOLT,
  NEWCLAIMSEVEN,
  NEWADDCLAN,
  NEWADDPERSONA,
  NEWADDTEAM,
  NEWADDSTRONGHOLD,
  NEWADDCHALLENGE,
  NEWKILLTANK,
  NEWBATTLE,
  NEWMODEVICTORY,
  NEWCONTINUOUSKILLING,
  NEWMVPKILL,
  NEWREVENGE,
  NEWCRITICALHIT,
  NEWUPGRADETANK,
  NEWUPGRADETECH,
  NEWOPENCHEST,
  NEWFREECLAIMCHEST,
  NEWADDTOWER,
  NEWUSEPROP,
  NEWUSEAMMO,
  NEWKILL,
  NEWHASTANK,
  NEWGETCHALLENGE,
  NEWCHEST,
  NEWPERSONALVICTORY,
  NEWTEAMVICTORY,
  NEWSTRONGHOLDVICTORY,
  NEWCHALLENGEVICTORY,
  NEWACCUMULATESOFT,
  NEWOPENSENIORCHEST,
  NEWWATCHADS,
  NEWEQUIPTANKBATTLE,
  NEWBATTLERANK,
  NEWCOMPLETE,
  NEWAPPLYCLANHELP,
  NEWRECHARGE,
  NEWLEAGUE,
  NEWMILITARY
};

// A mission of the categories "normal", "senior", "level" and "military".
class NewMissionData final : public DescribedMission {
 public:
  using NewMissionType = ::NewMissionType;

  ::UniqueId UniqueId() const override {
    return _idOverride.IsEmpty() ? DescribedMission::UniqueId() : _idOverride;
  }
  // An empty id undoes an earlier replacement, as `UniqueId` then falls back to the inherited id.
  void SetUniqueId(::UniqueId id) { _idOverride = id; }
  std::string Name() const override { return _name; }
  void SetName(std::string value) { _name.Override(std::move(value)); }
  std::string DescriptionFunction(const FormatArguments& parameters) const {
    return DescriptionWithParams(parameters);
  }

  NewMissionType MissionType() const { return _type; }
  // NONE doesn't become the type: it drops any earlier override, so the authored type counts
  // again.
  void SetMissionType(NewMissionType value) { _type.Override(value); }
  int Target() const { return _target; }
  void SetTarget(int value) { _target.Override(value); }
  int Trigger() const { return _trigger; }
  void SetTrigger(int value) { _trigger.Override(value); }
  bool Refresh() const { return _refresh; }
  // False is a real override here, unlike NONE for the type, so an authored true can be turned
  // off.
  void SetRefresh(bool value) { _refresh.Override(value); }
  const LocalAnnex& Rewards() const { return _rewards; }
  void SetRewards(std::optional<LocalAnnex> value) { _rewards.Override(std::move(value)); }

  // To where the mission can be advanced. It goes by the authored type, as the description does.
  void GoToScreen() const;
  // For the first equipped tank that can be upgraded, or else the first of all.
  static void OpenUpgradeTankScreen() { OpenUpgradeStore(UpgradeTab::UpgradeParts); }
  static void OpenTechTreeScreen() { OpenUpgradeStore(UpgradeTab::TechTree); }

 private:
  static void OpenUpgradeStore(UpgradeTab tab);

  ::UniqueId _idOverride;
  Overridable<std::string> _name;
  OverridableUnlessEmpty<NewMissionType> _type;
  Overridable<int> _target, _trigger;
  Overridable<bool> _refresh;
  Overridable<LocalAnnex> _rewards;
  MissionData::GotoScreen _gotoScreen = MissionData::GotoScreen::ModeSelect;
  FIELDS_AND(DescribedMission, _name, _type, _target, _trigger, _refresh, _rewards, _gotoScreen)
};
