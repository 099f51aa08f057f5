/*
 * Shows the rankings in tabs, each with a podium, a scrolling list and the player's own row. Init
 * marks the boards as not loaded and starts a chain in which LoadNext requests one board at a
 * time, the one in view first. A tap on a tab only changes _currentTab and calls ShowTab, which
 * draws whatever that board holds by then. ShowOwnRow runs after each drawing and each scroll to
 * decide whether a copy of the own row is needed below the list.
 */
#include "social/leagues/leaderboards_window.h"

#include "app/menus/description_popups.h"
#include "app/services.h"
#include "app/session.h"
#include "data/progress/flag_data.h"
#include "data/progress/league_data.h"
#include "data/progress/medal_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/button.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/clans/rankings/ranked_clan_item.h"
#include "social/leagues/leaderboard_top_three.h"
#include "social/leagues/league_popups.h"
#include "social/leagues/league_progress.h"
#include "social/leagues/place_reward.h"
#include "ui/garage_audio.h"
#include "ui/kit/list_status.h"
#include "ui/kit/marks.h"
#include "ui/screen_manager.h"
#include "ui/screens/comes_back.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LeaderboardsWindow);

namespace {

// The list starts after the podium, so a place has the list index place - 1 - kPodium: place 4 is
// at 0, place 7 at 3.
constexpr int kPodium = 3;
// The order must match the values of LeaderboardTabs, because the code casts between index and tab
// in both directions.
constexpr std::array kTabKeys{"League", "Weekly", "BestPlayers", "BestLegions",
                              "BestPlayersByLocale"};

// None if the position is missing or is not a number. Callers then treat the row as one without a
// place.
std::optional<int> PlaceOf(const PlayerLeaderboardInfo& info) {
  return info.position ? ParseNumber<int>(*info.position) : std::nullopt;
}

}  // namespace

void LeaderboardsWindow::Wire(Wiring& w) {
  w.On(_tabs->OnTabChanged, [this](const std::string&, const std::string& key) {
    const auto found = std::ranges::find(kTabKeys, key);
    const auto tab = static_cast<LeaderboardTabs>(found - kTabKeys.begin());
    // For an unknown key the cast above gives a value that is no tab, so this must return before
    // it is used. The second test ignores a report of the tab that is already in view.
    if (found == kTabKeys.end() || tab == _currentTab) return;
    ui::Sounds().PlayTabsAndJoinButtons();
    _currentTab = tab;
    ShowTab();
  });
  w.Click(_leaguesButton, &LeaderboardsWindow::OpenLeagueWindow);
  w.Click(_rewardsButton, &LeaderboardsWindow::OpenLeagueDescrptionWindow);
  w.Click(_ruleButton, &LeaderboardsWindow::OpenRulePopup);
  w.On(_localPlayerItem->EventItemClicked, &LeaderboardsWindow::Open);
  w.On(_localLegionItem->EventItemClicked, &LeaderboardsWindow::Open);
  // Trying again reloads all boards, not only the one that failed.
  w.On(_status->RetryTapped, &LeaderboardsWindow::Init);
  w.StartsHidden(_loadingImage, _localPlayerItem, _localLegionItem);
}

void LeaderboardsWindow::OnAssembled() {
  Window::OnAssembled();
  _rows.Bind(_scroller, _playerItem,
             [this](PlayerLeaderboardItem& row, const PlayerLeaderboardInfo& info) {
               row.EventItemClicked.Bind(this, &LeaderboardsWindow::Open);
               FillRow(row, info);
             });
  // Rows with a badge are clans and get the clan cell; the others get the player cell bound above.
  _rows.BindWhere([](const PlayerLeaderboardInfo& info) { return info.badge.has_value(); },
                  _clanItem,
                  [this](RankedClanItem& row, const PlayerLeaderboardInfo& info) {
                    row.EventItemClicked.Bind(this, &LeaderboardsWindow::Open);
                    row.Show(info);
                  });
  _scroller->Scrolled.Bind(this, [this](ListView&, Vector2, float) { ShowOwnRow(); });
}

void LeaderboardsWindow::OnCreated() {
  Window::OnCreated();
  _tabs->RegisterCallbacks();
  App::ServerSyncDone().Bind(this, [this] {
    // A hidden or closing window does not reload. Show calls Init anyway when it opens again.
    if (ActiveInHierarchy() && !Dismissing()) Init();
  });
}

void LeaderboardsWindow::SetCurrentTab(LeaderboardTabs tab) {
  // Set before the tab is activated, so that the handler in Wire would find no change and not draw
  // a second time.
  _currentTab = tab;
  _tabs->RawActivateTab(kTabKeys[static_cast<size_t>(tab)]);
}

void LeaderboardsWindow::Show() {
  Window::Show();
  SetCurrentTab(_currentTab);
  Init();
}

void LeaderboardsWindow::Dismiss() {
  // Forgetting the listed tab makes the list start at the top when the window opens next. If the
  // screen is to come back, the player's scroll position is kept.
  if (!ui::ComesBack(Screens::Leaderboard)) _listedTab.reset();
  Window::Dismiss();
}

