// The page of the missions. Its tabs are the daily and the elite missions and the clan's weekly
// one. Entering one of the first two collects whatever waits there. See docs/missions.md.
#pragma once

#include <vector>

#include "data/clans/player_clan_data.h"
#include "data/fwd.h"
#include "garage/top_bar/top_bar_page.h"
#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/events/missions.h"
#include "ui/screens/keys.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class ClanMissionContributionItem;
class ClanMissionListItem;
class DailyMissionReward;
class MainMissionItem;
class MissionListItem;
class MissionStepItem;
class NewMissionItem;
enum class NewMissionType;
namespace ui {
class ListStatus;
class RewardTile;
class TimerChip;
}  // namespace ui

class MissionsWindow final : public GameScreen::Window, public ITopBarPage {
 public:
  // There are no missions for `LevelMission` and `MilitaryMission`.
  enum class MissionToggleType {
    DailyMission,
    SeniorMission,
    LevelMission,
    MilitaryMission,
    LegionMission,
    None
  };

  // The members of a clan as the contributions list them, the most useful first. Those who cannot
  // contribute to this clan now stand behind the others and below a heading.
  struct Contributor {
    PlayerClanMember member;
    bool canContribute = true, isHeading = false;
    int place = 0;
  };
  static std::vector<Contributor> OrderContributors(const PlayerClan& clan, DateTime now);

  void Show() override;
  void Dismiss() override;
  void ShowRules() override { OpenRulePopup(); }

  // Tabs.
  void SwitchDailyMission() { SwitchMissionPanel(MissionToggleType::DailyMission); }
  void SeniorMission() { SwitchMissionPanel(MissionToggleType::SeniorMission); }
  void LevelMission() { SwitchMissionPanel(MissionToggleType::LevelMission); }
  void MilitaryMissions() { SwitchMissionPanel(MissionToggleType::MilitaryMission); }
  void LegionMissions() { SwitchMissionPanel(MissionToggleType::LegionMission); }
  void SwitchMissionPanel(MissionToggleType type);
  // Sets the tab for the next time that the window is opened.
  void SetEnterPaging(MissionToggleType type) { prevMissionPaging = type; }
  void SetOffButton(bool isShow);
  void AlertShow(bool isAll);
  // Entries from other features; they only play a sound, or nothing.
  void DailyMissions();
  void ChoseTab(int change) {}
  void OnDailyMissionsUpdated() {}

  // The content.
  void Setup();
  void GetDailyTask() { Setup(); }
  void RefreshNewMission();
  // For the tutorial: the daily row of this type, or null.
  NewMissionItem* GetMissionItem(NewMissionType type) const;
  bool RankLimitReward() const;
  const std::vector<Ref<NewMissionItem>>& Rows(MissionToggleType tab) const;

  // The clan's weekly mission (missions_window_clan.cpp).
  void OnPressClanMissionInfo();
  void OpenContributions();
  void CloseContributions();
  void OpenProfileWindow(UniqueId publicId);

  void OpenRulePopup();
  void CloseRulePopup();

 private:
  struct Tab {
    Ref<Button> button;
    Ref<SceneObject> on, alert, panel;
    FIELDS(button, on, alert, panel)
  };

  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnDisabled() override;
  void OnMissionsChanged();
  void OnMainMissionsUpdated();
  void SetupRows(const std::shared_ptr<HandlerResponses::NewMissionsResultData>& list,
                 std::vector<Ref<NewMissionItem>>& rows, SceneObject& content);
  void SetupDaily();
  void ShowEndTime();
  void ShowStatus();
  void FinishAllPagingMissionPanel();
  const std::shared_ptr<HandlerResponses::NewMissionsResultData>& CurrentList() const;

  // Collecting.
  Routine CliamReward();
  MissionStepItem* StepToCollect() const;
  void StartCollectingSteps();
  Routine CollectSteps();
  void OnNewMissionsClaimed(const std::vector<HandlerResponses::ChestRewards>& chests,
                            bool isAllFinshAnim);

  void SetupClan();
  void SetupContributions();

  MissionToggleType currentMissionPaging = MissionToggleType::DailyMission;
  MissionToggleType oldMissionPaging = MissionToggleType::None;
  MissionToggleType prevMissionPaging = MissionToggleType::DailyMission;
  bool canSwitchPaging = true, _comesBack = false, _awaits = false;
  std::vector<Ref<NewMissionItem>> _newMissionLists, _seniorMissionLists;
  std::vector<Ref<MissionStepItem>> _steps;
  std::vector<UniqueId> _triedSteps;
  RoutineHandle _collecting;
  ui::BoundList<Contributor> _contributors;
  RealTime _lastRequestTime;
  RoutineHandle _claiming;

  std::vector<Tab> _tabs;
  Ref<ui::TimerChip> _endTime;
  Ref<SceneObject> _dailyPanel, _stepParent;
  Template<MissionStepItem> _stepItem;
  Ref<MissionListItem> _missionOfTheDay;
  Template<NewMissionItem> _dailyMissionItem;
  Ref<SceneObject> _contentDailyMissions, _contentSeniorMissions;
  Ref<SceneObject> _completionPanel, _showRewardPanel;
  Ref<SceneObject> _normalTopAnim, _seniorTopAnim;  // For lists of which everything is done.
  Ref<Text> _completionTitle, _completionProgress;
  std::vector<Ref<ui::RewardTile>> _completionRewards;
  Ref<SceneObject> _mainMissionsPanel;
  Ref<MainMissionItem> _mainMissionItem;
  Ref<Text> _mainProgressText;

  Ref<SceneObject> _noClanPanel, _clanPanel, _contributions, _loadingPanel;
  Ref<Button> _findClanButton;
  Ref<Text> _noClanText;
  Ref<Image> _clanBadge;
  Ref<ClanMissionListItem> _clanMissionItem;
  Ref<ListView> _clanContributionsScroller;
  Template<ClanMissionContributionItem> _clanMissionContributionItem;
  Template<ListCell> _notContributingPlayersPanel;
  Ref<ui::ListStatus> _status;
  Ref<SceneObject> _tipPanel;
  Ref<Button> _ruleCloseBtn;
  FIELDS_AND(GameScreen::Window, _tabs, _endTime, _dailyPanel, _stepParent, _stepItem,
             _missionOfTheDay, _dailyMissionItem, _contentDailyMissions, _contentSeniorMissions,
             _completionPanel, _showRewardPanel, _normalTopAnim, _seniorTopAnim, _completionTitle,
             _completionProgress, _completionRewards, _mainMissionsPanel, _mainMissionItem,
             _mainProgressText, _noClanPanel, _clanPanel, _contributions, _loadingPanel,
             _findClanButton, _noClanText, _clanBadge, _clanMissionItem, _clanContributionsScroller,
             _clanMissionContributionItem, _notContributingPlayersPanel, _status, _tipPanel,
             _ruleCloseBtn)
};

namespace Screens {
inline const ui::ScreenKey MissionsScreen{
    "MissionsScreen",
    ui::Windows<MissionsWindow>(),
    {.title = "missions.title", .hasRuleIcon = true, .fullScreen = true}};
}
