#pragma once

#include "events/championship/prizes/championship_prizes_cell.h"
#include "ui/widgets/scrolling/bound_list.h"

// The prizes of the player's own championship, a row for each place.
class ChampionshipPrizesScrollerControler final : public ui::Widget {
 public:
  void RefreshData();

 private:
  void OnStart() override;

  ui::BoundList<int> _prizes;  // The places.

  Ref<ListView> _scroller;
  Template<ChampionshipPrizesCell> _prizeCell;
  FIELDS(_scroller, _prizeCell)
};
