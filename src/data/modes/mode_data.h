/*
 * Describes a game mode and lets its costs, times, unlock level, tournament and maps be overridden
 * at run time. The authored value stays beside each override; the getters of `ModeData` answer
 * with whichever is in force, while those of the nested rules give the authored times. `PlayData`
 * builds its match rules from the kind and times here, once, so a time override must be set before
 * that first use to count there.
 */
#pragma once

#include <vector>

#include "data/identified_definition.h"
#include "data/modes/game_rules.h"
#include "data/overridable.h"

// A game mode: its kind, times and costs, and the maps that it may be played on.
class ModeData final : public IdentifiedDefinition,
                       public ITitled,
                       public ILevelUnlockable,
                       public IOverridable {
 public:
  struct ModeRules {
    // As authored; the mode's own getters know the overrides.
    int BattleTimeSeconds() const { return _battleTimeSeconds.Authored(); }
    // Changes the value beneath any override: with an override of 240,
    // `ModeData::BattleTimeSeconds` goes on returning 240.
    void SetBattleTimeSeconds(int seconds) { _battleTimeSeconds.SetAuthored(seconds); }
    int WaitTimeSeconds() const { return _waitTimeSeconds.Authored(); }
    void SetWaitTimeSeconds(int seconds) { _waitTimeSeconds.SetAuthored(seconds); }

    // The defaults are a battle of 180 seconds and no wait.
    Overridable<int> _battleTimeSeconds = 180, _waitTimeSeconds;
    FIELDS(_battleTimeSeconds, _waitTimeSeconds)
  };

  TankNetwork::GameMode GameMode() const { return _gameMode; }
  const ModeRules& Rules() const { return _rules; }
  // `IsTeams` looks at the mode alone, so the times can be passed as zeros.
  bool IsTeam() const { return TankNetwork::GameRulesInfo(_gameMode, 0, 0).IsTeams(); }
  std::optional<int> Tier() const { return _tier; }
  int MaxPlayers() const { return _maxPlayers; }
  bool ClanWarSyncBattle() const { return _clanWarSyncBattle; }

  std::string Title() const override { return _title.GetLocalized(); }
  std::string Goal() const { return _goal.GetLocalized(); }
  std::vector<LocalizationKey> RuleDescriptions(bool squad) const {
    return squad ? _squadRuleDescriptions : _ruleDescriptions;
  }
  const Asset<Sprite>& Thumbnail() const { return _thumbnail; }
  const Asset<Sprite>& SelectModeBg() const { return _selectModeBg; }

  // What this player pays: less for a VIP.
  int EnergyCost() const;
  // Sets the price before any VIP discount. `EnergyCost` takes that off at each call, so it can
  // return less than was set here.
  void SetEnergyCost(int cost) { _energyCost.Override(cost); }
  int HardCurrency() const { return _hardCurrency; }
  void SetHardCurrency(int cost) { _hardCurrency.Override(cost); }
  Def<PlayerLevelData> UnlockedLevel() const override { return _unlockedLevel; }
  void SetUnlockedLevel(Def<PlayerLevelData> level) { _unlockedLevel.Override(std::move(level)); }
  const Def<TournamentData>& Tournament() const { return _tournament; }
  void SetTournament(Def<TournamentData> tournament) {
    _tournament.Override(std::move(tournament));
  }
  const std::vector<Def<MapSceneData>>& PossibleMaps() const { return _possibleMaps; }
  // Replaces the whole list, and an empty one counts, leaving the mode with no possible maps; this
  // setter can't bring the authored list back.
  void SetPossibleMaps(std::vector<Def<MapSceneData>> maps) {
    _possibleMaps.Override(std::move(maps));
  }
  int BattleTimeSeconds() const { return _rules._battleTimeSeconds; }
  void SetBattleTimeSeconds(int seconds) { _rules._battleTimeSeconds.Override(seconds); }
  int WaitTimeSeconds() const { return _rules._waitTimeSeconds; }
  void SetWaitTimeSeconds(int seconds) { _rules._waitTimeSeconds.Override(seconds); }

  void Check(ContentCheck& check) const override;

 private:
  TankNetwork::GameMode _gameMode{};
  ModeRules _rules;
  Overridable<Def<TournamentData>> _tournament;
  Overridable<std::vector<Def<MapSceneData>>> _possibleMaps;
  Overridable<int> _energyCost, _hardCurrency;
  int _maxPlayers = 8;
  Overridable<Def<PlayerLevelData>> _unlockedLevel;
  LocalizationKey _title, _goal;
  bool _clanWarSyncBattle = false;
  std::optional<int> _tier;
  std::vector<LocalizationKey> _ruleDescriptions, _squadRuleDescriptions;
  Asset<Sprite> _thumbnail, _selectModeBg;
  FIELDS_AND(IdentifiedDefinition, _gameMode, _rules, _tournament, _possibleMaps, _energyCost,
             _hardCurrency, _maxPlayers, _unlockedLevel, _title, _goal, _clanWarSyncBattle, _tier,
             _ruleDescriptions, _squadRuleDescriptions, _thumbnail, _selectModeBg)
};