void LeaderboardsWindow::Init() {
  // The rows are kept, so that the old ranking stays in view until the new one arrives. The own
  // rows are dropped at once.
  for (Leaderboard& board : _boards) {
    ++board.load;  // Answers to earlier requests are ignored.
    board.loaded = false;
    board.own.reset();
  }
  const User::LocalProfile& player = App::UserProfile();
  _timeLeft->CountTo(player.NextLeagueReset());
  if (player.CountryFlag())
    _tabs->FindTab(kTabKeys[static_cast<size_t>(LeaderboardTabs::BestPlayersByLocale)])
        ->SetPicture(player.CountryFlag()->Sprite());
  // The tab is drawn before the requests start, so the player sees the old rows or the waiting
  // sign meanwhile.
  ShowTab();
  LoadNext();
}

// The ranking in view goes before the others.
void LeaderboardsWindow::LoadNext() {
  auto next = static_cast<size_t>(_currentTab);
  // Once the ranking in view is loaded, the first one that is not follows, in the order of the
  // tabs. If there is none, the index equals the size and the chain ends with the event. Failed
  // boards count as loaded, so a failure can't keep the chain going for ever.
  if (_boards[next].loaded)
    next = std::ranges::find(_boards, false, &Leaderboard::loaded) - _boards.begin();
  if (next == _boards.size()) return LoadedLeaderboards.Raise();
  const auto tab = static_cast<LeaderboardTabs>(next);
  Leaderboard::Load(*this, tab, _boards[next], [this, tab] {
    // An answer for another tab is only kept; ShowTab draws it when the player goes there.
    if (tab == _currentTab) ShowTab();
    // The chain stops while the window is hidden, and Init starts it anew when the window is
    // shown.
    if (ActiveInHierarchy()) LoadNext();
  });
}

bool LeaderboardsWindow::PaysPlaces() const {
  return _currentTab == LeaderboardTabs::League || _currentTab == LeaderboardTabs::Weekly;
}

void LeaderboardsWindow::ShowTab() {
  const Leaderboard& board = Board(_currentTab);
  _leagueInfo->SetActive(_currentTab == LeaderboardTabs::League);
  _tournamentInfo->SetActive(_currentTab == LeaderboardTabs::Weekly);
  _timeLeft->SetActive(PaysPlaces());
  ShowHeader();
  // Only a board that has never had rows shows the waiting sign. One that is being reloaded goes
  // on with its old rows.
  if (!board.loaded && board.rows.empty()) {
    ShowHeadings(false);
    _content->SetActive(false);
    _localPlayerItem->SetActive(false);
    _localLegionItem->SetActive(false);
    _rows.SetRowsFromStart({});
    return _status->ShowWaiting();
  }
  _content->SetActive(true);
  PlayerLeaderboardInfo own = board.own.value_or(PlayerLeaderboardInfo());
  _topThree->Setup(
      board.rows, [this](UniqueId id) { Open(id); },
      [this](int place) {
        // The podium asks for the reward of each place while it is set up. Only the two tabs of
        // PaysPlaces have any.
        return _currentTab == LeaderboardTabs::League
                   ? PlaceReward::OfLeague(App::UserProfile().League(), place)
               : _currentTab == LeaderboardTabs::Weekly ? PlaceReward::OfWeekly(place)
                                                        : PlaceReward();
      });
  std::vector<PlayerLeaderboardInfo> rest = board.rows;
  // The minimum keeps the range within short rankings: of 2 rows both go, of 5 the places 4 and 5
  // remain.
  rest.erase(rest.begin(), rest.begin() + std::min<size_t>(rest.size(), kPodium));
  ShowHeadings(!rest.empty());
  // A failure only shows when there are no rows at all, since old rows are still worth showing.
  // With one to three rows the podium has them all, and the status says that there are no more.
  if (!rest.empty())
    _status->Hide();
  else if (board.failed && board.rows.empty())
    _status->ShowFailed();
  else
    _status->ShowEmpty(board.rows.empty() ? "leaderboards.none" : "leaderboards.noMore", "podium");
  // A ranking that is loaded again stays where the player has scrolled it.
  std::exchange(_listedTab, _currentTab) == _currentTab ? _rows.SetRows(std::move(rest))
                                                        : _rows.SetRowsFromStart(std::move(rest));
  // Only the copy that fits the own row is filled. ShowOwnRow makes the same choice by the badge,
  // so the other one stays hidden.
  if (board.own && board.own->badge)
    _localLegionItem->Show(*board.own);
  else if (board.own)
    FillRow(*_localPlayerItem, *board.own);
  ShowOwnRow();
}

