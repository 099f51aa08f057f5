#pragma once

#include "data/fwd.h"
#include "metagame/records/events/missions.h"
#include "ui/widget.h"

class MainMissionData;

// One mission on the garage's home.
class MissionInHomeItem final : public ui::Widget {
 public:
  void Setup(const HandlerResponses::NewMissionState& data);
  void Setup(const HandlerResponses::MainMissionState& data,
             const Def<MainMissionData>& definition);

 private:
  void Show(std::string title, int progress, int target);

  Ref<Text> _titleText, _progressText;
  Ref<Image> _progressSlider, _backgroundImage;
  Ref<SceneObject> _canCollectGo;
  Color _collectBackgroundColor, _normalBackgroundColor;
  FIELDS(_titleText, _progressText, _progressSlider, _backgroundImage, _canCollectGo,
         _collectBackgroundColor, _normalBackgroundColor)
};

// Slides the next mission into the garage's home from time to time: the main one, or else a new one
// that waits to be collected or done. A tap opens the missions.
class AssistantController final : public ui::Widget {
 public:
  void SetUp();
  // Starts the rotation anew if there is something to show.
  void Init(bool isTutorial);
  static bool MissionRotation();
  void ShowMissions();
  // For the card of the main mission, which stands on the tab of the daily ones.
  void ShowMainMissions();
  // Called when a window over the home screen has been opened or closed.
  void TaskAnimReset(bool reset);

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void SetIn(bool isIn);
  // Fills the card with the next mission. False if none is left.
  bool ShowNextMission();
  Routine RotationMission();

  float onShowTime = 6, startTime = 8, endTime = 12;
  float onShowTimeTemp = 1;
  bool _animPlayingStatus = false;
  RoutineHandle _rotation;

  Ref<SceneObject> _Assistant;
  Ref<MissionInHomeItem> newMissionItemGo;
  Ref<Button> _openButton, _openMainButton;
  FIELDS(onShowTime, startTime, endTime, _Assistant, newMissionItemGo, _openButton, _openMainButton)
};
