#pragma once

#include <vector>

#include "garage/rewards/items/reward_item_data.h"
#include "metagame/records/fwd.h"
#include "ui/window.h"

namespace ui {
class TimerChip;
}

// The most valuable item of the reward, and its caption. The caption is empty if the reward is
// empty.
std::pair<RewardItemData, std::string> CheckInHeadline(
    const HandlerResponses::CheckInReward& reward);

// One day of the check-in event.
class CheckInRewardCell final : public ui::Widget {
 public:
  // The highlighted day looks uncollected while its reward is new.
  void Setup(const HandlerResponses::CheckInReward& reward, int index, bool collected,
             bool highlighted, bool hasNewReward);
  void Stamp();

 private:
  Ref<Image> _bgDefault, _thumbnail;
  Ref<SceneObject> _bgHighlighted, _darkPanel, _collectedPanel;
  Ref<Text> _titleLabel, _indexLabel;
  FIELDS(_bgDefault, _thumbnail, _bgHighlighted, _darkPanel, _collectedPanel, _titleLabel,
         _indexLabel)
};

// The calendar of the check-in event. It shows what `CheckInRewardsManager` has fetched.
class CheckInRewardsWindow final : public GameScreen::Window {
 public:
  void Setup(const HandlerResponses::CheckInEvent& data);
  void Show() override;

 private:
  void OnCreated() override;
  void ShowCalendar();
  Routine AnimateReward();

  std::vector<Ref<CheckInRewardCell>> _cells;
  RoutineHandle _animation;

  Template<CheckInRewardCell> _baseCheckinCell;
  Ref<SceneObject> _checkinParent;
  Ref<ui::TimerChip> _endsInPanel;
  Ref<Text> _hint;
  FIELDS_AND(GameScreen::Window, _baseCheckinCell, _checkinParent, _endsInPanel, _hint)
};
