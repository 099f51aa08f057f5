// The strip of floors at the top of a run's window, and the two labels that tell the next floors
// without a bomb.
#pragma once

#include "events/tower_of_fortune/tower_of_fortune_data.h"
#include "ui/widget.h"

namespace engine {
class CanvasGroup;
}

// A floor on the strip. That of the player is wider than the others.
class TowerOfFortuneTopPanelCell final : public ui::Widget {
 public:
  void Setup(int floor, bool selected, float smallWidth, float bigWidth);
  void Select(bool selected) { _selected = selected; }

 private:
  void OnFrame() override;
  void ShowShare();

  bool _selected = false;
  float _smallWidth = 0, _bigWidth = 0;
  float _grown = 0, _velocity = 0;  // The size: 0 is small, 1 is big.

  Ref<CanvasGroup> _smallCellCanvas, _bigCellCanvas;
  Ref<Text> _smallLabel, _bigLabel;
  FIELDS(_smallCellCanvas, _bigCellCanvas, _smallLabel, _bigLabel)
};

class TowerOfFortuneTopPanel final : public ui::Widget {
 public:
  void Setup(int numOfFloors, int currentFloor);
  void GoToNextFloor() { GoToFloor(_currentFloor + 1); }

 private:
  void OnFrame() override;
  void GoToFloor(int floor);
  float GetCellX(int index) const;

  int _currentFloor = 1;
  float _smallCellWidth = 0, _bigCellWidth = 0, _cellsSpacing = 0;
  bool _moving = false;
  std::vector<Ref<TowerOfFortuneTopPanelCell>> _cells;
  std::vector<float> _velocities;

  Ref<RectTransform> _content;
  Template<TowerOfFortuneTopPanelCell> _normalCellTemplate, _luckyCellTemplate,
      _superLuckyCellTemplate;
  FIELDS(_content, _normalCellTemplate, _luckyCellTemplate, _superLuckyCellTemplate)
};

// The number of a floor. A tap on it explains that kind of floor.
class TowerOfFortuneSideLabel final : public ui::Widget {
 public:
  Event<> Tapped;

  // Without such a floor in the tower, the label is hidden.
  void Setup(int floor, int numOfFloors);
  // Counts up to `floor`. If the tower is not that high, the label fades out.
  void SetNewFloor(int floor);

 private:
  void Wire(Wiring& w) override;
  Routine ChangeLabelGradually(int from, int to);

  int _floor = 0, _numOfFloors = 0;

  Ref<Text> _floorLabel;
  Ref<CanvasGroup> _canvasGroup;
  FIELDS(_floorLabel, _canvasGroup)
};
