/*
 * Fills a scrolling list once and moves it to the item that matters. OnCreated covers the list
 * with the load panel and defers the filling to InitListWindow, which adds the items, snaps and
 * uncovers the list. Later calls of Show refresh the items and snap again.
 */
#include "ui/windows/list_window.h"

#include "core/timers/stopwatch.h"
#include "core/utils/canvas_objects.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(ListItemBase);
REGISTER_COMPONENT(ListWindowBase);

// This is not a routine: if it were, showing or closing the window in the next frame would stop it,
// and the window would stay empty.
void ListWindowBase::OnCreated() {
  Window::OnCreated();
  LoadPanel->SetActive(true);
  Invoke("InitListWindow", 0, [this] { InitListWindow(); });
}

void ListWindowBase::InitListWindow() {
  Stopwatch watch;
  watch.Start();
  AddItems(_content->Object());
  SnapToSelected();
  LoadPanel->SetActive(false);
  watch.Report("ListWindow", true);
}

void ListWindowBase::Show() {
  Window::Show();
  // Before the items are made, this and the snap find nothing to do; InitListWindow then snaps by
  // itself.
  Refresh();
  SnapToSelected();
}

void ListWindowBase::Refresh() {
  for (ListItemBase* item : Items()) item->Refresh();
}

std::vector<ListItemBase*> ListWindowBase::Items() const {
  return _content->Object().GetComponentsInChildren<ListItemBase>();
}

void ListWindowBase::JumpData(UniqueId rankId, bool isJumprank) {
  _jumpRank = isJumprank ? std::optional(rankId) : std::nullopt;
}

void ListWindowBase::SnapToSelected() {
  const std::vector<ListItemBase*> items = Items();
  for (ListItemBase* item : items) {
    // The first item without a rank ends the search, and the selected item is looked for instead.
    if (!_jumpRank || !item->RankId()) break;
    if (item->RankId() == _jumpRank) return SnapTo(*item);
  }
  const auto selected = std::ranges::find_if(items, &ListItemBase::Selected);
  if (!items.empty()) SnapTo(selected != items.end() ? **selected : *items.front());
}

void ListWindowBase::SnapTo(const ListItemBase& item) {
  // While the window is inactive no scroll starts, so `_jumpRank` is kept for the next snap.
  if (ActiveInHierarchy()) Start(ScrollTo(&RectOf(item)));
}

Routine ListWindowBase::ScrollTo(Ref<RectTransform> item) {
  co_await Seconds{0.01};
  // Cleared only after the wait, so that a second snap within it still goes to the same card.
  _jumpRank.reset();
  if (!item) co_return;
  // Snapping puts the item's middle on the view's edge; from there it goes to the middle.
  ScrollView& view = *_scrollRect;
  const Axis::Index axis = view.vertical ? Axis::Vertical : Axis::Horizontal;
  (view.vertical ? Utils::SnapToRectVertical : Utils::SnapToRectHorizontal)(view, *_content, *item);
  const Vector2 half = view.Viewport().Size() / 2.f;
  _content->SetAnchoredPosition(_content->AnchoredPosition() +
                                (view.vertical ? Vector2(0, -half.y) : Vector2(half.x, 0)));
  // Items near an end of the list cannot reach the middle; the clamp stops the view at that end.
  view.SetNormalizedPosition(axis, Clamp01(view.NormalizedPosition()[axis]));
}
