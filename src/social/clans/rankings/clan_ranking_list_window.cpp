/*
 * Shows three rankings in one window: clan members by wars, members by missions, and the best
 * clans. Show starts two independent loads, one for the members and one for the clans, and draws
 * at once what is already kept. Every change, be it an answer or another tab, ends in ShowTab,
 * which redraws the podium, the list and the status from the stored data without requesting
 * anything. The first three places go to the podium and the rest to a list, so list rows and
 * places differ by an offset that several helpers have to respect.
 */
#include "social/clans/rankings/clan_ranking_list_window.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "core/text/format.h"
#include "core/types/convert_all.h"
#include "data/clans/player_clan_data.h"
#include "data/progress/flag_data.h"
#include "data/progress/rank_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "social/clans/page/clan_pages.h"
#include "social/clans/rankings/clan_ranking_cell.h"
#include "social/clans/rankings/clan_rankings_panel.h"
#include "social/leagues/leaderboard_top_three.h"
#include "ui/garage_audio.h"
#include "ui/kit/list_status.h"
#include "ui/screen_manager.h"
#include "ui/texts/player_text.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanRankingListWindow);

namespace {

// The page opens with the ranking of clans. It may be shown again whenever the clan changes, and
// must then keep the ranking that the player has selected.
const ClanPage kRankingPage({.tab = SocialTab::FrontPageRanking,
                             .window =
                                 [] { return Ref<GameScreen::Window>(ClanPageRanking.Get()); },
                             .willShow =
                                 [] {
                                   if (!ClanPageRanking->Active()) ClanPageRanking->ShowLegion();
                                 }});

constexpr int kPodium = 3;

// Gives the entries below the podium. The minimum keeps the start inside a short ranking: of 5
// entries the last 2 remain, while with 2 entries the start equals the end and the result is
// empty.
std::vector<HandlerResponses::ClanRankingEntry> Rest(
    const std::vector<HandlerResponses::ClanRankingEntry>& entries) {
  return {entries.begin() + std::min<size_t>(kPodium, entries.size()), entries.end()};
}

// The order of the entries is the ranking, so the place is the index plus 1. A result of 0 means
// that the player is not ranked, and callers must check for it before they index with place - 1.
int PlaceOfPlayer(const std::vector<HandlerResponses::ClanRankingEntry>& entries) {
  const auto own = std::ranges::find(entries, App::UserProfile().PublicId(),
                                     &HandlerResponses::ClanRankingEntry::publicId);
  return own == entries.end() ? 0 : static_cast<int>(own - entries.begin()) + 1;
}

PlayerLeaderboardInfo InfoOf(const HandlerResponses::ClanRankingEntry& entry) {
  return {.publicId = entry.publicId,
          .name = entry.name,
          .score = std::to_string(entry.scoreCurrent),
          .pastScores = LocalizationKey("clanRankings.past")
                            .GetLocalized(Format("{0:N0}", entry.scoreLast),
                                          Format("{0:N0}", entry.scoreAllTime)),
          .flag = App::Flags().Get(entry.flag),
          .rank = App::Ranks().Get(entry.rankId),
          .isPlayer = entry.publicId == App::UserProfile().PublicId(),
          .vipinfor = entry.vipInfo};
}

// Whether the list shows the row of this place. The podium has the first three.
bool IsInView(const ListView& list, int place) {
  // The list starts after the podium, so place 4 is row 0. With rows 0 to 5 visible, place 9 (row
  // 5) is in view and place 10 (row 6) is not.
  return place <= kPodium ||
         (place - 1 - kPodium >= list.FirstVisible() && place - 1 - kPodium <= list.LastVisible());
}

}  // namespace