void LeaderboardsWindow::ShowHeader() {
  if (_currentTab == LeaderboardTabs::League) {
    const std::optional<PlayerLeaderboardInfo>& own = Board(_currentTab).own;
    // The score of the own row wins, so that the header agrees with the list. Until that row has
    // come, the profile's score stands in.
    _leagueProgress->Show(own && own->score ? ParseNumber<int64_t>(*own->score).value_or(0)
                                            : App::UserProfile().LeagueScore());
  } else if (_currentTab == LeaderboardTabs::Weekly) {
    _weeklyMedals->Show();
  }
}

// The headings of the rows below the best three.
void LeaderboardsWindow::ShowHeadings(bool shown) {
  const bool areClans = _currentTab == LeaderboardTabs::BestLegions;
  // The three conditions exclude each other, so at most one set of headings is visible.
  _labelRankContent->SetActive(shown && PaysPlaces());
  _playerItemLabels->SetActive(shown && !PaysPlaces() && !areClans);
  _legionItemLabels->SetActive(shown && areClans);
}

// Fills cells of the list as well as the copy of the own row. Cells are used again for other rows,
// so each path must set the league info, even if only to clear it.
void LeaderboardsWindow::FillRow(PlayerLeaderboardItem& row, const PlayerLeaderboardInfo& info) {
  row.EventRewardClicked = [this](const PlayerLeaderboardInfo& tapped) { ShowRewards(tapped); };
  row.SetUp(info);
  const std::optional<int> place = PlaceOf(info);
  if (!place || !PaysPlaces()) return row.SetRankLeagueInfo({}, false);
  if (const Def<LeagueData>& league = App::UserProfile().League();
      league && _currentTab == LeaderboardTabs::League)
    return row.SetRankLeagueInfo(league->Sprite(), PlaceReward::OfLeague(league, *place).exists);
  const PlaceReward reward = PlaceReward::OfWeekly(*place);
  row.SetRankLeagueInfo(reward.medal ? reward.medal->Sprite() : Asset<Sprite>(), reward.exists);
}

// Finds where the own row can be seen at the moment: in the copy below, on the podium or in a
// visible cell. Null if it is in none of these, or if the copy of a clan is showing and its cell
// is scrolled away.
SceneObject* LeaderboardsWindow::OwnPlace() {
  if (_localPlayerItem->ActiveInHierarchy()) return &_localPlayerItem->Object();
  const std::optional<PlayerLeaderboardInfo>& own = Board(_currentTab).own;
  const std::optional<int> place = own ? PlaceOf(*own) : std::nullopt;
  // A position can be "-1", which reads as a number but must not reach PlaceAt.
  if (!place || *place < 1) return nullptr;
  if (*place <= kPodium) return &_topThree->PlaceAt(*place).Object();
  for (const ListCell* cell : _scroller->ActiveCells())
    if (cell->dataIndex == *place - 1 - kPodium) return &cell->Object();
  return nullptr;
}

// The player's own row, or his clan's, stays in sight: while the list does not show it, a copy lies
// below. Who has no place has no row.
void LeaderboardsWindow::ShowOwnRow() {
  const std::optional<PlayerLeaderboardInfo>& own = Board(_currentTab).own;
  // Without an own row or a readable place this is 0, so isBelow is false and `own` is not
  // dereferenced below.
  const int place = own ? PlaceOf(*own).value_or(0) : 0;
  bool isBelow = place > kPodium;
  // One visible cell with the own index is enough to hide the copy: for place 7 that is index 3.
  for (const ListCell* cell : _scroller->ActiveCells())
    isBelow &= cell->dataIndex != place - 1 - kPodium;
  _localPlayerItem->SetActive(isBelow && !own->badge);
  _localLegionItem->SetActive(isBelow && own->badge);
}

void LeaderboardsWindow::Open(UniqueId id) {
  // The ids in this tab belong to clans, in the others to players.
  if (_currentTab == LeaderboardTabs::BestLegions)
    App::ShowClanOf(id);
  else
    App::ShowProfileOf(id, _loadingImage);
}

void LeaderboardsWindow::OpenLeagueWindow() { App::ShowLeagueProgression(); }

void LeaderboardsWindow::OpenLeagueDescrptionWindow() {
  ui::Sounds().PlayPopUpOpen();
  App::ScreenManager()->AppendWindow(ui::Get<LeagueDescrptionPopup>());
}

void LeaderboardsWindow::OpenRulePopup() {
  App::OpenDescriptionPopup(App::DescriptionType::LeagueMatchRulePop);
}

void LeaderboardsWindow::ShowRewards(const PlayerLeaderboardInfo& info) {
  const std::optional<int> place = PlaceOf(info);
  // Without a place there is no reward to look up, and the tap does nothing.
  if (!place) return;
  const auto view = ui::Get<LeagueRewardViewController>();
  view->Setup(*place, _currentTab == LeaderboardTabs::Weekly);
  App::ScreenManager()->AppendWindow(view);
}

LeaderboardTopThreeItemController* LeaderboardsWindow::TopThree() const {
  // Null while ShowTab has hidden the content to wait for the first rows, so callers must check
  // it.
  return _content->ActiveInHierarchy() ? _topThree.Get() : nullptr;
}
