/*
 * Shows prizes by place, split into tabs that each cover an interval of places. Selecting a tab
 * fills the list with its places, then decides whether the player's own prizes need the separate
 * cell, a choice made again on each scroll. Everything reads the championship through Shown, which
 * prefers the one handed to Setup and falls back on the player's own.
 */
#include "events/championship/prizes/championship_reward_display_popup.h"

#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/garage_audio.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChampionshipTab);
REGISTER_COMPONENT(ChampionshipRewardDisplayPopup);

namespace {

constexpr std::pair<int, int> kIntervals[] = {{1, 10}, {11, 20}, {21, 50}};
// Places 1 to 3 get neither a bright row nor the separate cell in this popup.
constexpr int kPlacesWithMedal = 3;

}  // namespace

void ChampionshipTab::Wire(Wiring& w) {
  w.OwnClick([this] { Tapped.Raise(*this); });
  w.StartsHidden(_on);
}

void ChampionshipTab::InitTextInfos() {
  for (const auto& text : _texts) text->SetText(_rankingTnterval.ToString());
}

void ChampionshipTab::SetSelected(bool selected) { _on->SetActive(selected); }

void ChampionshipRewardDisplayPopup::Defaults() { _tabs.resize(std::size(kIntervals)); }

void ChampionshipRewardDisplayPopup::Wire(Wiring& w) {
  for (const auto& tab : _tabs) w.On(tab->Tapped, &ChampionshipRewardDisplayPopup::OnSelectTab);
  w.On(_scroller->Scrolled, [this] { ScrollingScrolled(); });
  w.StartsHidden(_localPlayerPrizeCell);
}

void ChampionshipRewardDisplayPopup::OnCreated() {
  Window::OnCreated();
  // Stops at the shorter of the two lists; a tab beyond the intervals would keep the interval it
  // already has.
  for (size_t i = 0; i < _tabs.size() && i < std::size(kIntervals); ++i)
    _tabs[i]->SetData(kIntervals[i].first, kIntervals[i].second);
  _ranks.Bind(_scroller, _prizeCell, [this](ChampionshipPrizesCell& cell, int rank) {
    if (const auto championship = Shown())
      cell.Setup(rank, championship->GetPrizes(rank),
                 rank > kPlacesWithMedal && rank == OwnPlace());
  });
  _ranks.sizeOf = [this](int rank) {
    const auto championship = Shown();
    return ChampionshipPrizesCell::HeightFor(
        championship ? championship->GetPrizes(rank) : ChampionshipRewardData(),
        ChampionshipPrizesCell::kMostTiles);
  };
  // A hidden popup can skip the refresh, because Show selects a tab and so fills everything again.
  App::ChampionshipManager().ChampionshipEntryRefreshed.Bind(this, [this] {
    if (ActiveInHierarchy()) RefreshLocalPlayerPrizeInfo();
  });
}

// May be null when nothing was set and the player has no championship, so the row functions test
// the result.
std::shared_ptr<ChampionshipData> ChampionshipRewardDisplayPopup::Shown() const {
  return _championshipData ? _championshipData : App::ChampionshipManager().PlayerChampionship();
}

int ChampionshipRewardDisplayPopup::OwnPlace() const {
  const ChampionshipManager& championships = App::ChampionshipManager();
  if (_championshipData || championships.PlayerRound() != ChampionshipRoundType::Round2) return 0;
  const int place = championships.PlayerRankingPosition();
  // Turning kUnranked into 0 lets callers test for a place with a plain comparison.
  return place == ChampionshipManager::kUnranked ? 0 : place;
}

void ChampionshipRewardDisplayPopup::Show() {
  Window::Show();
  for (const auto& tab : _tabs) tab->InitTextInfos();
  // Opens on the tab used last, or on the first. Selecting it again is needed even if unchanged,
  // since the championship may differ.
  OnSelectTab(_currentTab ? *_currentTab : *_tabs[0]);
}

void ChampionshipRewardDisplayPopup::Dismiss() {
  Window::Dismiss();
  // Without this, the next Show without a Setup would still present the earlier championship.
  _championshipData = nullptr;
  _localPlayerPrizeCell->SetActive(false);
}

void ChampionshipRewardDisplayPopup::OnSelectTab(ChampionshipTab& tab) {
  _currentTab = &tab;
  for (const auto& each : _tabs) each->SetSelected(each == &tab);
  RefreshData();
}

void ChampionshipRewardDisplayPopup::RefreshData() {
  std::vector<int> ranks;
  for (int rank = _currentTab->Data().Min(); rank <= _currentTab->Data().Max(); ++rank)
    ranks.push_back(rank);
  _ranks.SetRowsFromStart(std::move(ranks));
  RefreshLocalPlayerPrizeInfo();
}

void ChampionshipRewardDisplayPopup::RefreshLocalPlayerPrizeInfo() {
  if (const int place = OwnPlace(); place > 0)
    _localPlayerPrizeCell->Setup(place, Shown()->GetPrizes(place), true);
  ScrollingScrolled();
}

// The player's own prizes stay in sight.
void ChampionshipRewardDisplayPopup::ScrollingScrolled() {
  const int place = OwnPlace();
  const auto& ranks = _ranks.Rows();
  const auto row = std::ranges::find(ranks, place);
  // For place 25 in the tab 21-50 the row index is 4, so visible rows 0 to 3 leave it out of view.
  // In the tab 1-10 the place isn't found, which counts as out of view too.
  const bool isInView = row != ranks.end() && row - ranks.begin() >= _scroller->FirstVisible() &&
                        row - ranks.begin() <= _scroller->LastVisible();
  _localPlayerPrizeCell->SetActive(place > kPlacesWithMedal && !isInView);
}