void ClanRankingListWindow::Wire(Wiring& w) {
  w.StartsHidden(_loadingPanel, _localPlayerRankCell, _localBestLegionPlayerCell);
  w.Click(_tabs[0].button, &ClanRankingListWindow::ShowWar);
  w.Click(_tabs[1].button, &ClanRankingListWindow::ShowTask);
  w.Click(_tabs[2].button, &ClanRankingListWindow::ShowLegion);
  w.On(_status->RetryTapped, [this] { LoadRankings(); });
}

void ClanRankingListWindow::OnCreated() {
  Window::OnCreated();
  _memberRows.Bind(_memberList, _cellTemplate,
                   [this](ClanRankingCell& cell, const Entry& entry, int index) {
                     cell.EventItemClicked.Bind(this, &ClanRankingListWindow::OpenProfileWindow);
                     // Row 0 of the list is place 4, hence the offset by the podium and by 1.
                     cell.Setup(index + kPodium + 1, entry);
                   });
  _clanRows.Bind(_clanList, _clanItem,
                 [this](RankedClanItem& cell, const PlayerLeaderboardInfo& clan) {
                   cell.EventItemClicked.Bind(this, &ClanRankingListWindow::OpenClanWindow);
                   cell.Show(clan);
                 });
  // Whether the own row is needed depends on the visible rows, so it is decided again whenever
  // either list scrolls.
  _memberList->Scrolled.Bind(this, [this] { ShowOwnRow(); });
  _clanList->Scrolled.Bind(this, [this] { ShowOwnRow(); });
  _localPlayerRankCell->EventItemClicked.Bind(this, &ClanRankingListWindow::OpenProfileWindow);
  _localBestLegionPlayerCell->EventItemClicked.Bind(this, &ClanRankingListWindow::OpenClanWindow);
}

void ClanRankingListWindow::Show() {
  Window::Show();
  LoadRankings();
  ShowTab();
}

// The old rankings stay visible until the new ones have arrived.
void ClanRankingListWindow::LoadRankings() {
  if (!ClanRankingsPanel::GetConfig().Enabled) return;
  // The clans and the members answer separately and in either order. Each callback calls ShowTab,
  // which must therefore cope with one half still being absent.
  Leaderboard::Load(*this, LeaderboardTabs::BestLegions, _bestLegions, [this] { ShowTab(); });
  _membersLoading = App::UserProfile().HasClan();
  // Without a clan there is nothing to request, and PlayerClan() must not be dereferenced below.
  // The rankings of members are emptied here, so that those of a former clan do not remain.
  if (!_membersLoading) Keep({});
  ShowStatus();
  if (!_membersLoading) return;
  App::GetMetagameHandlerClient()
      .GetClanRankings(App::UserProfile().PlayerClan()->Clan->publicId)
      ->OnFinished(this, [this](auto& request) {
        const auto answer = request.ResultOr(nullptr);
        _membersLoading = false;
        // A failure leaves the kept rankings alone. ShowStatus reports it only if nothing is
        // ranked, so older rows stay usable after a failed reload.
        _membersFailed = !answer;
        if (answer) Keep(*answer);
        ShowTab();
      });
}

void ClanRankingListWindow::Keep(const HandlerResponses::ClanRankings& answer) {
  _warRanks = answer.clanWar;
  _taskRanks = answer.clanMission;
}

void ClanRankingListWindow::Select(TabType tab) {
  // A tap on the open tab ends here, which keeps the scroll position and plays no sound.
  if (_tab == tab) return;
  _tab = tab;
  _memberRows.SetRowsFromStart({});  // Both rankings of members share the list.
  ui::Sounds().PlayTabsAndJoinButtons();
  ShowTab();
}

void ClanRankingListWindow::ShowLeader(TabType tab, std::string name) {
  // The value of the tab is its index in _tabs. Names come from players, so their tags are escaped
  // before they go into the localized text; an empty name gives a dash.
  _tabs[static_cast<size_t>(tab)].leader->SetText(
      name.empty() ? "-" : _tabTipsKey.GetLocalized(Utils::EscapeTags(name)));
}

