#pragma once

#include "data/item.h"
#include "data/overridable.h"
#include "data/rewards/reward_list.h"
#include "metagame/records/fwd.h"

class Clan9PalaceMissionData;
class Clan9PalaceRewardItem;

// What a group of the grid's missions pays once all of them are done.
class Clan9PalaceRewardData final : public IdentifiedDefinition, public IOverridable {
 public:
  using Item = Clan9PalaceRewardItem;
  enum class RewardState { Lock, CanCollet, HasCollet };

  // The reward's headline.
  static std::optional<PassportUtil::RewardEntry> GetRewardData(const LocalAnnex& reward);

  std::shared_ptr<Clan9PalaceRewardItem> CreateItem();
  std::shared_ptr<Clan9PalaceRewardItem> CreateItem(
      const HandlerResponses::ClanMissions9Palace& result);

  const Asset<engine::Sprite>& Sprite() const { return _taskSprite; }
  const LocalAnnex& Reward() const { return _reward; }
  // The picture follows the headline.
  void SetReward(LocalAnnex reward);

  std::vector<::UniqueId> TargetMissions() const;
  // Skips unknown ids, and does nothing while the clan rules list no missions.
  void SetTargetMissions(const std::vector<::UniqueId>& ids);

 private:
  RewardState StateIn(const HandlerResponses::ClanMissions9Palace& result) const;

  Asset<engine::Sprite> _taskSprite;
  Overridable<LocalAnnex> _reward;
  std::vector<Def<Clan9PalaceMissionData>> _targetMissions;
  FIELDS_AND(IdentifiedDefinition, _taskSprite, _reward, _targetMissions)
};

class Clan9PalaceRewardItem final : public DataItem {
 public:
  explicit Clan9PalaceRewardItem(Def<Clan9PalaceRewardData> data) : DataItem(std::move(data)) {}

  Def<Clan9PalaceRewardData> Data() const { return DataAs<Clan9PalaceRewardData>(); }

  Clan9PalaceRewardData::RewardState State = Clan9PalaceRewardData::RewardState::Lock;
};
