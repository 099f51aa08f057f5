#pragma once

#include "events/pve/stage_items.h"
#include "garage/top_bar/top_bar_page.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

// What is selected on the path: a stage with its rewards and its button, or the tier's chest.
class CommanderModeStageInfoPanel final : public ui::Widget {
 public:
  void SetCurrentSelectStage(const PveAllStageData::StageData& stage,
                             const PveAllStageData& campaign);
  void ShowChest(int tier);
  const PveAllStageData::Stage& SelectedStage() const { return _stage; }

 private:
  void Wire(Wiring& w) override;
  void StartBattle();

  PveAllStageData::Stage _stage;

  Ref<Text> _stageText, _requirement, _hint, _rewardTitle;
  Ref<CommanderModeRewardPanel> exclusiveReward, baseReward;
  Ref<SceneObject> _baseRewardContent;
  Ref<Button> _startButton;
  FIELDS(_stageText, _requirement, _hint, _rewardTitle, exclusiveReward, baseReward,
         _baseRewardContent, _startButton)
};

// The page of one commander's campaign: its tiers, and the path of the open one.
class CommanderModeStageSelectWindow final : public GameScreen::Window, public ITopBarPage {
 public:
  void Show() override;
  void ShowRules() override;
  // Opens a tier where the player goes on.
  void OpenTier(int tier);
  void SelectStage(const PveAllStageData::StageData& stage);
  void SelectChest();

 private:
  void Defaults() override { _allStage.resize(PveAllStageData::kStagesOfTier); }
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnDisabled() override;
  void Refresh();
  void ShowTiers();
  void ShowPath();
  // The last stage of a tier that has just been completed, until the player has seen the animation
  // for it; otherwise null.
  static const PveAllStageData::StageData* UnseenEnd();
  int TierToOpen() const;
  void ScrollTo(int anchor);
  void StartPlayAnimator();
  Routine SetAddProgressAnimator(int stage);
  Routine SetAddProgressAnimatorSeeFinlBox(int stage);

  std::vector<Ref<CommanderTrailTierBtnItem>> _tiers;
  int _tier = 0;
  // The stage from whose battle the player has come back.
  std::optional<PveAllStageData::Stage> _fromBattle;
  UniqueId _seenEnd;  // Marked as seen when the page closes.

  Ref<Image> _commander, _scenery;
  Ref<Text> _name;
  Ref<ui::TimerChip> _activeTime;
  Template<CommanderTrailTierBtnItem> _tierButton;
  Ref<ScrollView> _path;
  std::vector<Ref<CommanderTrailStageItem>> _allStage;
  Ref<CommanderTrailStageChestItem> _fullStarBox;
  Ref<CommanderModeStageInfoPanel> _info;
  Ref<SceneObject> _clickMask;
  // The animation of the player's progress: whether it is repeated each time that the page is
  // opened, and the duration of its steps in seconds. `lineHightSpeed` is the duration for one
  // piece of the path.
  bool canRepeat = false;
  float lineWaitChangeTime = 1.5f, lineHightSpeed = 0.1f, nextStageSelectTime = 0.1f,
        animatorInitTimeSeeBox = 1.5f;
  FIELDS_AND(GameScreen::Window, _commander, _scenery, _name, _activeTime, _tierButton, _path,
             _allStage, _fullStarBox, _info, _clickMask, canRepeat, lineWaitChangeTime,
             lineHightSpeed, nextStageSelectTime, animatorInitTimeSeeBox)
};

namespace Screens {
inline const ui::ScreenKey CommanderModeStageSelectScreen{
    "CommanderModeStageSelectScreen",
    ui::Windows<CommanderModeStageSelectWindow>(),
    {.title = "campaign.title",
     .hasRuleIcon = true,
     .fullScreen = true,
     .opensFor = {GameScreen::MenusScreen::CommanderPVE}}};
}
