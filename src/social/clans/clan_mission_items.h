// The rows with which the missions page shows the clan's weekly mission.
#pragma once

#include <deque>

#include "engine/canvas/scrolling/list_view.h"
#include "events/missions/missions_manager.h"
#include "ui/late.h"
#include "ui/widget.h"

struct PlayerClanMember;
namespace ui {
class Meter;
class PlayerRow;
class TimerChip;
}  // namespace ui

// One level of the mission: what it takes, and what it brings.
class ClanMissionLevelRewardItem final : public ui::Widget {
 public:
  void SetUp(int rewardLevel, std::string condition, int rewardGoldNumber, bool reached);

 private:
  Ref<Text> _rewardLevelText, _reachConditionText, _rewardGoldNumberText;
  Ref<SceneObject> _reachedMark;
  FIELDS(_rewardLevelText, _reachConditionText, _rewardGoldNumberText, _reachedMark)
};

// The mission with its level, its progress and its reward.
class ClanMissionListItem final : public ui::Widget {
 public:
  // Queues the new state. If the mission has made a large step, the change is animated when the
  // card is visible. The code that makes the card visible must call `Animate`.
  void Setup(const ClanMissionUIData& data);
  void Animate();
  void CollectReward();
  void GoToScreen();
  // The table of all levels, beside the card.
  void ShowLevels(bool shown);

  Ref<Button> InfoButton;

 private:
  void Wire(Wiring& w) override;
  void OnDisabled() override;
  void ShowNext();
  void SetUISoft();
  void SetUIHard();
  void SetCollectUI();
  void FillLevels();
  void ShowBar(float progress, int attribute, int goal);
  Routine MoveBar(float from, float to, int fromAttribute, int toAttribute, int goal);
  Routine AnimateToData();

  std::optional<ClanMissionUIData> Data;
  std::deque<ClanMissionUIData> _queuedDatas;
  bool _hasAnimationToShow = false;
  RoutineHandle _animation;
  std::vector<Ref<ClanMissionLevelRewardItem>> _levelRewardItems;

  float _sliderAnimationDeltaTime = 0.8f;
  Ref<Image> _icon;
  Ref<Text> _missionLevelText, _description, _rewardTimes, _nextRewardText, _waitToCollectText,
      _phaseText;
  Ref<ui::Meter> _progressBar;
  Ref<ui::TimerChip> _clanMissionTimeLeft;
  Ref<Button> _collectButton, _gotoButton;
  Ref<SceneObject> _nextRewardIconPanel, _collectedImage, _notContributingPanel, _levelTable,
      _levelParent;
  Template<ClanMissionLevelRewardItem> _levelRewardItem;
  ui::Late<DailyMissionReward> _dailyMissionRewardAnim;
  FIELDS(InfoButton, _sliderAnimationDeltaTime, _icon, _missionLevelText, _description,
         _rewardTimes, _nextRewardText, _waitToCollectText, _phaseText, _progressBar,
         _clanMissionTimeLeft, _collectButton, _gotoButton, _nextRewardIconPanel, _collectedImage,
         _notContributingPanel, _levelTable, _levelParent, _levelRewardItem,
         _dailyMissionRewardAnim)
};

// What one member has done for it. A tap asks for the member's profile.
class ClanMissionContributionItem final : public ui::Cell {
 public:
  Event<UniqueId> Tapped;

  // Members who help another clan have no figure here.
  void Setup(int position, const PlayerClanMember& member, bool canContribute);

 private:
  void Wire(Wiring& w) override;

  UniqueId _publicId;

  Ref<ui::PlayerRow> _row;
  FIELDS_AND(ListCell, _row)
};