void ClanRankingListWindow::ShowTab() {
  for (size_t i = 0; i < _tabs.size(); ++i) _tabs[i].on->SetActive(i == static_cast<size_t>(_tab));
  ShowLeader(TabType::War, _warRanks.empty() ? "" : _warRanks[0].name);
  ShowLeader(TabType::Task, _taskRanks.empty() ? "" : _taskRanks[0].name);
  ShowLeader(TabType::Legion,
             _bestLegions.rows.empty() ? "" : _bestLegions.rows[0].name.value_or(""));

  // The lists stay where the player has scrolled them, also when he comes back from a row's page.
  const bool clans = _tab == TabType::Legion;
  _memberList->SetActive(!clans);
  _columns->SetActive(!clans);
  _clanList->SetActive(clans);
  ShowStatus();
  if (clans) {
    const auto& rows = _bestLegions.rows;
    // The podium gets all the rows, the list only those after the third: of 10 clans, indexes 3 to
    // 9 become list rows 0 to 6.
    _topThree->Setup(rows, [this](UniqueId id) { OpenClanWindow(id); });
    _clanRows.SetRows({rows.begin() + std::min<size_t>(kPodium, rows.size()), rows.end()});
    if (_bestLegions.own) _localBestLegionPlayerCell->Show(*_bestLegions.own);
  } else {
    _topThree->Setup(ConvertAll(Members(), InfoOf), [this](UniqueId id) { OpenProfileWindow(id); });
    _memberRows.SetRows(Rest(Members()));
    // The own cell is filled only if the player is ranked. Otherwise it keeps its old content,
    // which does no harm because ShowOwnRow hides it for place 0.
    if (const int place = PlaceOfPlayer(Members()); place > 0)
      _localPlayerRankCell->Setup(place, Members()[place - 1]);
  }
  ShowOwnRow();
}

// Tells why the list is empty. The podium may have players nevertheless.
void ClanRankingListWindow::ShowStatus() {
  const bool clans = _tab == TabType::Legion;
  const size_t ranked = clans ? _bestLegions.rows.size() : Members().size();
  const bool isLoading = clans ? _bestLegions.load > 0 && !_bestLegions.loaded : _membersLoading;
  // The order of these cases matters. More than three ranked means the list has rows and needs no
  // text. Waiting comes before failure, so a retry shows that it is loading although the last
  // attempt failed. With 2 ranked the podium is filled but the list is empty, which gives
  // "noMore"; with 0 it is "none".
  if (ranked > kPodium)
    _status->Hide();
  else if (isLoading && ranked == 0)
    _status->ShowWaiting();
  else if (ranked == 0 && (clans ? _bestLegions.failed : _membersFailed))
    _status->ShowFailed();
  else
    _status->ShowEmpty(ranked == 0 ? "leaderboards.none" : "leaderboards.noMore", "podium");
}

// The player's own row, or that of his clan, stays in view below the list.
void ClanRankingListWindow::ShowOwnRow() {
  // Members() returns the mission ranking on the tab of clans, so the place is forced to 0 there
  // to keep the player's row hidden.
  const int place = _tab == TabType::Legion ? 0 : PlaceOfPlayer(Members());
  _localPlayerRankCell->SetActive(place > 0 && !IsInView(*_memberList, place));
  const auto& own = _bestLegions.own;
  // The place of the clan comes as text. If it is missing or is not a number it counts as 0, which
  // hides the row.
  const int clanPlace = own && own->position ? ParseNumber<int>(*own->position).value_or(0) : 0;
  _localBestLegionPlayerCell->SetActive(_tab == TabType::Legion && clanPlace > 0 &&
                                        !IsInView(*_clanList, clanPlace));
}

void ClanRankingListWindow::OpenProfileWindow(UniqueId publicId) {
  App::ShowProfileOf(publicId, _loadingPanel);
}

void ClanRankingListWindow::OpenClanWindow(UniqueId clanId) { App::ShowClanOf(clanId); }
