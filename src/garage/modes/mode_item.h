#pragma once

#include <functional>

#include "engine/canvas/scrolling/list_view.h"
#include "garage/modes/mode_entry.h"
#include "ui/widget.h"

enum class TutorialType;

// One card of the mode selection. It tells why its mode is closed, and for how long an event runs.
class ModeItem final : public ui::Cell {
 public:
  using ModeType = ModeCardType;
  using Data = ModeEntry;

  static constexpr float SelectedScale = 1.03f;

  // A tap on an open card. `_modelOpenEvent` follows it.
  Event<ModeItem&> OnSelect;
  Event<> _modelOpenEvent;
  // If it is set, it replaces the entry's title of the rules.
  LocalizationKey _ruleDescriptionTitleKey;

  void Setup(ModeEntryPtr data);
  void SetupData(ModeEntryPtr data) { _data = std::move(data); }
  const ModeEntryPtr& ItemData() const { return _data; }
  void RefreshCellView() override { SetSelected(false); }
  bool Selected() const { return _selected; }
  void SetSelected(bool selected);
  void UpdateNewTips();

  void OnClick();
  void OnClickRule();

  // For the tutorial. `InitUnlockModeTutorial` runs `action` at each tap until the next `Setup`,
  // and returns the card's marker.
  SceneObject& InitUnlockModeTutorial(std::function<void()> action);
  void SetUpTutorialText(TutorialType type);
  void SetupKillTaskTutorial(bool show) { _killTaskHandTip->SetActive(show); }
  void ShowUnlockMarker(bool show) { _UnlockModeTutorial->SetActive(show); }
  // What is seen of the card. The list places the cell; an animation may move this inside it.
  RectTransform& Body() const;

 private:
  void Wire(Wiring& w) override;
  void OnFrame() override;
  void ShowState();
  void ShowTeamHours(bool shown);
  void ShowRunningEvent(bool open);
  std::string WhyClosed() const;

  ModeEntryPtr _data;
  std::function<void()> _tutorialAction;
  bool _selected = false;
  RealTime _shownAt;

  bool _allowSquad = false;
  Ref<SceneObject> _modeObj, _selectedObj, _lockContent, _lockIcon, _lockTimeIcon;
  Ref<Button> _button, _ruleButton;
  Ref<Image> _icon, _scenery, _figure, _prize;
  Ref<Text> _modeNameText, _modeTypeText, _goalText, _lockTips, _teamOpenTimes;
  Ref<SceneObject> _teamBattleTimeGo, _newGo, _newActiveGo, _runningTip, _activeTimeContent;
  Ref<Text> _activeTimeText, _unlockModeTutorialText;
  Ref<SceneObject> _UnlockModeTutorial, _killTaskHandTip;
  FIELDS_AND(ListCell, _allowSquad, _modeObj, _selectedObj, _lockContent, _lockIcon, _lockTimeIcon,
             _button, _ruleButton, _icon, _scenery, _figure, _prize, _modeNameText, _modeTypeText,
             _goalText, _lockTips, _teamBattleTimeGo, _teamOpenTimes, _newGo, _newActiveGo,
             _runningTip, _activeTimeContent, _activeTimeText, _unlockModeTutorialText,
             _UnlockModeTutorial, _killTaskHandTip)
};
