/*
 * Animates the player's progress through the floors. The panel builds one cell per floor and
 * places the cells around the current one; a change of floor only sets new goals, and the frame
 * updates then carry the cells there. Each cell eases its own width and fades between its small
 * and big look, while the panel eases the positions. Setup has to come first, since it creates the
 * cells and the widths that the later steps use. The side labels work independently and count up
 * to their number with a coroutine.
 */
#include "events/tower_of_fortune/play/tower_top_panel.h"

#include "engine/animation/tween.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/time/clock.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TowerOfFortuneTopPanelCell);
REGISTER_COMPONENT(TowerOfFortuneTopPanel);
REGISTER_COMPONENT(TowerOfFortuneSideLabel);

namespace {

constexpr float kStripSmoothTime = 0.2f, kStripRest = 0.001f;

}  // namespace

void TowerOfFortuneTopPanelCell::Setup(int floor, bool selected, float smallWidth, float bigWidth) {
  _selected = selected;
  _smallWidth = smallWidth;
  _bigWidth = bigWidth;
  // The cell begins at its final size, without an animation. Later calls of Select only change the
  // goal, and OnFrame moves towards it.
  _grown = selected ? 1 : 0;
  _velocity = 0;
  _smallLabel->SetText(std::to_string(floor));
  _bigLabel->SetText(std::to_string(floor));
  ShowShare();
}

void TowerOfFortuneTopPanelCell::OnFrame() {
  const float goal = _selected ? 1 : 0;
  if (_grown == goal) return;
  _grown = SmoothDamp(_grown, goal, _velocity, kStripSmoothTime, Time::DeltaTime());
  // Snapping to the exact goal is what lets the comparison above end the animation.
  if (std::abs(_grown - goal) < kStripRest) _grown = goal;
  ShowShare();
}

void TowerOfFortuneTopPanelCell::ShowShare() {
  // With widths of 100 and 200 and a share of 0.5, the cell is 150 wide and both looks are half
  // transparent.
  RectOf(*this).SetWidth(LerpUnclamped(_smallWidth, _bigWidth, _grown));
  _smallCellCanvas->SetAlpha(1 - _grown);
  _bigCellCanvas->SetAlpha(_grown);
}

void TowerOfFortuneTopPanel::Setup(int numOfFloors, int currentFloor) {
  // The list is emptied before the old cells are destroyed, so a repeated Setup starts from
  // nothing.
  for (const auto& cell : std::exchange(_cells, {}))
    if (cell) cell->Object().Destroy();
  const float width = _content->Width();
  _smallCellWidth = 0.1f * width;
  _bigCellWidth = 0.2f * width;
  _cellsSpacing = 0.007f * width;
  // The strip is laid out around floor 1, and GoToFloor at the end then makes it slide to the
  // player's floor.
  _currentFloor = 1;
  for (int floor = 1; floor <= numOfFloors; ++floor) {
    const FloorType type = TowerOfFortuneData::TypeOfFloor(floor);
    const auto& original = type == FloorType::SuperLucky ? _superLuckyCellTemplate
                           : type == FloorType::Lucky    ? _luckyCellTemplate
                                                         : _normalCellTemplate;
    TowerOfFortuneTopPanelCell& cell = Instantiate(*original, &_content->Object());
    cell.SetActive(true);
    cell.Setup(floor, floor == _currentFloor, _smallCellWidth, _bigCellWidth);
    RectOf(cell).SetAnchoredPosition({GetCellX(floor - 1), 0});
    _cells.emplace_back(&cell);
  }
  GoToFloor(std::min(currentFloor, numOfFloors));
}

void TowerOfFortuneTopPanel::GoToFloor(int floor) {
  // This also makes GoToNextFloor do nothing on the top floor.
  if (floor < 1 || floor > std::ssize(_cells)) return;
  _cells[_currentFloor - 1]->Select(false);
  _cells[floor - 1]->Select(true);
  _currentFloor = floor;
  // Each cell has a velocity of its own, which SmoothDamp carries from frame to frame. A new goal
  // starts them all from rest.
  _velocities.assign(_cells.size(), 0);
  _moving = true;
}

// The wide cell of the player's floor stands in the middle.
float TowerOfFortuneTopPanel::GetCellX(int index) const {
  const int apart = std::abs(index - (_currentFloor - 1));
  if (apart == 0) return 0;
  // For a content width of 1000, the cells are 100 and 200 wide with gaps of 7. A direct neighbour
  // stands at 0 + 7 + 150 = 157, and the one after it at 100 + 14 + 150 = 264. Cells to the left
  // get the same distance with a minus.
  const float x =
      _smallCellWidth * (apart - 1) + _cellsSpacing * apart + (_bigCellWidth + _smallCellWidth) / 2;
  return index < _currentFloor - 1 ? -x : x;
}

void TowerOfFortuneTopPanel::OnFrame() {
  if (!_moving) return;
  // The flag is set again below by any cell still under way, so the updates end in the first frame
  // in which all cells are at rest.
  _moving = false;
  for (int i = 0; i < std::ssize(_cells); ++i) {
    RectTransform& cell = RectOf(_cells[i]);
    const float goal = GetCellX(i);
    if (std::abs(cell.AnchoredX() - goal) < kStripRest) continue;
    cell.SetAnchoredX(
        SmoothDamp(cell.AnchoredX(), goal, _velocities[i], kStripSmoothTime, Time::DeltaTime()));
    _moving = true;
  }
}

void TowerOfFortuneSideLabel::Wire(Wiring& w) {
  w.OwnClick([this] {
    if (_floor > 0) Tapped.Raise();
  });
}

void TowerOfFortuneSideLabel::Setup(int floor, int numOfFloors) {
  const bool exists = floor > 0 && floor <= numOfFloors;
  // A fade still running from SetNewFloor would otherwise go on changing the alpha set below.
  KillTweens(*this);
  // Floor 0 marks a hidden label: taps on it raise nothing, and SetNewFloor ignores it until the
  // next Setup.
  _floor = exists ? floor : 0;
  _numOfFloors = numOfFloors;
  _floorLabel->SetText(std::to_string(floor));
  _canvasGroup->SetAlpha(exists ? 1 : 0);
  _canvasGroup->SetBlocksTouches(exists);
}

void TowerOfFortuneSideLabel::SetNewFloor(int floor) {
  if (_floor == 0 || floor == _floor) return;
  if (floor > _numOfFloors) {
    _floor = 0;
    _canvasGroup->SetBlocksTouches(false);
    TweenFloat(*this, 1, 0, 0.5f, [this](float alpha) { _canvasGroup->SetAlpha(alpha); });
    return;
  }
  const int from = std::exchange(_floor, floor);
  // The counting is only started while the label is active in the hierarchy; otherwise the final
  // number is written at once.
  if (ActiveInHierarchy())
    Start("Count", ChangeLabelGradually(from, floor));
  else
    _floorLabel->SetText(std::to_string(floor));
}

Routine TowerOfFortuneSideLabel::ChangeLabelGradually(int from, int to) {
  constexpr float kCountSeconds = 0.25f;
  for (int value = from + 1; value <= to; ++value) {
    // The total time is shared among the steps, so from 3 to 8 there are five steps of 0.05
    // seconds each.
    co_await Seconds{kCountSeconds / (to - from)};
    _floorLabel->SetText(std::to_string(value));
  }
}
