#pragma once

#include "events/tower_of_fortune/tower_of_fortune_data.h"
#include "ui/widget.h"

namespace engine {
class Random;
}

// A floor on the map. The last one is the top.
class TowerOfFortuneMapCell final : public ui::Widget {
 public:
  void Setup(int floor, FloorType type);

 private:
  void Defaults() override;

  // In the order of `FloorType`.
  std::vector<Ref<SceneObject>> _sprites;
  Ref<Text> _floorLabel;
  FIELDS(_sprites, _floorLabel)
};

// The way up the tower: one cell for each floor along a path that winds at random. The marker stays
// in the middle, and the map moves below it.
class TowerOfFortuneMap final : public ui::Widget {
 public:
  // Raised when the marker has reached the next floor.
  Event<> OnNextFloor;

  // Draws a new path, and brings the marker to this floor. With `cellTemplate` the cells are copies
  // of it.
  void Setup(int numOfFloors, int currentFloor, const SceneObject* cellTemplate);
  // Nothing happens on the last floor.
  void GoToNextFloor();
  int CurrentFloor() const { return _currentFloor; }

  // The height of the next floor, as a share of the map's height. `step` is the index of the last
  // height difference, and receives the new one.
  static float NextHeight(Random& random, float height, int& step);

 private:
  void Defaults() override { _images.resize(5); }  // For screens up to 32:9.
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void AddStripe(Vector2 from, Vector2 to);
  void Travel(bool announces);
  Routine TravelSteps(bool announces);
  void Scroll(float distance);

  int _numOfFloors = 0, _currentFloor = 1;
  float _scrolled = 0;
  std::vector<Vector2> _places;  // The places of the floors.
  std::vector<Ref<SceneObject>> _pieces;

  // These pictures form the moving background. A picture that leaves the view is used again on the
  // other side.
  std::vector<Ref<RectTransform>> _images;
  Ref<RectTransform> _path, _target;
  Template<TowerOfFortuneMapCell> _cellTemplate;
  Template<RectTransform> _stripeTemplate;
  FIELDS(_images, _path, _target, _cellTemplate, _stripeTemplate)
};
