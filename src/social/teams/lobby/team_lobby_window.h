/*
 * Declares the lobby window, the rows of its list and the key of its screen. The window gives
 * pairs of teams to a bound list, a row passes its halves to two cells, and a cell starts the
 * joining of its own team. The window itself holds the chosen tier, the refresh pause and the
 * checks for the ways in that need no listed team.
 */
#pragma once

#include "garage/top_bar/top_bar_page.h"
#include "social/teams/rankings/team_rankings_items.h"
#include "social/teams/team_info_check.h"
#include "ui/screens/keys.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class RewardItemBase;
namespace ui {
class TimerChip;
}

// One open team in the lobby.
class TeamLobbyCellView final : public ui::Widget {
 public:
  void Setup(const TeamBattleParty::TeamInfo& team);
  void Join();

 private:
  void Wire(Wiring& w) override;
  void SetRewardInfo(int tier);

  // A copy, because `Join` reads it at a later click, when the controller's list may have changed.
  TeamBattleParty::TeamInfo _team;
  // Each cell has its own, so checks running for one team do not disturb those of another.
  TeamInfoCheckData _joinCheckData;

  Ref<Text> _teamNameText, _leaderNameText, _membersText, _tierText, _rewardItem;
  Ref<Image> _flag, _tierBg, _rewardIcon;
  Ref<Button> _joinButton;
  FIELDS(_teamNameText, _leaderNameText, _membersText, _tierText, _rewardItem, _flag, _tierBg,
         _rewardIcon, _joinButton)
};

// Two of them side by side.
class TeamLobbyComposeItem final : public ui::Cell {
 public:
  using Team = std::optional<TeamBattleParty::TeamInfo>;
  using Pair = std::pair<Team, Team>;

  void Setup(const Pair& teams);

 private:
  Ref<TeamLobbyCellView> _left, _right;
  FIELDS_AND(ListCell, _left, _right)
};

// The open teams of the current period. Whoever gets a team is taken to its room.
class TeamLobbyWindow final : public GameScreen::Window, public ITopBarPage {
 public:
  void Show() override;
  void Dismiss() override;

  void ReacquireTeamInfos();
  void CreateTeam();
  void FastJoinTeam();
  // Brings those together who have fought the player's last team match with him.
  void GatherAgain();
  void FilterTeam();
  void OpenRankingsPopup();
  void InfoButton();
  // 0 stands for all tiers.
  int CurrentTier() const { return _currentTier; }

  void ShowRules() override { InfoButton(); }

 private:
  // Seconds for which the refresh button rests after `Refresh` or a click on it. Choosing a tier
  // does not start the pause.
  static constexpr double kRefreshPause = 5;

  void Defaults() override { _rankingCells.resize(5); }
  void Wire(Wiring& w) override;
  void OnAssembled() override;
  void OnCreated() override;
  void Refresh();
  void ShowTeams(const std::vector<TeamBattleParty::TeamInfo>& teams);
  void OnTierChosen(int tier);
  void ShowFilter();
  void ShowRefreshButton();
  void ShowClock();
  void InitModeInfo();
  void GoToTeamPanel();
  Routine EnterTeamRoom();
  void ShowBest();
  void ShowLastTeam();
  bool HasDebt();

  // Bound to the scroller in `OnAssembled`, which has to come before the first `SetRows`.
  ui::BoundList<TeamLobbyComposeItem::Pair> _allTeam;
  // One for each way in, so that starting one does not reset the callback and checks of another.
  TeamInfoCheckData _createTeamCheckData, _fastJoinTeamCheckData, _gatherCheckData;
  // In server time, so it may only be compared with `App::ServerTime()`.
  DateTime _nextReacquireTime;
  int _currentTier = 0;
  // Tells `GoToTeamPanel` whether `EnterTeamRoom` is already waiting.
  RoutineHandle _entering;

  Ref<SceneObject> _loadingPanel, _noTeamPanel, _hardCostObj, _rewardObj, _lastTeam;
  Ref<Button> _reacquireButton, _filterButton;
  Ref<Text> _reacquireText, _filterTierText, _hardCostText, _rewardAmountText, _lastTeamName;
  Ref<ui::TimerChip> _timeText;
  Ref<ListView> _teamScroller;
  Template<TeamLobbyComposeItem> _teamCellTemplate;
  std::vector<Ref<TeamRankingsItemBase>> _rankingCells;
  Ref<Button> _targetHard, _targetTankToken;
  FIELDS_AND(GameScreen::Window, _loadingPanel, _noTeamPanel, _hardCostObj, _rewardObj,
             _reacquireButton, _filterButton, _reacquireText, _filterTierText, _hardCostText,
             _rewardAmountText, _timeText, _teamScroller, _teamCellTemplate, _rankingCells,
             _targetHard, _targetTankToken, _lastTeam, _lastTeamName)
};

namespace Screens {
// `EnterTeamRoom` uses this key both to see whether the lobby is the active screen and to pop it.
inline const ui::ScreenKey TeamLobbyScreen{
    "TeamLobbyScreen",
    ui::Windows<TeamLobbyWindow>(),
    {.title = "modes.teamMatch",
     .hasRuleIcon = true,
     .fullScreen = true,
     .opensFor = {GameScreen::MenusScreen::TeamLobbyScreen}}};
}
