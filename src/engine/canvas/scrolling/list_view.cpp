// The list's measures and its movement; list_view_cells.cpp fills it.
#include "engine/canvas/scrolling/list_view.h"

#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(ListCell);
REGISTER_COMPONENT(ListView);

ScrollView& ListView::Scroller() const {
  if (_scroller) return *_scroller;
  _scroller = &Object().GetOrAddComponent<ScrollView>();
  _scroller->horizontal = horizontal;
  _scroller->vertical = !horizontal;
  return *_scroller;
}

// The distance after which a loop repeats. The spacing counts after the last cell too, so that it
// also parts one round from the next: sizes 100 and 50 with a spacing of 10 give the ends 100 and
// 160, and a round of 170.
float ListView::RoundLength() const { return _ends.empty() ? 0 : _ends.back() + spacing; }

int ListView::DataIndexOf(int cellIndex) const {
  const int count = NumberOfCells();
  // The remainder takes the sign of the index, so the count is added once more: cell -1 of 5 gives
  // data index 4. The list must not be empty here.
  return (cellIndex % count + count) % count;
}

float ListView::SizeOf(int dataIndex) const {
  return _ends[dataIndex] - (dataIndex > 0 ? _ends[dataIndex - 1] + spacing : 0);
}

float ListView::StartOf(int cellIndex) const {
  const int dataIndex = DataIndexOf(cellIndex);
  // The difference is an exact multiple of the count, so the division is right for negative rounds
  // too: cell -1 of 5 has data index 4 and lies in round -1.
  const int round = (cellIndex - dataIndex) / NumberOfCells();
  return LeadingPadding() + round * RoundLength() +
         (dataIndex > 0 ? _ends[dataIndex - 1] + spacing : 0);
}

// The first cell that ends beyond the position, else the last.
int ListView::CellIndexAt(float position) const {
  const float inside = position - LeadingPadding();
  const int round = loop ? FloorToInt(inside / std::max(RoundLength(), 1.f)) : 0;
  // A position in the gap between two cells yields the later one. In the gap that closes a round
  // the index equals the count, which is the first cell of the next round.
  const int index = std::ranges::upper_bound(_ends, inside - round * RoundLength()) - _ends.begin();
  return loop ? round * NumberOfCells() + index : std::min(index, NumberOfCells() - 1);
}

float ListView::PositionOf(int dataIndex, bool after) const {
  if (_ends.empty()) return 0;
  dataIndex = Clamp(dataIndex, 0, NumberOfCells() - 1);
  return StartOf(dataIndex) + (after ? SizeOf(dataIndex) : 0);
}

float ListView::ViewportSize() const { return Scroller().Viewport().Size()[Along()]; }

float ListView::ScrollSize() const {
  if (loop || _ends.empty()) return RoundLength();
  // A list shorter than its viewport has nowhere to scroll, so the result stops at 0.
  return std::max<float>(_ends.back() + padding.Total()[Along()] - ViewportSize(), 0);
}

float ListView::Offset() const {
  // Scrolling on moves the content left or up, which is towards negative x but positive y.
  const Vector2 content = Scroller().Content().AnchoredPosition();
  return horizontal ? -content.x : content.y;
}

float ListView::Limited(float offset) const {
  return loop ? offset : Clamp(offset, 0, ScrollSize());
}

float ListView::Position() const {
  return loop && RoundLength() > 0 ? Repeat(Offset(), RoundLength()) : Limited(Offset());
}

float ListView::NormalizedPosition() const { return InverseLerp(0, ScrollSize(), Position()); }

void ListView::SetPosition(float position) {
  // A due reload comes first, since the limit below depends on the sizes it measures.
  ReloadIfDue();
  Scroller().StopMovement();
  MoveContent(Limited(position));
}

void ListView::MoveContent(float offset) {
  Scroller().MoveContentTo(horizontal ? Vector2(-offset, 0) : Vector2(0, offset));
  // Moving the content raises no event of the scroll view before its late frame, so the cells are
  // brought up to date here.
  OnScrolled();
}

void ListView::OnScrolled() {
  // Until the reload has run, the measures may not fit the source. The reload ends in
  // `MoveContent`, which comes back here.
  if (_reloadDue) return;
  ShowCellsInView();
  if (std::exchange(_reportedPosition, Position()) == Position()) return;
  const float share = NormalizedPosition();
  // The vertical share counts from the bottom, as in the scroll view: a quarter of the way down is
  // reported as 0.75.
  Scrolled.Raise(*this, horizontal ? Vector2(share, 1) : Vector2(0, 1 - share), Position());
}

