/*
 * Shows the ranking as a list whose first row is the cell of the top places and whose further rows
 * start at place 4. The rows and the player's own entry come from TeamLobbyController. Show fills
 * the list, then the pinned row, and then decides whether that row is visible, which is decided
 * anew on each scroll.
 */
#include "social/teams/rankings/team_rankings_popup.h"

#include "app/services.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "social/profiles/profile_entries.h"
#include "social/teams/team_utils.h"
#include "ui/screen_manager.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TeamRankingsPopup);

namespace {

constexpr size_t kTopPlaces = 3;

}  // namespace

void TeamRankingsPopup::Wire(Wiring& w) {
  w.On(_scroller->Scrolled, [this] { ScrollerScrolled(); });
  w.StartsHidden(_loadingImage);
}

void TeamRankingsPopup::OnAssembled() {
  Window::OnAssembled();
  const auto show = [this](UniqueId player) { App::ShowProfileOf(player, _loadingImage); };
  _rows.Bind(_scroller, _cell,
             [show](TeamRankingsItem& cell, const Row& row) { cell.Setup(*row, show); });
  // The empty row carries no data, so the top cell reads the ranking from the controller when it
  // is set up.
  _rows.BindWhere([](const Row& row) { return !row; }, _topCell,
                  [show](TeamRankingsTopItem& cell, const Row&) {
                    cell.Setup(App::Get<TeamLobbyController>().RankingInfos(), show);
                  });
}

void TeamRankingsPopup::Show() {
  Window::Show();
  FillUpList();
  const auto& own = App::Get<TeamLobbyController>().CurrentRankingInfo();
  own ? _playerItem->Setup(*own, {}) : _playerItem->SetupSelf({});
  // Sets the pinned row for the opening position, before the player has scrolled.
  ScrollerScrolled();
  ShowClock();
}

void TeamRankingsPopup::FillUpList() {
  const std::vector<TeamRankingRow>& ranking = App::Get<TeamLobbyController>().RankingInfos();
  // The leading empty row is always there, even when nobody is ranked. Dropping the top places
  // from a shorter ranking just gives no further rows.
  std::vector<Row> rows{std::nullopt};
  std::ranges::copy(ranking | std::views::drop(kTopPlaces), std::back_inserter(rows));
  _scroller->Scroller().SetEnabled(rows.size() > 1);
  _nullContent->SetActive(rows.size() < 2);
  _rows.SetRowsFromStart(std::move(rows));
}

void TeamRankingsPopup::ShowClock() {
  const DateTime end = TeamUtils::GetCurrentTeamTime().endTime;
  const auto closeWithPeriod = [this] {
    HasEntered ? App::ScreenManager()->Close(this) : _TimeContent->SetActive(false);
  };
  _TimeContent->SetActive(end.IsSet());
  if (end.IsSet()) ui::StartCountdown(_countDownTime, end, {.ended = closeWithPeriod});
}

void TeamRankingsPopup::ScrollerScrolled() {
  const auto& own = App::Get<TeamLobbyController>().CurrentRankingInfo();
  // Turns a place into a row index: 4 becomes 1 and 10 becomes 7. Without an own entry it is -1,
  // which never counts as listed, so the row stays pinned.
  const int index = own ? own->position - static_cast<int>(kTopPlaces) : -1;
  const bool isInTop = own && own->position <= static_cast<int>(kTopPlaces);
  const bool isListed =
      index > 0 && _scroller->FirstVisible() <= index && index <= _scroller->LastVisible();
  _playerItem->SetActive(!isInTop && !isListed);
}
