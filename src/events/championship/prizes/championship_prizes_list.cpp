/*
 * Fills a list with one row of prizes for each place of the championship that the player has
 * joined. OnStart binds the row filler and the height function first, and only then does
 * RefreshData supply the places. Both functions look the championship up again on each call and
 * cope with its absence.
 */
#include "events/championship/prizes/championship_prizes_list.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(ChampionshipPrizesScrollerControler);

namespace {

constexpr size_t kTilesInLine = 10;

}  // namespace

void ChampionshipPrizesScrollerControler::OnStart() {
  _prizes.Bind(_scroller, _prizeCell, [](ChampionshipPrizesCell& cell, int place) {
    const ChampionshipManager& championships = App::ChampionshipManager();
    const auto championship = championships.PlayerChampionship();
    if (!championship) return;
    // In Round1 no row is bright, whatever the player's ranking position.
    const bool isOwn = championships.PlayerRound() == ChampionshipRoundType::Round2 &&
                       championships.PlayerRankingPosition() == place;
    cell.Setup(place, championship->GetPrizes(place), isOwn);
  });
  _prizes.sizeOf = [](int place) {
    const auto championship = App::ChampionshipManager().PlayerChampionship();
    return ChampionshipPrizesCell::HeightFor(
        championship ? championship->GetPrizes(place) : ChampionshipRewardData(), kTilesInLine);
  };
  App::ChampionshipManager().ChampionshipEntryRefreshed.Bind(
      this, &ChampionshipPrizesScrollerControler::RefreshData);
  RefreshData();
}

void ChampionshipPrizesScrollerControler::RefreshData() {
  const auto championship = App::ChampionshipManager().PlayerChampionship();
  if (!championship) return;
  std::vector<int> places;
  if (!championship->rewards.empty()) {
    // Needs rewards sorted by rising rank: if the first has rank 1 and the last rank 10, ten rows
    // result.
    for (int place = championship->rewards.front().rank; place <= championship->rewards.back().rank;
         ++place)
      places.push_back(place);
  }
  _prizes.SetRows(std::move(places));
}
