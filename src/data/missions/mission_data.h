/*
 * Holds daily missions in two layers: a definition with the picture, target screen and rewards,
 * and an item that adds the counters and the collected flag. `CreateItem` makes an item from its
 * definition, and the item reaches back through `Data` for what it doesn't store itself, such as
 * the description and the reward value. The rewards are overridable, so their getters answer with
 * the override if one is set and with the authored value otherwise. The item's two comparers
 * differ in whether more progress also counts as equal.
 */
#pragma once

#include "data/item.h"
#include "data/missions/described_mission.h"
#include "data/overridable.h"
#include "metagame/records/common/item_amount.h"
#include "metagame/records/common/local_annex.h"

class MissionItem;

// A kind of daily mission.
class MissionData final : public DescribedMission {
 public:
  using Item = MissionItem;
  enum class Progression { Additive, OneTime };
  enum class GotoScreen {
    Upgrade,
    Challenge,
    ModeSelect,
    TaskProgress,
    FreeForAll,
    Conquest,
    DeathMatch
  };

  std::shared_ptr<MissionItem> CreateItem();

  const Asset<engine::Sprite>& Sprite() const { return _rewardSprite; }
  Progression ProgressionType() const { return _progressionType; }
  GotoScreen MissionGotoScreen() const { return _gotoScreen; }

  int RewardValue() const { return _rewardValue; }
  // Takes a plain int, so each call sets an override, zero included: `SetRewardValue(0)` gives 0
  // even if 50 was authored. The other int setters here do the same.
  void SetRewardValue(int value) { _rewardValue.Override(value); }
  int Score() const { return _score; }
  void SetScore(int value) { _score.Override(value); }
  int SoftCurrencyReward() const { return _softCurrencyReward; }
  void SetSoftCurrencyReward(int value) { _softCurrencyReward.Override(value); }
  int TechTreePoints() const { return _techTreePoints; }
  void SetTechTreePoints(int value) { _techTreePoints.Override(value); }
  int HardCurrencyReward() const { return _hardCurrencyReward; }
  void SetHardCurrencyReward(int value) { _hardCurrencyReward.Override(value); }
  int Energy() const { return _energy; }
  void SetEnergy(int value) { _energy.Override(value); }
  // The reference points at the authored or the overriding list, so don't hold it across
  // `SetAmmos`, which can replace or destroy the latter.
  const std::vector<HandlerResponses::ItemAmount>& Ammos() const { return _ammos; }
  // No value brings back the authored list, while an empty list is an override and leaves `Ammos`
  // empty. `SetChest` and `SetRewards` work alike.
  void SetAmmos(std::optional<std::vector<HandlerResponses::ItemAmount>> value) {
    _ammos.Override(std::move(value));
  }
  const std::vector<std::string>& Chest() const { return _chests; }
  void SetChest(std::optional<std::vector<std::string>> value) {
    _chests.Override(std::move(value));
  }
  const LocalAnnex& Rewards() const { return _rewards; }
  void SetRewards(std::optional<LocalAnnex> value) { _rewards.Override(std::move(value)); }

 private:
  Asset<engine::Sprite> _rewardSprite;
  Progression _progressionType = Progression::Additive;
  GotoScreen _gotoScreen = GotoScreen::ModeSelect;
  Overridable<int> _rewardValue, _score, _softCurrencyReward, _techTreePoints;
  Overridable<int> _hardCurrencyReward, _energy;
  Overridable<std::vector<HandlerResponses::ItemAmount>> _ammos;
  Overridable<std::vector<std::string>> _chests;
  Overridable<LocalAnnex> _rewards;
  FIELDS_AND(DescribedMission, _rewardSprite, _progressionType, _gotoScreen, _rewardValue, _score,
             _softCurrencyReward, _techTreePoints, _hardCurrencyReward, _energy, _ammos, _chests,
             _rewards)
};

// A daily mission that the server has handed out.
class MissionItem final : public DataItem, public MissionProgress {
 public:
  // Whether `a` is the same mission as `b`, with the same or more progress. This is not symmetric,
  // so it can't be used as an equality in sets and maps.
  struct Comparer {
    static bool Equals(const MissionItem& a, const MissionItem& b) {
      return a.Equals(b) || a.EqualsAndProgressed(b);
    }
  };
  struct EqualityComparer {
    static bool Equals(const MissionItem& a, const MissionItem& b) { return a.Equals(b); }
  };

  explicit MissionItem(Def<MissionData> data) : DataItem(std::move(data)) {}

  // Raises the last progress of `a` to that of `b`, if they are the same mission.
  static void UpdateLastProgress(MissionItem& a, const MissionItem& b);

  Def<MissionData> Data() const { return DataAs<MissionData>(); }
  // Below a progress of 1 the bar shows, and from 1 on the reward can be collected; once it is
  // collected, both this and `ShowProgressBar` are false.
  bool CanCollect() const override { return !RewardCollected && Progress() >= 1; }
  bool Collected() const override { return RewardCollected; }
  bool ShowProgressBar() const override { return !RewardCollected && Progress() < 1; }

  bool Equals(const MissionItem& other) const;
  bool EqualsAndProgressed(const MissionItem& other) const;
  bool EqualsProgressedAndJustCollected(const MissionItem& other) const;
  std::string ToString() const override;

  int CurrentAttribute = 0, GoalAttribute = 0;
  bool RewardCollected = false;
};
