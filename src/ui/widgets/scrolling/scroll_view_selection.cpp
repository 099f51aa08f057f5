/*
 * Brings a chosen item of a row to the selector by setting a goal for the content's x, `_targetX`,
 * towards which `OnFrame` moves it. A click names the item, while the end of a drag picks it by
 * position. Both go through `ScrollTo`, which also sets `_select`, so that the arrival is reported
 * once. The start of a drag drops the goal and leaves the content to the player. `SetUp` comes
 * first, as clicks and drags choose from its list.
 */
#include "ui/widgets/scrolling/scroll_view_selection.h"

#include "engine/canvas/layout/layout.h"
#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ScrollViewSelection);

void ScrollViewSelection::Wire(ui::Wiring& w) {
  w.Needs<ScrollView>();
  auto* view = GetComponent<ScrollView>();
  if (!view) return;
  w.On(view->DragBegan, &ScrollViewSelection::DragStarted);
  w.On(view->DragEnded, &ScrollViewSelection::DragReleased);
}

void ScrollViewSelection::SetUp(std::vector<Ref<RectTransform>> items, int currentItem) {
  _listItemsRects = std::move(items);
  _currentItem = currentItem >= 0 && currentItem < std::ssize(_listItemsRects) ? currentItem : 0;
  _targetX.reset();
  if (_listItemsRects.empty()) return;
  // The positions of the items are read next, so the layout has to be up to date.
  RebuildNow(*this);
  InstantScrollTo(*_listItemsRects[_currentItem]);
  View().StopMovement();
  // Jumps to the goal that `InstantScrollTo` has just set. The goal stays set, so the next
  // `OnFrame` finds a distance of 0 and clears it.
  View().MoveContentTo({*_targetX, View().Content().AnchoredPosition().y});
  _glideSpeed = 0;
  ReportNextFrame();
}

void ScrollViewSelection::SelectedOnClick(int index) {
  if (index < 0 || index >= std::ssize(_listItemsRects))
    throw RangeError(fmt::format("There is no item {}", index), "index");
  ScrollTo(*_listItemsRects[_currentItem = index]);
  _finishThreshold = _finishThresholdOnClick;
  ReportNextFrame();
}

// Leaves `_currentItem` as it is; the arrival is reported with the item chosen last.
void ScrollViewSelection::ScrollTo(const RectTransform& item) {
  RebuildNow(*this);
  InstantScrollTo(item);
  _select = true;
}

// The content cannot go beyond its ends, so an item near one stops short of the selector.
void ScrollViewSelection::InstantScrollTo(const RectTransform& item) {
  ScrollView& view = View();
  auto local = [&](float screenX) { return view.Rectangle().ScreenToLocal({screenX, 0}).x; };
  float move = local(SelectorX()) - local(item.Object().Position().x);
  if (view.movement != ScrollView::Movement::Unrestricted) {
    const Rect content = view.Content().ScreenRect(), window = view.Viewport().ScreenRect();
    // A content from -200 to 800 in a window from 0 to 500 can move between -300 and 200, so a
    // wish for -450 becomes -300. With a content narrower than the window the limits cross, which
    // `std::clamp` doesn't allow; the next line then sets the move to 0.
    move = std::min(std::max(move, local(window.Max().x) - local(content.Max().x)),
                    local(window.x) - local(content.x));
    if (content.width <= window.width) move = 0;
  }
  _targetX = view.Content().AnchoredX() + move;
}

float ScrollViewSelection::SelectorX() const {
  return _selector ? _selector->Object().Position().x : View().Viewport().ScreenRect().Center().x;
}

void ScrollViewSelection::DragStarted() {
  // The arrival at an item switches inertia off, so a new drag has to switch it on again.
  View().inertia = true;
  _targetX.reset();
  _prevDragX = View().Content().AnchoredX();
}

void ScrollViewSelection::DragReleased() {
  if (!_dragChooses) return;
  // `ItemAfterDrag` looks at the position of every item, so empty references have to go first.
  // This shifts the indices of the items behind them.
  std::erase(_listItemsRects, Ref<RectTransform>());
  if (_listItemsRects.empty()) return;
  ScrollTo(*_listItemsRects[_currentItem = ItemAfterDrag()]);
  _finishThreshold = _finishThresholdOnDrag;
}

// Expects the items in order from left to right, and at least one. With offsets of -120, -20 and
// 80 the nearest is item 1; after a drag to the left `_momentum` goes on to item 2, since item 1
// has already passed the selector.
int ScrollViewSelection::ItemAfterDrag() const {
  auto offset = [&](const Ref<RectTransform>& item) {
    return item->Object().Position().x - SelectorX();
  };
  const auto nearest = std::ranges::min_element(
      _listItemsRects, {}, [&](const auto& item) { return std::abs(offset(item)); });
  int index = nearest - _listItemsRects.begin();
  if (_momentum && _dragSpeed < 0 && offset(*nearest) < 0) ++index;
  if (_momentum && _dragSpeed >= 0 && offset(*nearest) > 0) --index;
  return Clamp(index, 0, static_cast<int>(_listItemsRects.size()) - 1);
}

void ScrollViewSelection::OnFrame() {
  constexpr float kGlideTime = 0.1f, kThere = 0.5f;
  ScrollView& view = View();
  const Vector2 position = view.Content().AnchoredPosition();
  // A frame without movement keeps the last speed, so a short halt before the release doesn't lose
  // the direction.
  if (view.IsDragging() && position.x != _prevDragX)
    _dragSpeed = position.x - std::exchange(_prevDragX, position.x);
  if (view.IsDragging() || !_targetX) return;

  const float distance = std::abs(position.x - *_targetX);
  // Stops the view's own movement, which would otherwise pull against the glide.
  view.StopMovement();
  // `SmoothDamp` comes ever closer without a clear end, so the last half unit is a jump.
  view.MoveContentTo({distance < kThere ? *_targetX
                                        : SmoothDamp(position.x, *_targetX, _glideSpeed, kGlideTime,
                                                     Time::DeltaTime()),
                      position.y});
  if (distance < kThere) _targetX.reset();
  // With a threshold of 50 the arrival is reported at a distance of 40, while the glide still goes
  // on. `max` lets a threshold of 0 work too, and `_select` is cleared only once the distance is
  // small enough.
  if (distance <= std::max(_finishThreshold, kThere) && std::exchange(_select, false)) {
    view.inertia = false;
    ReportNextFrame();
  }
}

void ScrollViewSelection::ReportNextFrame() {
  // The index is copied now, so a choice made before the report doesn't change it.
  Invoke("Report", 0, [this, index = _currentItem] { EventTankSelected.Raise(index); });
}
