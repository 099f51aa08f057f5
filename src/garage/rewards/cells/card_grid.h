#pragma once

#include "engine/canvas/layout/grid_layout.h"
#include "ui/widget.h"

// A grid that takes more columns, and makes its cells smaller, until all its cards fit. It drives
// the grid layout of its own object.
class CardGrid final : public ui::Widget {
 public:
  // Hides the grid when there are no cards.
  void AdaptGrid(int cards);
  // The share of the initial size that the cells have now.
  float Scale() const { return _initialScale; }

  Vector2 _initialCellSize{150, 200}, _initialSpacing{12, 12};
  float _dealSeconds = 1;  // How long it takes to deal all cards.

 private:
  float _initialScale = 1;
  FIELDS(_initialCellSize, _initialSpacing, _dealSeconds, _initialScale)
};
