#pragma once

#include <array>

#include "social/leagues/leaderboards.h"
#include "social/leagues/player_leaderboard_item.h"
#include "ui/screens/keys.h"
#include "ui/tabs/tab_controller.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class LeaderboardTopThreeItemController;
class LeagueProgress;
class RankedClanItem;
class WeeklyMedals;
namespace ui {
class ListStatus;
class TimerChip;
}  // namespace ui

// The rankings: the player's league, the weekly tournament, the world, the clans, and the player's
// country. Each showing and each connect loads them anew, the one in view first.
class LeaderboardsWindow final : public GameScreen::Window {
 public:
  using LeaderboardTabs = ::LeaderboardTabs;

  // All five have been loaded.
  Event<> LoadedLeaderboards;

  void Show() override;
  void Dismiss() override;
  LeaderboardTabs CurrentTab() const { return _currentTab; }
  // Works before the window is shown, too.
  void SetCurrentTab(LeaderboardTabs tab);

  void OpenLeagueWindow();
  void OpenLeagueDescrptionWindow();
  void OpenRulePopup();
  void ShowRewards(const PlayerLeaderboardInfo& info);

  const Leaderboard& Ranking(LeaderboardTabs tab) const {
    return _boards[static_cast<size_t>(tab)];
  }
  // Null until a ranking is in view.
  LeaderboardTopThreeItemController* TopThree() const;
  // What shows the player's own place: his row, its copy below the list, or a place among the first
  // three. Null without a ranking.
  SceneObject* OwnPlace();

 private:
  void Wire(Wiring& w) override;
  void OnAssembled() override;
  void OnCreated() override;
  void Init();
  void LoadNext();
  void ShowTab();
  void ShowHeader();
  void ShowHeadings(bool shown);
  void ShowOwnRow();
  void FillRow(PlayerLeaderboardItem& row, const PlayerLeaderboardInfo& info);
  void Open(UniqueId id);
  Leaderboard& Board(LeaderboardTabs tab) { return _boards[static_cast<size_t>(tab)]; }
  bool PaysPlaces() const;

  LeaderboardTabs _currentTab = LeaderboardTabs::League;
  std::optional<LeaderboardTabs> _listedTab;  // The one whose rows the list has.
  std::array<Leaderboard, 5> _boards;
  ui::BoundList<PlayerLeaderboardInfo> _rows;

  Ref<TabController> _tabs;
  Ref<LeaderboardTopThreeItemController> _topThree;
  Ref<SceneObject> _content, _loadingImage, _leagueInfo, _tournamentInfo;
  Ref<SceneObject> _labelRankContent, _playerItemLabels, _legionItemLabels;
  Ref<LeagueProgress> _leagueProgress;
  Ref<WeeklyMedals> _weeklyMedals;
  Ref<ui::TimerChip> _timeLeft;
  Ref<Button> _leaguesButton, _rewardsButton, _ruleButton;
  Ref<ListView> _scroller;
  Template<PlayerLeaderboardItem> _playerItem;
  Template<RankedClanItem> _clanItem;
  Ref<PlayerLeaderboardItem> _localPlayerItem;
  Ref<RankedClanItem> _localLegionItem;
  Ref<ui::ListStatus> _status;
  FIELDS_AND(GameScreen::Window, _tabs, _topThree, _content, _loadingImage, _leagueInfo,
             _tournamentInfo, _labelRankContent, _playerItemLabels, _legionItemLabels,
             _leagueProgress, _weeklyMedals, _timeLeft, _leaguesButton, _rewardsButton, _ruleButton,
             _scroller, _playerItem, _clanItem, _localPlayerItem, _localLegionItem, _status)
};

namespace Screens {
inline const ui::ScreenKey Leaderboard{"Leaderboard",
                                       ui::Windows<LeaderboardsWindow>(),
                                       {.title = "leaderboards.title", .fullScreen = true}};
}
