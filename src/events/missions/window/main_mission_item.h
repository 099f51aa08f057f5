#pragma once

#include "data/fwd.h"
#include "metagame/records/events/missions.h"
#include "ui/kit/reward_tile.h"
#include "ui/late.h"

class DailyMissionReward;
class MainMissionData;
namespace ui {
class Meter;
}

// The main mission: its goal and its rewards, the way to where it can be advanced, and the button
// that collects them.
class MainMissionItem final : public ui::Widget {
 public:
  void Setup(const HandlerResponses::MainMissionState& data,
             const Def<MainMissionData>& missionData);
  void Collect();
  void MissionJump();
  // All rewards with their names.
  void ShowRewardView();
  void HideRewardView();

 private:
  void Defaults() override { _rewards.resize(4); }
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnDisabled() override;
  void OnClaimed(const std::vector<HandlerResponses::ChestRewards>& chests);

  Def<MainMissionData> _missionData;
  bool _asked = false;

  Ref<Text> _descriptionText, _rewardText;
  Ref<ui::Meter> _progress;
  std::vector<Ref<ui::RewardTile>> _rewards;
  Ref<Button> _jumpButton, _collectButton, _rewardButton;
  Ref<SceneObject> _collectBG, _notification, _completingMainMissionRewardPanel, _rewardView;
  ui::Late<DailyMissionReward> _missionRewardAnim;
  FIELDS(_descriptionText, _rewardText, _progress, _rewards, _jumpButton, _collectButton,
         _rewardButton, _collectBG, _notification, _completingMainMissionRewardPanel, _rewardView,
         _missionRewardAnim)
};
