/*
 * Keeps a rectangle for each item and lends cells to the items that overlap the viewport.
 * `LoadData` measures the items through the delegate, then `OnValueChanged` hands out the cells,
 * and does so again when the view scrolls. A cell moves between `ActiveItems` and `_itemPool`: out
 * of sight it is switched off and pooled, and a delegate that asks for the same identifier gets it
 * back. The rectangles are as old as the last `LoadData`, so a change in the number or size of
 * items calls for a new one.
 */
#include "ui/widgets/scrolling/scroll_rect_ex.h"

#include "engine/canvas/layout/layout_element.h"
#include "engine/canvas/layout/layout_group.h"
#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ScrollRectItemEx);
REGISTER_COMPONENT(ScrollRectEx);

void ScrollRectEx::Wire(ui::Wiring& w) {
  w.Needs<ScrollView>();
  if (auto* view = GetComponent<ScrollView>()) w.On(view->Scrolled, &ScrollRectEx::OnValueChanged);
}

void ScrollRectEx::LoadData() {
  if (!Delegate) return;
  // Has to come before `InitRect`, which clears `_items` and with it the record of which cell
  // shows which item.
  ClarActiveItems();
  InitRect();
  OnValueChanged();
}

void ScrollRectEx::GoToStart() {
  View().StopMovement();
  View().MoveContentTo(Vector2(0));
}

void ScrollRectEx::GoTo(int index) {
  const bool vertical = View().vertical;
  const int along = vertical ? Axis::Vertical : Axis::Horizontal;
  // y is negative in a list that scrolls down, so the distance from the start is the absolute
  // value. `at` throws for an index without an item.
  const float middle = std::abs(_items.at(index).rect.Center()[along]);
  const float seen = View().Viewport().Size()[along], whole = View().Content().Size()[along];
  // With the middle at 500, a view of 300 and a content of 1000 the offset is 350. The inner `max`
  // keeps the upper limit from falling below the lower one, which `clamp` doesn't allow.
  const float offset = std::clamp(middle - seen / 2, 0.0f, std::max(whole - seen, 0.0f));
  View().StopMovement();
  View().MoveContentTo(vertical ? Vector2(0, offset) : Vector2(-offset, 0));
  OnValueChanged();
}

// "Along" is the way the list scrolls; both axes count away from the upper left corner.
void ScrollRectEx::InitRect() {
  const bool vertical = View().vertical;
  const int along = vertical ? Axis::Vertical : Axis::Horizontal, across = 1 - along;
  const int count = std::max(_count, 1);
  const Vector2 start(_padding.left, _padding.top);
  Vector2 extent(0);
  extent[across] = _spacing[across] * (count - 1);
  float lineStart = 0;
  _items.clear();
  // Three cells of 100 by 50 to a row, with a spacing of 10, start at x 0, 110 and 220, and the
  // next row begins 60 further down. The first item of a line sets how deep the line is.
  for (int index = 0, place = 0, number = Delegate->GetNumber(); index < number; ++index) {
    bool isTitle = false;
    const Vector2 size = Delegate->GetCellSize(index, isTitle);
    // A title ends a half-filled line, and `place` is 0 again after it, so the next item opens a
    // new line.
    if (isTitle) place = 0;
    if (place == 0) {
      lineStart = index == 0 ? 0 : extent[along] + _spacing[along];
      extent[along] = lineStart + size[along];
    }
    if (!isTitle) extent[across] = size[across] * count + _spacing[across] * (count - 1);

    Vector2 corner = start;
    corner[along] += lineStart;
    corner[across] += place * (size[across] + _spacing[across]);
    // A rectangle is stored by its lower corner: a cell that starts 60 down and is 50 high gets y
    // -110.
    _items.push_back({{corner.x, -corner.y - size.y, size.x, size.y}});
    place = isTitle ? 0 : (place + 1) % count;
  }

  RectTransform& content = View().Content();
  // The list places its cells itself.
  if (auto* group = content.GetComponent<LayoutGroup>()) group->SetEnabled(false);
  const Vector2 hanger = vertical ? Vector2(0.5f, 1) : Vector2(0, 0.5f);
  content.SetAnchors(hanger, hanger);
  content.SetPivot(hanger);
  // Sets the axis across alone, as the other one holds the scroll position.
  vertical ? content.SetAnchoredX(0) : content.SetAnchoredY(0);
  const Vector2 size = extent + _padding.Total();
  content.SetSizeDelta(size);
  // The view fits its content again with every layout.
  content.Object().GetOrAddComponent<LayoutElement>().SetPreferredSize(size);
}

