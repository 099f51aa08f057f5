// Asking the source, and keeping cells for what is in view.
#include "engine/base/scope_exit.h"
#include "engine/canvas/layout/layout.h"
#include "engine/canvas/scrolling/list_view.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/world/instantiate.h"

namespace engine {
namespace {

// For a source that never asks for the kind of cell that it leaves behind.
constexpr size_t kMostRecycled = 256;

}  // namespace

// Only marks the reload, which then starts from the beginning. It runs in the next late frame, or
// sooner if a jump, a snap or `SetPosition` needs the measures.
void ListView::SetSource(IListSource* source) {
  _source = source;
  // A source that is also `Tracked` can be watched, and counts as null once it is gone. Any other
  // has to outlive its use by the list.
  const auto* tracked = dynamic_cast<const Tracked*>(source);
  _sourceLife = tracked ? std::optional<AnyRef>(tracked) : std::nullopt;
  _reloadDue = true;
  _dueFactor = 0;
}

IListSource* ListView::Source() const { return _sourceLife && !*_sourceLife ? nullptr : _source; }

void ListView::ReloadData(float positionFactor) { Reload(positionFactor); }

void ListView::ReloadKeepingPosition() { Reload(std::nullopt); }

void ListView::ReloadKeepingCell(int before, int after) {
  // The old start must be read here, as the reload throws the old measures away.
  Reload(std::nullopt, KeptCell{after, PositionOf(before)});
}

void ListView::ReloadIfDue() {
  if (_reloadDue) Reload(_dueFactor);
}

void ListView::Reload(std::optional<float> positionFactor, std::optional<KeptCell> kept) {
  // A reload that the source asks for while it is answering has to wait.
  _reloadDue = _asking;
  _dueFactor = positionFactor;
  if (_asking) return;
  {
    _asking = true;
    // Clears the flag even if the source throws; otherwise every later reload would wait forever.
    const ScopeExit answered([this] { _asking = false; });
    // Every shown cell goes back, so that the source is asked to fill each one anew.
    RecycleAll();
    MeasureCells();
  }
  SizeContent();
  // Layout has to run before the viewport's size is used to limit the position.
  RebuildNow(*this);
  if (positionFactor) Scroller().StopMovement();
  // Two rows of 100 put in before row 3, with a spacing of 10, move its start from 330 to 550. The
  // offset grows by the same 220, and the row stays put on the screen.
  const float shift = kept ? PositionOf(kept->index) - kept->start : 0;
  MoveContent(Limited(positionFactor ? *positionFactor * ScrollSize() : Offset() + shift));
}

void ListView::MeasureCells() {
  _ends.clear();
  const int count = Source() ? Source()->GetNumberOfCells(*this) : 0;
  bool complained = false;
  // The source is looked up again each time, since it may vanish while answering. The list then
  // keeps the cells measured so far.
  for (int i = 0; i < count && Source(); ++i) {
    float size = Source()->GetCellViewSize(*this, i);
    // Written this way round, the test also catches NaN. Sizes above zero keep the ends rising,
    // which the binary search in `CellIndexAt` relies on.
    if (!(size > 0)) {
      if (!std::exchange(complained, true))
        Log::Warning("The list \"{}\" got the size {} for cell {}", Object().Path(), size, i);
      size = 1;
    }
    _ends.push_back((i > 0 ? _ends.back() + spacing : 0) + size);
  }
}

void ListView::SizeContent() {
  using Movement = ScrollView::Movement;
  ScrollView& scroller = Scroller();
  scroller.horizontal = horizontal;
  scroller.vertical = !horizontal;
  // A loop has no ends to stop at. On the way back only the unrestricted movement is replaced, so
  // a clamped list stays clamped.
  if (loop)
    scroller.movement = Movement::Unrestricted;
  else if (scroller.movement == Movement::Unrestricted)
    scroller.movement = Movement::Elastic;

  const float length = _ends.empty() ? 0 : _ends.back() + padding.Total()[Along()];
  RectTransform& content = scroller.Content();
  // With the pivot at the upper left, an anchored position of 0 is the start of the list. The
  // anchors stretch the content across the list and draw together along it, so there the size
  // delta is the length itself.
  content.SetPivot({0, 1});
  content.SetAnchors({0, horizontal ? 0 : 1}, {horizontal ? 0 : 1, 1});
  content.SetSizeDelta(horizontal ? Vector2(length, 0) : Vector2(0, length));
}

void ListView::ShowCellsInView() {
  // The source and the handlers called below may move the list, which would otherwise start this
  // again while `_shown` is half changed.
  if (_asking || _ends.empty()) return;
  _asking = true;
  const ScopeExit answered([this] { _asking = false; });

  const float start = Offset(), end = start + ViewportSize();
  const int first = CellIndexAt(start);
  int last = CellIndexAt(end);
  // A viewport that ends in a gap, or just where a cell starts, shows nothing of that cell: with
  // cells of 100 and a spacing of 10, an end at 210 finds the third cell, which starts at 220, so
  // the second is the last.
  if (last > first && StartOf(last) >= end) --last;

  auto endShown = [this] { return _firstShown + static_cast<int>(_shown.size()); };
  while (!_shown.empty() && (_firstShown < first || _firstShown > last)) RecycleFirst();
  // Cells that leave are recycled before new ones are asked for, so that they can be used again at
  // once.
  while (!_shown.empty() && endShown() > last + 1) {
    const Ref cell = _shown.back();
    _shown.pop_back();
    Recycle(cell);
  }
  if (_shown.empty()) _firstShown = first;
  while (_firstShown > first) {
    // A null cell is stored as well. It holds its place, because the cell index follows from the
    // place in `_shown`.
    const Ref cell = ShowCell(_firstShown - 1);
    _shown.push_front(cell);
    --_firstShown;
    if (cell) VisibilityChanged.Raise(*cell);
  }
  while (endShown() <= last) {
    const Ref cell = _shown.emplace_back(ShowCell(endShown()));
    if (cell) VisibilityChanged.Raise(*cell);
  }
}

Ref<ListCell> ListView::ShowCell(int cellIndex) {
  const int dataIndex = DataIndexOf(cellIndex);
  Ref<ListCell> cell;
  if (Source())
    Guarded("A list's source", [&] { cell = Source()->GetCellView(*this, dataIndex, cellIndex); });
  if (!cell) return nullptr;
  // The indices are set once the source has answered, so within `GetCellView` a reused cell may
  // still carry its old ones.
  cell->dataIndex = dataIndex;
  cell->cellIndex = cellIndex;
  cell->_shown = true;
  cell->Object().SetParent(&Scroller().Content().Object());
  // Stretching sets both axes, and the span then replaces the one along the list. In the other
  // order the cell would fill the whole content.
  RectOf(cell).Stretch(padding);
  RectOf(cell).SetSpan(Along(), StartOf(cellIndex), SizeOf(dataIndex));
  // Comes last, so that whatever runs on activation finds the indices and the rectangle in place.
  cell->SetActive(true);
  return cell;
}

ListCell& ListView::TakeCell(ListCell& original) {
  const auto reusable = std::ranges::find_if(_recycled, [&](const Ref<ListCell>& waiting) {
    const ListCell* cell = waiting.Get();
    // The exact type has to match, since `GetCell` casts the result to the original's class
    // without a check.
    if (!cell || typeid(*cell) != typeid(original)) return false;
    return original.cellIdentifier.empty() ? cell->_origin.Get() == &original
                                           : cell->cellIdentifier == original.cellIdentifier;
  });
  if (reusable != _recycled.end()) {
    ListCell& cell = **reusable;
    _recycled.erase(reusable);
    return cell;
  }
  ListCell& cell = Instantiate(original, &Scroller().Content().Object());
  cell._origin = &original;
  return cell;
}

void ListView::Recycle(Ref<ListCell> cell) {
  if (cell) WillRecycle.Raise(*cell);
  // A handler of `WillRecycle` may have destroyed the cell.
  if (!cell) return;
  ListCell& leaving = *cell;
  leaving._shown = false;
  leaving.SetActive(false);
  if (_recycled.size() < kMostRecycled)
    _recycled.push_back(cell);
  else
    leaving.Object().Destroy();
  // `IsShown` is already false here, which lets a handler tell leaving from appearing.
  VisibilityChanged.Raise(leaving);
}

void ListView::RecycleFirst() {
  const Ref cell = _shown.front();
  _shown.pop_front();
  // The queue and its first index change together, before `Recycle` raises events, so that
  // handlers see them agree.
  ++_firstShown;
  Recycle(cell);
}

void ListView::RecycleAll() {
  while (!_shown.empty()) RecycleFirst();
}

void ListView::ClearAll() {
  // Shown cells have to pass into the recycled ones first, or `ClearRecycled` would miss them.
  RecycleAll();
  ClearRecycled();
}

void ListView::ClearRecycled() {
  // The cells are taken out first, so that nothing set off by their destruction can change the
  // vector during the loop.
  for (const Ref<ListCell>& cell : std::exchange(_recycled, {})) {
    if (cell) cell->Object().DestroyNow();
  }
}

void ListView::RefreshActiveCells() {
  for (ListCell* cell : ActiveCells()) cell->RefreshCellView();
}

int ListView::FirstVisible() const { return _shown.empty() ? -1 : DataIndexOf(_firstShown); }

int ListView::LastVisible() const {
  // In a loop this can be lower than the first: cells 3 to 6 of 5 give the data indices 3 and 1.
  return _shown.empty() ? -1 : DataIndexOf(_firstShown + std::ssize(_shown) - 1);
}

ListCell* ListView::CellAt(int dataIndex) const {
  // A short loop may show the same data index twice; the one nearer the start is found.
  const auto found = std::ranges::find_if(
      _shown, [&](const Ref<ListCell>& cell) { return cell && cell->dataIndex == dataIndex; });
  return found == _shown.end() ? nullptr : found->Get();
}

std::vector<ListCell*> ListView::ActiveCells() const {
  std::vector<ListCell*> cells;
  for (const Ref<ListCell>& cell : _shown) {
    if (cell) cells.push_back(cell.Get());
  }
  return cells;
}

}  // namespace engine
