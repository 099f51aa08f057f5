/*
 * Describes medals and a championship variant that carries a name and a tier of its own. Code that
 * holds a plain medal still gets the championship's name, because `Name` is virtual.
 */
#pragma once

#include <vector>

#include "data/identified_definition.h"
#include "data/overridable.h"

// A medal for a result in a tournament, a championship or a league.
class MedalData : public IdentifiedDefinition, public ITitled, public IOverridable {
 public:
  std::string Title() const override { return _title.GetLocalized(); }
  const Asset<engine::Sprite>& Sprite() const { return _sprite; }
  // Links to other medals, with no check here against a medal that leads back to itself, so code
  // that follows them must not assume an end.
  const std::vector<Def<MedalData>>& ParentMedals() const { return _parentMedals; }
  bool ResetByLeague() const { return _resetByLeague; }
  void SetResetByLeague(bool reset) { _resetByLeague.Override(reset); }

 private:
  Asset<engine::Sprite> _sprite;
  LocalizationKey _title;
  Overridable<bool> _resetByLeague;
  std::vector<Def<MedalData>> _parentMedals;
  FIELDS_AND(IdentifiedDefinition, _sprite, _title, _resetByLeague, _parentMedals)
};

class ChampionshipMedalData final : public MedalData {
 public:
  // The championship's.
  std::string Name() const override { return championshipName; }
  // Replaces the stored name itself, unlike `SetResetByLeague`, which goes through an override.
  void SetName(std::string value) { championshipName = std::move(value); }
  int Tier() const { return tier; }
  void SetTier(int value) { tier = value; }

 private:
  std::string championshipName;
  int tier = 0;
  FIELDS_AND(MedalData, championshipName, tier)
};
