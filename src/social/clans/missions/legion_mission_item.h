#pragma once

#include "data/clans/palace_mission_data.h"
#include "data/clans/palace_reward_data.h"
#include "ui/widget.h"

namespace ui {
class Meter;
class RewardTile;
}  // namespace ui

// One field of the clan's board: a mission, or what a line of missions pays.
class LegionMissionItem final : public ui::Widget {
 public:
  using RewardState = Clan9PalaceRewardData::RewardState;

  void Hide();
  bool IsMission() const { return isMission; }
  // Shows the mission. If it has been completed since it was last shown, it flashes and changes
  // after `aniDelay`, and the function returns true.
  bool SetUpMission(const std::shared_ptr<Clan9PalaceMissionItem>& item, float aniDelay);
  void SetUpReward(const std::shared_ptr<Clan9PalaceRewardItem>& item);
  void SetRewardState(RewardState state);
  // The reward that is shown; empty for a mission.
  UniqueId CurrentRewardId() const;
  void ClaimRewardOnClick();
  void ShowRewardTips();

 private:
  void Wire(Wiring& w) override;
  void ShowProgress();

  bool isMission = false;
  std::shared_ptr<Clan9PalaceMissionItem> currentItem;
  std::shared_ptr<Clan9PalaceRewardItem> currentReward;
  RealTime _claimedAt;

  Ref<SceneObject> _missionItem, _rewardItem, _flushLight, _finishBg, claimEffect, _redObj;
  Ref<Text> _missionTitle;
  Ref<Image> _taskIcon;
  Ref<ui::Meter> _progress;
  Ref<ui::RewardTile> _reward;
  FIELDS(_missionItem, _rewardItem, _flushLight, _finishBg, claimEffect, _redObj, _missionTitle,
         _taskIcon, _progress, _reward)
};
