#pragma once

#include <vector>

#include "data/changes.h"
#include "data/definition_list.h"
#include "data/identified_definition.h"
#include "data/overridable.h"

// What reaching a rank gives. The accessors read and write the authored values.
struct RankUpRewards {
  int HardCurrency() const { return hardCurrency.Authored(); }
  void SetHardCurrency(int amount) { hardCurrency.SetAuthored(amount); }
  int SoftCurrency() const { return softCurrency.Authored(); }
  void SetSoftCurrency(int amount) { softCurrency.SetAuthored(amount); }
  int GlobalTech() const { return globalTech.Authored(); }
  void SetGlobalTech(int amount) { globalTech.SetAuthored(amount); }
  bool FullEnergy() const { return fullEnergy.Authored(); }
  void SetFullEnergy(bool full) { fullEnergy.SetAuthored(full); }
  const std::vector<Def<ChestData>>& ChestRewards() const { return chestRewards.Authored(); }
  void SetChestRewards(std::vector<Def<ChestData>> chests) {
    chestRewards.SetAuthored(std::move(chests));
  }
  void AddChestReward(Def<ChestData> chest);

  Overridable<int> hardCurrency = 2, softCurrency, globalTech;
  Overridable<bool> fullEnergy = true;
  Overridable<std::vector<Def<ChestData>>> chestRewards;
  FIELDS(hardCurrency, softCurrency, globalTech, fullEnergy, chestRewards)
};

// A military rank, which the player's total battle score reaches. A major rank opens a group; the
// ones that follow it are its further grades.
class RankData final : public IdentifiedDefinition,
                       public ITitled,
                       public IRewards,
                       public IOverridable {
 public:
  using IUnlockable = IRankUnlockable;

  // With the grade behind them, in grey.
  std::string Title() const override { return WithGrade(_title); }
  std::string Abbreviation() const { return WithGrade(_abbreviation); }
  std::string TitleWithoutGrade() const { return _title.GetLocalized(); }
  std::string AbbreviationWithoutGrade() const { return _abbreviation.GetLocalized(); }
  const Asset<engine::Sprite>& Sprite() const { return _sprite; }
  bool IsMajorRank() const { return _majorRank; }
  bool FreeEnergy() const { return _freeEnergy; }

  // 1 for a major rank, else the number that the asset's name ends in, or 0.
  int GradeNumber() const;
  int GradeInt() const { return GradeNumber(); }
  std::string Grade() const;
  // The position among all ranks, or -1.
  int LevelNumber() const;
  // The position of the major rank that opens the group of the player's rank, not of this one.
  int BigLevelRankNumber() const;
  std::vector<Def<TankData>> UnlockedTanks() const;

  int64_t ScoreNeeded() const { return _scoreNeeded; }
  void SetScoreNeeded(int64_t score) { _scoreNeeded.Override(score); }
  int HardCurrencyReward() const { return _rankUpRewards.hardCurrency; }
  void SetHardCurrencyReward(int amount) { _rankUpRewards.hardCurrency.Override(amount); }
  int SoftCurrencyReward() const { return _rankUpRewards.softCurrency; }
  void SetSoftCurrencyReward(int amount) { _rankUpRewards.softCurrency.Override(amount); }
  int GlobalTechCurrencyReward() const { return _rankUpRewards.globalTech; }
  void SetGlobalTechCurrencyReward(int amount) { _rankUpRewards.globalTech.Override(amount); }
  bool FullFuel() const { return _rankUpRewards.fullEnergy; }
  void SetFullFuel(bool full) { _rankUpRewards.fullEnergy.Override(full); }
  const std::vector<Def<ChestData>>& ChestsReward() const { return _rankUpRewards.chestRewards; }
  void SetChestsReward(std::optional<std::vector<Def<ChestData>>> chests) {
    _rankUpRewards.chestRewards.Override(std::move(chests));
  }
  // What the profile is credited with: the authored amounts, whatever the configuration says.
  ProfileChanges Rewards() const override;

  int CompareTo(const RankData& other) const {
    return ThreeWay(ScoreNeeded(), other.ScoreNeeded());
  }
  auto operator<=>(const RankData& other) const { return CompareTo(other) <=> 0; }

  void Check(ContentCheck& check) const override;

 private:
  std::string WithGrade(const LocalizationKey& key) const;

  Asset<engine::Sprite> _sprite;
  LocalizationKey _title, _abbreviation;
  Overridable<int64_t> _scoreNeeded;
  bool _freeEnergy = false, _majorRank = false;
  RankUpRewards _rankUpRewards;
  FIELDS_AND(IdentifiedDefinition, _sprite, _title, _abbreviation, _scoreNeeded, _freeEnergy,
             _majorRank, _rankUpRewards)
};

class RankDataCollection : public DefinitionLadder<RankData> {
 public:
  using DefinitionLadder::DefinitionLadder;

  // None below the first rank.
  Def<RankData> GetByScore(int score) const { return LastReached(&RankData::ScoreNeeded, score); }
  Def<RankData> GetNextMajor(const Def<RankData>& rank) const {
    return Nearest(rank, +1, &RankData::IsMajorRank);
  }
  Def<RankData> GetPrevMajor(const Def<RankData>& rank) const {
    return Nearest(rank, -1, &RankData::IsMajorRank);
  }
};
