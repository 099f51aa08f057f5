// Shows a vector in a list view. It is a member of the window, outside the field table:
//   ui::BoundList<ClanWar> _wars;
//   _wars.Bind(_warList, _warCell, &ClanWarCellView::Setup);   // Once, in `OnAssembled`.
//   _wars.SetRows(history.wars);                               // Whenever the data changes.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "core/types/unique_id.h"
#include "engine/canvas/scrolling/list_view.h"

namespace ui {

template <class Row>
class BoundList final : public Tracked, public IListSource {
 public:
  // Optional. Without it a cell is as long as its template.
  std::function<float(const Row&)> sizeOf;
  // Optional, for a list in which rows come and go above those that the player reads: these stay
  // where they are. At its start, the list shows what is new there. Rows with an empty id count
  // for nothing.
  std::function<UniqueId(const Row&)> idOf;

  BoundList() = default;
  BoundList(const BoundList&) = delete;

  // `setup` fills a cell. It is a method of the cell or a function that takes the cell first; then
  // comes the row and, if it wants that, the row's index. Cells are used again for other rows, so
  // it sets everything that it ever changes.
  template <class Cell, class Setup>
  void Bind(const Ref<ListView>& list, const Ref<Cell>& original, Setup setup) {
    _kinds.clear();
    BindWhere([](const Row&) { return true; }, original, std::move(setup));
    _list = list;
    list->SetSource(this);
  }

  // After `Bind`: another kind of cell for some rows, such as headings. The last one that fits
  // wins.
  template <class Cell, class Setup>
  void BindWhere(std::function<bool(const Row&)> fits, const Ref<Cell>& original, Setup setup) {
    const auto fill = [setup](ListCell& cell, const Row& row, int index) {
      if constexpr (std::is_invocable_v<const Setup&, Cell&, const Row&, int>)
        std::invoke(setup, static_cast<Cell&>(cell), row, index);
      else
        std::invoke(setup, static_cast<Cell&>(cell), row);
    };
    _kinds.insert(_kinds.begin(), Kind{std::move(fits), original, fill});
  }

  // The list keeps the rows, and stays where the player has scrolled it.
  void SetRows(std::vector<Row> rows) {
    const std::vector<Row> old = std::exchange(_rows, std::move(rows));
    if (!_list) return;
    if (const auto kept = FindKept(old)) return _list->ReloadKeepingCell(kept->first, kept->second);
    _list->ReloadKeepingPosition();
  }
  // The same for other content, such as another tab: the list goes back to its start.
  void SetRowsFromStart(std::vector<Row> rows) {
    _rows = std::move(rows);
    if (_list) _list->ReloadData();
  }
  const std::vector<Row>& Rows() const { return _rows; }

 private:
  struct Kind {
    std::function<bool(const Row&)> fits;
    Ref<ListCell> original;
    std::function<void(ListCell&, const Row&, int)> fill;
  };

  const Kind& KindOf(const Row& row) const {
    return *std::ranges::find_if(_kinds, [&](const Kind& kind) { return kind.fits(row); });
  }

  // The place, before and now, of the first row in view that is still listed.
  std::optional<std::pair<int, int>> FindKept(const std::vector<Row>& old) const {
    if (!idOf || _list->FirstVisible() < 0 || _list->Position() <= 0) return std::nullopt;
    const int end = std::min<int>(_list->LastVisible() + 1, std::ssize(old));
    for (int before = _list->FirstVisible(); before < end; ++before) {
      const UniqueId id = idOf(old[before]);
      const auto now = std::ranges::find(_rows, id, idOf);
      if (!id.IsEmpty() && now != _rows.end())
        return std::pair(before, static_cast<int>(now - _rows.begin()));
    }
    return std::nullopt;
  }

  int GetNumberOfCells(ListView&) override { return static_cast<int>(_rows.size()); }

  float GetCellViewSize(ListView& list, int index) override {
    if (sizeOf) return sizeOf(_rows[index]);
    const Vector2 size = RectOf(KindOf(_rows[index]).original).Size();
    return list.horizontal ? size.x : size.y;
  }

  ListCell* GetCellView(ListView& list, int index, int) override {
    if (index >= std::ssize(_rows)) return nullptr;  // A reload is still due.
    const Kind& kind = KindOf(_rows[index]);
    ListCell* cell = list.GetCell(kind.original);
    kind.fill(*cell, _rows[index], index);
    return cell;
  }

  Ref<ListView> _list;
  std::vector<Kind> _kinds;
  std::vector<Row> _rows;
};

}  // namespace ui
