/*
 * Declares the window that ranks clan members and clans, and the two keys under which it opens: as
 * a full screen of its own and as a page within the clan's front page. The open tab decides which
 * stored ranking is drawn, and the two rankings of members share one list while the clans have
 * another.
 */
#pragma once

#include "metagame/records/clans/clan_rankings.h"
#include "platform/localization/localization_key.h"
#include "social/clans/rankings/ranked_clan_item.h"
#include "social/leagues/leaderboards.h"
#include "ui/screens/keys.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class ClanRankingCell;
class LeaderboardTopThreeItemController;
namespace ui {
class ListStatus;
}

// The rankings around the clan: its members by what they have done in wars and for the missions,
// and the best clans.
class ClanRankingListWindow final : public GameScreen::Window {
 public:
  // The values serve as indexes into _tabs, and Wire ties the buttons to the tabs by the same
  // numbers: War 0, Task 1, Legion 2. Reordering them needs the same change in Wire and in the
  // layout.
  enum class TabType { War, Task, Legion };

  void Show() override;
  void ShowWar() { Select(TabType::War); }
  void ShowTask() { Select(TabType::Task); }
  void ShowLegion() { Select(TabType::Legion); }
  void OpenProfileWindow(UniqueId publicId);
  void OpenClanWindow(UniqueId clanId);

 private:
  using Entry = HandlerResponses::ClanRankingEntry;
  struct Tab {
    Ref<Button> button;
    Ref<SceneObject> on;
    Ref<Text> leader;
    FIELDS(button, on, leader)
  };

  // Wire and ShowLeader index entries 0 to 2 without a check, so there must be one for each
  // TabType.
  void Defaults() override { _tabs.resize(3); }
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void LoadRankings();
  void Keep(const HandlerResponses::ClanRankings& answer);
  void Select(TabType tab);
  void ShowTab();
  void ShowLeader(TabType tab, std::string name);
  void ShowStatus();
  void ShowOwnRow();
  // Any tab but War yields the mission ranking, Legion included, so callers check for Legion
  // first.
  const std::vector<Entry>& Members() const {
    return _tab == TabType::War ? _warRanks : _taskRanks;
  }

  TabType _tab = TabType::War;
  // Kept in the order of the ranking: index 0 is place 1.
  std::vector<Entry> _warRanks, _taskRanks;
  bool _membersLoading = false, _membersFailed = false;
  Leaderboard _bestLegions;
  // Holds only the entries from place 4 on, as the podium shows the others.
  ui::BoundList<Entry> _memberRows;
  ui::BoundList<PlayerLeaderboardInfo> _clanRows;

  std::vector<Tab> _tabs;
  Ref<LeaderboardTopThreeItemController> _topThree;
  Ref<ListView> _memberList, _clanList;
  Template<ClanRankingCell> _cellTemplate;
  Template<RankedClanItem> _clanItem;
  Ref<ClanRankingCell> _localPlayerRankCell;
  Ref<RankedClanItem> _localBestLegionPlayerCell;
  Ref<ui::ListStatus> _status;
  Ref<SceneObject> _loadingPanel, _columns;
  LocalizationKey _tabTipsKey = "clanRankings.leader";
  FIELDS_AND(GameScreen::Window, _tabs, _topThree, _memberList, _clanList, _cellTemplate, _clanItem,
             _localPlayerRankCell, _localBestLegionPlayerCell, _status, _loadingPanel, _columns,
             _tabTipsKey)
};

namespace Screens {
inline const ui::ScreenKey ClanRankingListScreen{
    "ClanRankingList",
    ui::Windows<ClanRankingListWindow>(),
    {.title = "clanRankings.title", .fullScreen = true}};
}

// The same as a page of the clan's front page.
inline const ui::Key<ClanRankingListWindow> ClanPageRanking{"ClanPageRanking"};
