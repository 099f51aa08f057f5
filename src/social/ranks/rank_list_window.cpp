/*
 * Lists the major ranks as cards, of which at most one is open and wider than the rest. The
 * selected id is the shared state: the size callback and the cell binding both read it, so a
 * change takes effect at the next reload. Showing the window picks the card to open, waits a frame
 * and then loads the list at that card. Later profile changes and taps reload it in place.
 */
#include "social/ranks/rank_list_window.h"

#include "app/catalogue.h"
#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "data/progress/rank_data.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/ranks/rank_card.h"
#include "social/ranks/rank_ladder.h"
#include "social/ranks/ranks_progress_bar.h"
#include "ui/garage_audio.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(RankListWindow);

namespace {

// The widths of a cell, with the gap behind it.
constexpr float kClosedCell = 276, kOpenCell = 852;

}  // namespace

void RankListWindow::Wire(Wiring& w) { w.On(_ladder->IconTapped, &RankListWindow::RankIconClick); }

void RankListWindow::OnAssembled() {
  Window::OnAssembled();
  _rankDatas.sizeOf = [this](const Def<RankData>& rank) {
    return IdOf(rank) == _currentSelectedId ? kOpenCell : kClosedCell;
  };
  _rankDatas.Bind(_scroller, _cellView, [this](RankCard& card, const Def<RankData>& rank) {
    card.Tapped.Bind(this, &RankListWindow::RankCardClick);
    // SetUp comes first, because opening the reward panel looks at the tank rows that it fills.
    card.SetUp(rank);
    card.SetActiveRewardPanel(IdOf(rank) == _currentSelectedId);
  });
}

void RankListWindow::OnCreated() {
  Window::OnCreated();
  App::FollowProfile(this, [this](User::LocalProfile&) {
    // Until Refresh has finished, profile changes are ignored; the list is loaded with the current
    // profile anyway.
    if (!_initCompleted) return;
    _ladder->UpdateProgressBar();
    _scroller->ReloadKeepingPosition();
  });
}

void RankListWindow::Show() {
  _initCompleted = false;
  Window::Show();
  Start(Refresh());
}

// The list's width is known only after the first frame.
Routine RankListWindow::Refresh() {
  LoadPanel->SetActive(true);
  // The rows are set once and kept. They must exist before InitJumpInfo, which looks up an index
  // in them.
  if (_rankDatas.Rows().empty()) _rankDatas.SetRows(RankLadder::MajorRanks());
  InitJumpInfo();
  co_await NextFrame{};
  _scroller->ReloadData(GetScrollPositionFactor(_jumpIndex));
  LoadPanel->SetActive(false);
  _initCompleted = true;
}

// A stage is shown by the card of its major rank.
void RankListWindow::InitJumpInfo() {
  // A requested rank is used up here, so the next showing goes back to the player's own rank.
  const Def<RankData> wanted = _jumpData ? std::exchange(_jumpData, {}) : App::UserProfile().Rank();
  const int index = App::Ranks().IndexOf(wanted);
  if (index < 0) return;
  const Def<RankData>& major = App::Ranks()[RankLadder::GetLastMajorRankIndex(index)];
  // The lookup falls back to index 0 even if that rank is not major. Such a rank has no card, and
  // IndexOf would return the number of rows.
  if (!major->IsMajorRank()) return;
  _currentSelectedId = IdOf(major);
  _jumpIndex = IndexOf(major);
}

int RankListWindow::IndexOf(const Def<RankData>& rank) const {
  const auto& ranks = _rankDatas.Rows();
  return static_cast<int>(std::ranges::find(ranks, rank) - ranks.begin());
}

float RankListWindow::GetScrollPositionFactor(int index) const {
  // The scrollable length counts one open cell. With five rows, a viewport of 1200 and no padding
  // it is 4 × 276 + 852 - 1200 = 756; index 2 gives 552 / 756, about 0.73, and index 4 is clamped
  // to 1.
  const float length = static_cast<float>(std::ssize(_rankDatas.Rows()) - 1) * kClosedCell +
                       kOpenCell - _scroller->ViewportSize() + _scroller->padding.left;
  return length > 0 ? Clamp01(static_cast<float>(index) * kClosedCell / length) : 0;
}

// Only cells that the list currently holds active are searched, so the result is null while the
// player's card is scrolled away.
RankCard* RankListWindow::GetCurrentRank() const {
  for (ListCell* cell : _scroller->ActiveCells()) {
    auto* card = static_cast<RankCard*>(cell);
    if (card->RankCardType() == RankCard::CardType::CurrentRank) return card;
  }
  return nullptr;
}

void RankListWindow::RankCardClick(RankCard& card) {
  constexpr float kSlideSeconds = 0.25f;
  ui::Sounds().PlayTabsAndJoinButtons();
  const bool opens = !card.ActiveRewardPanel();
  const int index = IndexOf(card.Rank());
  _currentSelectedId = opens ? IdOf(card.Rank()) : UniqueId();
  // Reloaded before measuring, because widths change positions: closing an open card to the left
  // moves the tapped one by 852 - 276 = 576.
  _scroller->ReloadKeepingPosition();
  // A panel that opens beyond the edge of the list slides into view.
  const float start = _scroller->PositionOf(index) - _scroller->Position();
  // In a viewport of 1200, a card starting at 500 would end at 1352, so it is aligned by its far
  // edge; one with a negative start is aligned by its near edge.
  if (opens && (start < 0 || start + kOpenCell > _scroller->ViewportSize())) {
    const float edge = start < 0 ? 0 : 1;
    _scroller->JumpTo(index, {edge, edge, true, Ease::Linear, kSlideSeconds});
  }
}

void RankListWindow::RankIconClick(RankIcon& icon) { _scroller->JumpTo(IndexOf(icon.Rank)); }