void ListView::JumpTo(int dataIndex, ListJump jump) {
  ReloadIfDue();
  if (dataIndex < 0 || dataIndex >= NumberOfCells()) {
    if (jump.done) jump.done();
    return;
  }
  const float away = Offset() + jump.scrollerOffset * ViewportSize() - StartOf(dataIndex);
  // Picks the round whose copy of the cell is closest. With rounds of 500 and an offset of 1240, a
  // cell that starts at 0 is 2.48 rounds away, so the list goes to its copy at 1000.
  const int nearestRound = loop ? RoundToInt(away / std::max(RoundLength(), 1.f)) : 0;
  JumpToCell(dataIndex + nearestRound * NumberOfCells(), std::move(jump));
}

void ListView::JumpToCell(int cellIndex, ListJump jump) {
  const float size = SizeOf(DataIndexOf(cellIndex)) + (jump.useSpacing ? spacing : 0);
  // Centring a cell of 100 that starts at 1000 in a viewport of 400 gives 1000 + 50 - 200 = 850.
  const float target =
      Limited(StartOf(cellIndex) + jump.cellOffset * size - jump.scrollerOffset * ViewportSize());
  if (jump.ease == Ease::Immediate || !IsActiveAndEnabled()) jump.time = 0;
  const bool atOnce = jump.time <= 0;
  // The old glide is taken out first, but its `done` runs at the very end, so that a callback that
  // starts another jump finds this one already in place.
  const std::optional<Glide> replaced =
      std::exchange(_glide, Glide{Offset(), target, 0, std::move(jump)});
  _snapDue = false;
  if (atOnce) StepGlide(0);
  if (replaced && replaced->jump.done) replaced->jump.done();
}

void ListView::Snap() {
  ReloadIfDue();
  if (_ends.empty()) return;
  // Moves the looked-up point so that the nearest cell is found. Taking off half the spacing
  // splits each gap between its neighbours. With a snap offset of 0, cells of 100 and a spacing of
  // 10, the choice passes from the first to the second at an offset of 55, halfway between their
  // starts. This takes the first cell's size for all.
  const int cellIndex = CellIndexAt(Offset() + snapOffset * ViewportSize() +
                                    (0.5f - snapOffset) * SizeOf(0) - spacing / 2);
  // `Snapped` hangs on the jump's `done`, so it is also raised when a drag cuts the movement
  // short.
  JumpToCell(cellIndex, {snapOffset, snapOffset, false, Ease::Default, snapTime,
                         [this, index = DataIndexOf(cellIndex)] { Snapped.Raise(*this, index); }});
}

void ListView::StepGlide(float seconds) {
  const float time = _glide->jump.time;
  _glide->elapsed += seconds;
  // Speed left in the scroll view would move the content against the glide.
  Scroller().StopMovement();
  if (_glide->elapsed < time) {
    return MoveContent(
        LerpUnclamped(_glide->from, _glide->to, Eased(_glide->jump.ease, _glide->elapsed / time)));
  }
  // The glide is cleared before any handler runs, so that a jump started from one is not wiped out
  // afterwards.
  const Glide glide = *std::exchange(_glide, std::nullopt);
  MoveContent(Limited(glide.to));
  if (glide.jump.done) glide.jump.done();
}

// Leaves the content where it is, unlike `StepGlide`, whose last step puts it on the target.
void ListView::EndGlide() {
  const std::optional<Glide> glide = std::exchange(_glide, std::nullopt);
  if (glide && glide->jump.done) glide->jump.done();
}

void ListView::OnEnabled() {
  ScrollView& scroller = Scroller();
  scroller.Scrolled.Bind(this, &ListView::OnScrolled);
  scroller.DragBegan.Bind(this, &ListView::EndGlide);
}

void ListView::OnDisabled() {
  _snapDue = false;
  // A list that is being destroyed is still active here; its window may be going too.
  if (_glide && !ActiveInHierarchy()) StepGlide(_glide->jump.time);
  if (std::exchange(_scrolling, false)) ScrollingChanged.Raise(*this, false);
}

void ListView::OnLateFrame() {
  constexpr float kSnapSpeed = 200;

  ReloadIfDue();
  if (_glide) StepGlide(Time::UnscaledDeltaTime());
  const bool dragging = Scroller().IsDragging();
  const float speed = std::abs(Scroller().velocity[Along()]);
  if (const bool scrolling = dragging || speed > 0;
      std::exchange(_scrolling, scrolling) != scrolling) {
    ScrollingChanged.Raise(*this, scrolling);
  }
  // The first frame slow enough after a drag uses the flag up, even with snapping off. Without a
  // drag before it, coming to rest snaps nothing.
  if (dragging)
    _snapDue = true;
  else if (speed < kSnapSpeed && std::exchange(_snapDue, false) && snapping)
    Snap();
}

}  // namespace engine
