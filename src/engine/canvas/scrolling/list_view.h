#pragma once

#include <deque>
#include <functional>

#include "engine/animation/ease.h"
#include "engine/canvas/canvas_element.h"

namespace engine {

// The base of every row class. A cell is used again and again, and keeps what its last user left.
class ListCell : public Component {
 public:
  // Cells with the same one can stand in for each other; when empty, those of the same template
  // can.
  std::string cellIdentifier;
  int dataIndex = -1;
  int cellIndex = -1;  // In a list that loops, it counts on over the rounds.

  // Whether a list is showing it.
  bool IsShown() const { return _shown; }
  virtual void RefreshCellView() {}

 private:
  friend class ListView;
  Ref<ListCell> _origin;
  bool _shown = false;
  FIELDS(cellIdentifier)
};

// The number is asked once in each reload, then all sizes, then the cells as they come into view.
class IListSource {
 public:
  virtual ~IListSource() = default;
  virtual int GetNumberOfCells(ListView& list) = 0;
  virtual float GetCellViewSize(ListView& list, int dataIndex) = 0;
  // As a rule `list.GetCell(...)`, filled in; may be null.
  virtual ListCell* GetCellView(ListView& list, int dataIndex, int cellIndex) = 0;
};

// The two offsets are shares of the viewport and of the cell that come to lie on each other: 0.5
// and 0.5 centre the cell, 1 and 1 put it at the end.
struct ListJump {
  float scrollerOffset = 0, cellOffset = 0;
  bool useSpacing = true;  // The spacing counts as part of the cell.
  Ease ease = Ease::Immediate;
  float time = 0;
  // Also runs for a bad index, when a drag or another jump takes over, and when the list is hidden.
  std::function<void()> done;
};

// A list of any length that has cells only for what is in view. It drives a scroll view on its own
// object, and adds one where there is none. Positions are distances from the list's start.
class ListView : public CanvasElement {
 public:
  // A change shows at the next reload.
  bool horizontal = false, loop = false;
  float spacing = 0;
  Padding padding;
  // Calls `Snap` whenever a drag has nearly come to rest.
  bool snapping = false;
  float snapOffset = 0.5f, snapTime = 0.2f;

  // With the normalized position of the scroll view, and `Position`; also during jumps.
  Event<ListView&, Vector2, float> Scrolled;
  Event<ListView&, bool> ScrollingChanged;
  Event<ListCell&> VisibilityChanged, WillRecycle;
  Event<ListView&, int> Snapped;  // With the data index.

  // Reloads before the next layout, also for the same source; null empties the list. A source that
  // is a component may be destroyed meanwhile.
  void SetSource(IListSource* source);
  IListSource* Source() const;

  // A recycled or a new copy, for the source. The list switches it on once it is handed back.
  template <std::derived_from<ListCell> T>
  T* GetCell(const Ref<T>& original) {
    return static_cast<T*>(&TakeCell(*original));
  }

  void ReloadData(float positionFactor = 0);  // 0 is the start, 1 the end.
  void ReloadKeepingPosition();
  // For cells that came or went before one that is in view: that one stays where it is on the
  // screen. It had the data index `before`, and has `after` now.
  void ReloadKeepingCell(int before, int after);
  void RefreshActiveCells();
  // These destroy cells: all, or those that wait for another use.
  void ClearAll();
  void ClearRecycled();

  void JumpTo(int dataIndex, ListJump jump = {});
  // Brings the cell nearest to `snapOffset` of the viewport exactly there.
  void Snap();

  int NumberOfCells() const { return static_cast<int>(_ends.size()); }
  // Data indices; -1 while nothing shows.
  int FirstVisible() const;
  int LastVisible() const;
  // Null for a cell that is out of view.
  ListCell* CellAt(int dataIndex) const;
  std::vector<ListCell*> ActiveCells() const;

  float Position() const;
  void SetPosition(float position);
  // The largest position.
  float ScrollSize() const;
  float ViewportSize() const;
  float NormalizedPosition() const;
  // Where a cell starts, or ends.
  float PositionOf(int dataIndex, bool after = false) const;
  bool IsScrolling() const { return _scrolling; }
  bool IsJumping() const { return _glide.has_value(); }

  ScrollView& Scroller() const;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;

 private:
  struct Glide {
    float from, to, elapsed;
    ListJump jump;
  };

  Axis::Index Along() const { return horizontal ? Axis::Horizontal : Axis::Vertical; }
  struct KeptCell {
    int index;
    float start;  // Before the reload.
  };
  // Without a factor it keeps the position, or that of the cell.
  void Reload(std::optional<float> positionFactor, std::optional<KeptCell> kept = {});
  void ReloadIfDue();
  void MeasureCells();
  void SizeContent();
  float LeadingPadding() const { return horizontal ? padding.left : padding.top; }
  float RoundLength() const;
  int DataIndexOf(int cellIndex) const;
  float StartOf(int cellIndex) const;
  float SizeOf(int dataIndex) const;
  int CellIndexAt(float position) const;

  // The position, counted on over the rounds of a loop.
  float Offset() const;
  float Limited(float offset) const;
  void MoveContent(float offset);
  void OnScrolled();
  void ShowCellsInView();
  Ref<ListCell> ShowCell(int cellIndex);
  ListCell& TakeCell(ListCell& original);
  void Recycle(Ref<ListCell> cell);
  void RecycleFirst();
  void RecycleAll();

  void JumpToCell(int cellIndex, ListJump jump);
  void StepGlide(float seconds);
  void EndGlide();

  IListSource* _source = nullptr;
  std::optional<AnyRef> _sourceLife;
  mutable Ref<ScrollView> _scroller;
  std::vector<double> _ends;         // Of each cell, without the padding.
  std::deque<Ref<ListCell>> _shown;  // From the cell index `_firstShown` on.
  int _firstShown = 0;
  std::vector<Ref<ListCell>> _recycled;
  std::optional<Glide> _glide;
  float _reportedPosition = 0;
  std::optional<float> _dueFactor;
  bool _reloadDue = false, _asking = false, _scrolling = false, _snapDue = false;
  FIELDS(horizontal, loop, spacing, padding, snapping, snapOffset, snapTime)
};

}  // namespace engine
