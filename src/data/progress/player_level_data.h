/*
 * Defines the player levels and finds the one that a number of battles has reached. Levels are
 * ordered by the battles they need, not by their number, and the lookup uses the same measure. The
 * battles needed should therefore rise with the level number.
 */
#pragma once

#include "data/changes.h"
#include "data/definition_list.h"
#include "data/identified_definition.h"
#include "data/overridable.h"
#include "metagame/records/common/local_annex.h"

// A level, which the number of battles fought reaches.
class PlayerLevelData final : public IdentifiedDefinition,
                              public ITitled,
                              public IRewards,
                              public IOverridable {
 public:
  using IUnlockable = ILevelUnlockable;
  using LocalAnnex = HandlerResponses::Email::LocalAnnex;

  // The level number goes into the localized text, so overriding the level changes the title too.
  std::string Title() const override { return _title.GetLocalized(Level()); }

  int Level() const { return _level; }
  void SetLevel(int level) { _level.Override(level); }
  int BattlesNeeded() const { return _battlesNeeded; }
  // Changes the order of the levels as well, since `CompareTo` reads this value.
  void SetBattlesNeeded(int battles) { _battlesNeeded.Override(battles); }
  const LocalAnnex& Reward() const { return _reward; }
  void SetReward(std::optional<LocalAnnex> reward) { _reward.Override(std::move(reward)); }
  // Beside the `Reward`, every level fills the energy up.
  ProfileChanges Rewards() const override { return {std::make_shared<EnergyChange>(true)}; }

  int CompareTo(const PlayerLevelData& other) const {
    return ThreeWay(BattlesNeeded(), other.BattlesNeeded());
  }
  auto operator<=>(const PlayerLevelData& other) const { return CompareTo(other) <=> 0; }

  void Check(ContentCheck& check) const override;

 private:
  LocalizationKey _title;
  Overridable<int> _level, _battlesNeeded;
  Overridable<LocalAnnex> _reward;
  FIELDS_AND(IdentifiedDefinition, _title, _level, _battlesNeeded, _reward)
};

class PlayerLevelDataCollection : public DefinitionLadder<PlayerLevelData> {
 public:
  using DefinitionLadder::DefinitionLadder;

  // None below the first level.
  Def<PlayerLevelData> GetByBattles(int battles) const {
    // If levels need 0, 10 and 30 battles, 12 battles give the one that needs 10.
    return LastReached(&PlayerLevelData::BattlesNeeded, battles);
  }
};
