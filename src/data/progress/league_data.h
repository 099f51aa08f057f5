/*
 * Defines the leagues, a ladder to search them by and the rewards for places on a league's
 * leaderboard. Most numbers can be overridden at run time, and comparisons and lookups read them
 * through the getters, so an override affects those as well. A set of step rewards points to its
 * league, while the league knows nothing of its rewards.
 */
#pragma once

#include "data/definition_list.h"
#include "data/identified_definition.h"
#include "data/overridable.h"
#include "metagame/records/game_data/progress.h"

// A league: the points that it needs, and what its players earn for battles, pick-ups and clan
// help.
class LeagueData final : public IdentifiedDefinition, public ITitled, public IOverridable {
 public:
  // With the label that tells the leagues of one name apart: "Gold League II".
  std::string Title() const override;
  // May be empty, in which case `Title` adds neither the label nor the space before it.
  const std::string& DisplayLabel() const { return _displayLabel; }
  const Asset<engine::Sprite>& Sprite() const { return _spritePath; }
  const Asset<engine::Sprite>& NumberSprite() const { return _numberSpritePath; }

  int Level() const { return _level; }
  // The order of leagues follows this value, so a list sorted before the override may need sorting
  // again.
  void SetLevel(int value) { _level.Override(value); }
  int RewardWin() const { return _rewardWin; }
  // Also affects `GetByScore`, which searches by this reward, and the upper limit that `Check`
  // puts on the reward for a loss.
  void SetRewardWin(int value) { _rewardWin.Override(value); }
  int RewardLose() const { return _rewardLose; }
  void SetRewardLose(int value) { _rewardLose.Override(value); }
  int RewardDropSoft() const { return _rewardDropSoft; }
  void SetRewardDropSoft(int value) { _rewardDropSoft.Override(value); }
  int RewardDropHard() const { return _rewardDropHard; }
  void SetRewardDropHard(int value) { _rewardDropHard.Override(value); }
  int RewardDropScore() const { return _rewardDropScore; }
  void SetRewardDropScore(int value) { _rewardDropScore.Override(value); }
  int RewardDropGas() const { return _rewardDropGas; }
  void SetRewardDropGas(int value) { _rewardDropGas.Override(value); }
  int TechPointsLose() const { return _techPointsLose; }
  void SetTechPointsLose(int value) { _techPointsLose.Override(value); }
  int TechPointsWin() const { return _techPointsWin; }
  // `Check` holds the points for a loss to this value, so override the two together when lowering
  // it.
  void SetTechPointsWin(int value) { _techPointsWin.Override(value); }
  int MaxClanHelpRewardPerDay() const { return _maxClanHelpRewardPerDay; }
  void SetMaxClanHelpRewardPerDay(int value) { _maxClanHelpRewardPerDay.Override(value); }
  int ClanHelpReward() const { return _clanHelpReward; }
  void SetClanHelpReward(int value) { _clanHelpReward.Override(value); }
  int LevelScore() const { return _levelScore; }
  void SetLevelScore(int value) { _levelScore.Override(value); }

  // Compares levels alone: two different leagues of the same level count as equal here.
  int CompareTo(const LeagueData& other) const { return ThreeWay(Level(), other.Level()); }
  // Turns the sign of the number into an ordering. A hand-written `<=>` does not bring `==` with
  // it, so don't expect `==` to compare levels.
  auto operator<=>(const LeagueData& other) const { return CompareTo(other) <=> 0; }

  void Check(ContentCheck& check) const override;

 private:
  Asset<engine::Sprite> _spritePath, _numberSpritePath;
  LocalizationKey _title;
  std::string _displayLabel;
  Overridable<int> _level, _rewardWin, _rewardLose, _rewardDropSoft, _rewardDropHard,
      _rewardDropScore, _rewardDropGas, _techPointsLose, _techPointsWin, _maxClanHelpRewardPerDay,
      _clanHelpReward, _levelScore;
  FIELDS_AND(IdentifiedDefinition, _spritePath, _numberSpritePath, _title, _displayLabel, _level,
             _rewardWin, _rewardLose, _rewardDropSoft, _rewardDropHard, _rewardDropScore,
             _rewardDropGas, _techPointsLose, _techPointsWin, _maxClanHelpRewardPerDay,
             _clanHelpReward, _levelScore)
};

// Adds a search by reward to the ladder, whose constructors it takes over unchanged.
class LeagueDataCollection : public DefinitionLadder<LeagueData> {
 public:
  using DefinitionLadder::DefinitionLadder;

  // Despite its name, this finds a league by its reward for a win.
  Def<LeagueData> GetByScore(int rewardWin) const {
    // The win reward is matched here, not the level that `CompareTo` goes by. Passing a score or a
    // level would compile, as all are plain numbers, but find the wrong league.
    return LastReached(&LeagueData::RewardWin, rewardWin);
  }
};

// What the places of a league's leaderboard get at the end of a season.
class LeagueStepRewardData final : public DefinitionAsset, public IOverridable {
 public:
  using Step = HandlerResponses::Metagame::LeagueStepReward;

  const std::string& Name() const { return AssetName(); }
  const std::string& Title() const { return _title; }
  const std::vector<Step>& Datas() const { return _datas; }
  // Look a step up again after this call, since a pointer from `GetLeagueStepReward` refers into
  // the list that was in force before.
  void SetDatas(std::optional<std::vector<Step>> steps) { _datas.Override(std::move(steps)); }
  // Within this class `LeagueData` names this getter, so the type has to be written with the
  // leading `::`.
  const Def<::LeagueData>& LeagueData() const { return _leagueData; }
  void SetLeagueData(Def<::LeagueData> league) { _leagueData.Override(std::move(league)); }

  // Null when no range holds the position.
  const Step* GetLeagueStepReward(int position) const;

  void Check(ContentCheck& check) const override;

 private:
  std::string _title;
  Overridable<std::vector<Step>> _datas;
  OverridableUnlessEmpty<Def<::LeagueData>> _leagueData;
  FIELDS(_title, _datas, _leagueData)
};
