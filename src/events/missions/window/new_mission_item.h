#pragma once

#include "data/fwd.h"
#include "metagame/records/events/missions.h"
#include "ui/kit/progress_track.h"
#include "ui/widget.h"

class NewMissionData;

// A row of the missions page: what to do, how far it is, what it brings, and the way there.
class NewMissionItem final : public ui::Widget {
 public:
  void Setup(const HandlerResponses::NewMissionState& data);
  const HandlerResponses::NewMissionState& Mission() const { return newMission; }
  // Has the button stand out as the next step.
  void SetNext(bool isNext);
  // Celebrates a mission whose reward waits; the page then collects it.
  void PlayRewardAnim();
  void GoToButtonAction();
  // The tutorial's hand on the way there.
  void SetTutorial(bool show);

  // What a mission asks for, with its numbers.
  static std::string TitleOf(const NewMissionData& definition,
                             const HandlerResponses::NewMissionState& mission);
  // How far the player is, and the goal, as he counts them.
  static std::pair<int, int> ProgressOf(const NewMissionData& definition,
                                        const HandlerResponses::NewMissionState& mission);

 private:
  void Defaults() override { _rewards.resize(3); }
  void Wire(Wiring& w) override;
  void OnDisabled() override { SetTutorial(false); }

  Def<NewMissionData> newMissionData;
  HandlerResponses::NewMissionState newMission;

  Ref<Image> _icon;
  Ref<Text> _titleText;
  Ref<ui::Meter> _progress;
  std::vector<Ref<ui::RewardTile>> _rewards;
  Ref<Button> _goToButtonGo;
  Ref<SceneObject> _readyGlow, _collectedPanelGo, _mask, _handTip;
  FIELDS(_icon, _titleText, _progress, _rewards, _goToButtonGo, _readyGlow, _collectedPanelGo,
         _mask, _handTip)
};
