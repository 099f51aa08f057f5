#pragma once

#include <memory>

#include "data/missions/described_mission.h"
#include "ui/late.h"
#include "ui/widget.h"

class DailyMissionReward;
class MissionItem;
namespace ui {
class RewardTile;
}

// A row with a progress bar that moves to its new value, and a button to collect the reward.
class ProgressBarListItem : public ui::Widget {
 public:
  using BarPtr = std::shared_ptr<IProgressiveBar>;

  virtual void Setup(const BarPtr& data);
  // Like `Setup`, with a name. A task that counts finished missions has no button here.
  virtual void SetUpAssitant(const BarPtr& data, std::string_view taskName);
  // Like `Setup`, for a step on the missions page, which has no destination.
  virtual void SetUpAddedTask(const BarPtr& data, int index);
  virtual void CollectReward();
  // Opens the place where the mission can be advanced.
  virtual void GoToScreen() {}
  void UpdataCollect(const BarPtr& bar, int index);

  // The bar moves only while this is true.
  bool Ready = false;

 protected:
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void UpdateAll();
  float ShownProgress() const;
  void SetBar(float progress);
  void ShowCollected(bool collected);
  void UpdateAlert(bool show);
  Routine Animate();

  BarPtr _data;
  std::string _taskName;
  bool _progressBarShow = true;
  float _sliderAnimationDeltaTime = 0.5f;

  Ref<Image> _progressBar;
  Ref<Button> _collectButton, _Goto;
  Ref<SceneObject> _collectedSp, _collectedBg, _barPanel;
  Optional<SceneObject> _alert;
  Optional<CanvasGroup> _canvasGroup;  // Dimmed once the reward has been collected.

 protected:
  Ref<Text> _currentProgress;
  FIELDS(_progressBarShow, _sliderAnimationDeltaTime, _progressBar, _collectButton, _Goto,
         _collectedSp, _collectedBg, _barPanel, _alert, _canvasGroup, _currentProgress)
};

// A daily mission.
class MissionListItem : public ProgressBarListItem {
 public:
  void Setup(const BarPtr& data) override;
  void SetUpAssitant(const BarPtr& data, std::string_view taskName) override;
  void SetUpAddedTask(const BarPtr& data, int index) override;
  // The manager pays once the server has agreed.
  void CollectReward() override;
  void GoToScreen() override;
  const std::shared_ptr<MissionItem>& Mission() const { return _mission; }

 private:
  void Defaults() override { _Rewards.resize(2); }
  void SetupMission(const BarPtr& data);

  std::shared_ptr<MissionItem> _mission;

  Ref<Text> _titleText;
  std::vector<Ref<ui::RewardTile>> _Rewards;
  ui::Late<DailyMissionReward> _missionRewardAnim;
  FIELDS_AND(ProgressBarListItem, _titleText, _Rewards, _missionRewardAnim)
};

// One of the steps that are reached by finishing missions, with a layout of its own.
class MissionStepItem final : public MissionListItem {};
