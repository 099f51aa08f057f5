// What tournaments and teams pay, by position and by tier.
#pragma once

#include "data/identified_definition.h"
#include "data/overridable.h"
#include "metagame/records/common/local_annex.h"

// Both are only referred to through Def here, so their full definitions are not needed.
class MedalData;
class TankTokenData;

// The reward of the positions from one to another, both included.
class PositionRangeData : public IdentifiedDefinition, public IOverridable {
 public:
  int FromPosition() const { return _fromPosition; }
  void SetFromPosition(int value) { _fromPosition.Override(value); }
  // The position itself still gets the reward, so the next range has to start one later: 1 to 3 is
  // followed by 4.
  int ToPosition() const { return _toPosition; }
  void SetToPosition(int value) { _toPosition.Override(value); }

  // Runs the base's check and then compares the two ends. The tournament and team rewards inherit
  // it; an override there would have to call this one to keep the range checked.
  void Check(ContentCheck& check) const override;

 private:
  Overridable<int> _fromPosition, _toPosition;
  FIELDS_AND(IdentifiedDefinition, _fromPosition, _toPosition)
};

class TournamentRewardData final : public PositionRangeData {
 public:
  // Returned as stored, without a lookup by localization key.
  const std::string& Title() const { return _title; }
  const Def<MedalData>& Medal() const { return _medal; }
  void SetMedal(Def<MedalData> value) { _medal.Override(std::move(value)); }
  int HCReward() const { return _HCReward; }
  void SetHCReward(int value) { _HCReward.Override(value); }
  int SCReward() const { return _SCReward; }
  void SetSCReward(int value) { _SCReward.Override(value); }
  int ScoreReward() const { return _scoreReward; }
  void SetScoreReward(int value) { _scoreReward.Override(value); }
  // The chests' ids.
  const std::vector<std::string>& Chests() const { return _chests; }
  // Replaces the list as a whole; the optional lets a caller pass no list as distinct from an
  // empty one.
  void SetChests(std::optional<std::vector<std::string>> value) {
    _chests.Override(std::move(value));
  }

 private:
  std::string _title;
  OverridableUnlessEmpty<Def<MedalData>> _medal;
  Overridable<int> _HCReward, _SCReward, _scoreReward;
  Overridable<std::vector<std::string>> _chests;
  FIELDS_AND(PositionRangeData, _title, _medal, _HCReward, _SCReward, _scoreReward, _chests)
};

// Pays through a single annex, where the tournament reward has a separate field for each kind of
// payment.
class TeamRewardData final : public PositionRangeData {
 public:
  using ItemReward = TokenItemReward;

  const LocalAnnex& Annex() const { return _annex; }
  void SetAnnex(std::optional<LocalAnnex> value) { _annex.Override(std::move(value)); }

 private:
  Overridable<LocalAnnex> _annex;
  FIELDS_AND(PositionRangeData, _annex)
};

// Derives from DefinitionAsset directly, so its mapping uses FIELDS without a base, and it has no
// position range: a reward's place follows from its index in the list.
class TeamTierData final : public DefinitionAsset, public IOverridable {
 public:
  struct TeamTier {
    struct Item {
      Def<TankTokenData> data;
      int num = 0;
      FIELDS(data, num)
    };

    std::vector<Item> tokens;
    FIELDS(tokens)
  };

  int Tier() const { return _tier; }
  // The best place first.
  const std::vector<LocalAnnex>& Rewards() const { return _rewards; }
  // The caller has to keep the best place first. ToString takes the front as the first place and
  // the back as the last, so a reversed list would show its amounts the wrong way round.
  void SetRewards(std::optional<std::vector<LocalAnnex>> value) {
    _rewards.Override(std::move(value));
  }
  // The tokens of the last and of the first place: "5-20".
  std::string ToString() const override;

 private:
  int _tier = 0;
  Overridable<std::vector<LocalAnnex>> _rewards;
  FIELDS(_tier, _rewards)
};