void ScrollRectEx::OnValueChanged() {
  if (!Delegate) return;
  const RectTransform& content = View().Content();
  const Rect screen = View().Viewport().ScreenRect();
  // The items are measured from the content's upper left corner, not from its pivot, so the view
  // is shifted to match.
  const Vector2 corner(content.LocalRect().x, content.LocalRect().Max().y);
  const Rect view = Rect::FromCorners(content.ScreenToLocal(screen.Min()) - corner,
                                      content.ScreenToLocal(screen.Max()) - corner);

  // Cells that went out of sight are pooled first, so that the delegate can get them again in the
  // loop below.
  for (Item& item : _items) {
    if (item.cellView && !item.rect.Overlaps(view)) Recycle(std::exchange(item.cellView, nullptr));
  }
  for (size_t index = 0; index < _items.size(); ++index) {
    if (_items[index].cellView || !_items[index].rect.Overlaps(view)) continue;
    ScrollRectItemEx* cell = Delegate->GetScrollRectItemEx(*this, static_cast<int>(index));
    // Looks the item up again after the delegate's call instead of holding a reference across it.
    // If the delegate returned null, the item is asked for again at the next scroll.
    _items.at(index).cellView = cell;
    if (cell) UpdateCellInfo(_items[index]);
  }
}

void ScrollRectEx::UpdateCellInfo(Item& item) {
  RectOf(item.cellView)
      .Place(Alignment::UpperLeft, {item.rect.x, item.rect.Max().y}, item.rect.Size());
  ActiveItems.push_back(item.cellView);
  item.cellView->SetActive(true);
}

// Takes the cell out of the pool, but it enters `ActiveItems` once the delegate has returned it.
// The delegate therefore has to return the cell it took.
ScrollRectItemEx& ScrollRectEx::GetScrollRectItemEx(const ScrollRectItemEx& cellTemplate) {
  auto free = std::ranges::find_if(_itemPool, [&](const auto& cell) {
    return cell && cell->Identifier == cellTemplate.Identifier;
  });
  ScrollRectItemEx& cell =
      free != _itemPool.end() ? **free : Instantiate(cellTemplate, &View().Content().Object());
  std::erase(_itemPool, &cell);
  cell.Object().SetLocalScale(Vector3(1));
  return cell;
}

void ScrollRectEx::Recycle(const Ref<ScrollRectItemEx>& cell) {
  // Comes before the test for null, so that an empty entry leaves the list too and the loop in
  // `ClarActiveItems` can end. That loop passes a copy, because this erases the element itself.
  std::erase(ActiveItems, cell);
  if (!cell) return;
  cell->SetActive(false);
  _itemPool.push_back(cell);
}

void ScrollRectEx::ClarActiveItems() {
  while (!ActiveItems.empty()) Recycle(Ref(ActiveItems.back()));
  for (Item& item : _items) item.cellView = nullptr;
}

void ScrollRectEx::OnDestroyed() {
  // Moves the cells in use to the pool, so that the loop below destroys them as well.
  ClarActiveItems();
  for (const Ref<ScrollRectItemEx>& cell : std::exchange(_itemPool, {})) {
    if (cell) cell->Object().Destroy();
  }
}
