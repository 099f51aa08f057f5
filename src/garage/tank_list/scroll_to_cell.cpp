/*
 * Moves the content just far enough for the whole cell to show.
 */
#include "garage/tank_list/scroll_to_cell.h"

#include "engine/canvas/layout/layout.h"

void ScrollToCell(ScrollView& view, const RectTransform& cell) {
  RebuildNow(view);
  RectTransform& viewport = view.Viewport();
  const Rect seen = viewport.LocalRect();
  const float middle = viewport.ScreenToLocal(cell.ScreenRect().Center()).y - seen.Center().y;
  const float limit = (seen.Size().y - cell.Height()) / 2;
  if (std::abs(middle) <= limit) return;
  view.StopMovement();
  // In a view 400 high, a cell of 100 may lie 150 off centre; at 200 the content moves by 50.
  view.MoveContentTo(view.Content().AnchoredPosition() -
                     Vector2(0, middle - std::copysign(limit, middle)));
}
