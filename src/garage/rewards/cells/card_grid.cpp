/*
 * Tries 3 to 30 columns, stops at the first count whose scaled rows fit the height, and hands the
 * resulting cell size, spacing and an evened-out column count to the GridLayout.
 */
#include "garage/rewards/cells/card_grid.h"

#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(CardGrid);

void CardGrid::AdaptGrid(int cards) {
  constexpr int kFewestColumns = 3, kMostColumns = 30;
  constexpr float kSlack = 1.05f;
  SetActive(cards > 0);
  GridLayout& grid = Object().GetOrAddComponent<GridLayout>();
  const Padding pad = grid.GetPadding();
  const Vector2 room = RectOf(*this).Size(), cell = _initialCellSize, gap = _initialSpacing;
  for (int columns = kFewestColumns; columns <= kMostColumns; ++columns) {
    const float width = cell.x * columns + pad.left + pad.right + gap.x * (columns - 1);
    // The cap at 1 means that cells shrink but never grow.
    _initialScale = std::min(1.f, room.x / (width * kSlack));
    const int rows = (cards + columns - 1) / columns;
    if (room.y >= pad.top + pad.bottom + _initialScale * (rows * cell.y + (rows - 1) * gap.y))
      break;
  }
  grid.SetCellSize(cell * _initialScale);
  grid.SetSpacing(gap * _initialScale);
  // The rows get nearly the same number of cards, because a single card in the last row looks
  // wrong.
  const int longest = std::max(1, FloorToInt((room.x - pad.left - pad.right + grid.Spacing().x) /
                                             (grid.CellSize().x + grid.Spacing().x)));
  const int rows = std::max(1, (cards + longest - 1) / longest);
  // Nine cards with room for four in a row need three rows, so this sets three columns: 3, 3, 3
  // instead of 4, 4, 1.
  grid.SetColumns((cards + rows - 1) / rows);
}
