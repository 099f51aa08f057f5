/*
 * Builds a random path of floor cells joined by stripes and moves a marker along it. Setup
 * replaces the old path and stores each floor's place at index floor - 1, where TravelSteps looks
 * it up. Setup, GoToNextFloor and OnEnabled all end in Travel, which scrolls the path sideways
 * until the floor is at the marker and then moves the marker up or down. Only a trip begun by
 * GoToNextFloor raises OnNextFloor.
 */
#include "events/tower_of_fortune/play/tower_map.h"

#include "engine/animation/tween.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/math/random.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TowerOfFortuneMapCell);
REGISTER_COMPONENT(TowerOfFortuneMap);

namespace {

constexpr float kHighest = 0.25f;  // Above and below the middle.
// Possible differences between the heights of two floors, as shares of the map's height. For each
// step up, there is an equal step down at the opposite index.
constexpr float kSteps[] = {-0.375f, -0.3f, -0.225f, -0.15f, 0.15f, 0.225f, 0.3f, 0.375f};

}  // namespace

void TowerOfFortuneMapCell::Defaults() { _sprites.resize(3); }

void TowerOfFortuneMapCell::Setup(int floor, FloorType type) {
  for (int i = 0; i < std::ssize(_sprites); ++i)
    _sprites[i]->SetActive(i == static_cast<int>(type));
  _floorLabel->SetText(std::to_string(floor));
}

void TowerOfFortuneMap::Wire(Wiring& w) {}

// A step that would leave the range is mirrored, then clamped. From 0.05, index 0 would lead to
// -0.325, so index 7 is used instead, and its 0.425 is clamped to 0.25. When the height stays the
// same, `step` still receives the drawn index.
float TowerOfFortuneMap::NextHeight(Random& random, float height, int& step) {
  const bool changes = random.Range(1, 100) > 20, mustDiffer = random.Range(1, 100) <= 25;
  int choice = random.Range(0, 7);
  while (mustDiffer && choice == step) choice = random.Range(0, 7);
  const float next = height + kSteps[choice];
  if ((changes && next > kHighest) || next < -kHighest) choice = 7 - choice;
  step = choice;
  return changes ? Clamp(height + kSteps[choice], -kHighest, kHighest) : height;
}

void TowerOfFortuneMap::Setup(int numOfFloors, int currentFloor, const SceneObject* cellTemplate) {
  for (const Ref<SceneObject>& piece : std::exchange(_pieces, {}))
    if (piece) piece->Destroy();
  _places.clear();
  _numOfFloors = numOfFloors;
  _currentFloor = std::min(currentFloor, numOfFloors);

  Random& random = Random::Shared();
  const Vector2 size = RectOf(_images.at(0)).Size();
  const float cell = RectOf(_cellTemplate).Width();
  Vector2 place(0);
  // No index matches -1, so the first draw is never repeated.
  int step = -1;
  for (int floor = 1; floor <= numOfFloors; ++floor) {
    if (floor > 1) {
      const Vector2 last = place;
      place.x += size.x * (0.19f + random.Range(0.f, 0.1f));
      place.y = size.y * NextHeight(random, last.y / size.y, step);
      const Vector2 corner{place.x, last.y};
      const bool isLevel = Approximately(place.y, last.y);
      // The path runs level to a corner at the new floor's x, then straight to the edge of its
      // cell. With cells 100 wide, the way from (0, 0) to (300, 120) goes through (50, 0), (300,
      // 0) and (300, 70).
      AddStripe(last + Vector2{cell / 2, 0}, isLevel ? corner - Vector2{cell / 2, 0} : corner);
      if (!isLevel) AddStripe(corner, place - Vector2{0, place.y > last.y ? cell / 2 : -cell / 2});
    }
    _places.push_back(place);
    SceneObject& made =
        Instantiate(cellTemplate ? *cellTemplate : _cellTemplate->Object(), &_path->Object());
    made.SetActive(true);
    RectOf(made).SetAnchoredPosition(place);
    if (auto* known = made.GetComponent<TowerOfFortuneMapCell>())
      known->Setup(floor, TowerOfFortuneData::TypeOfFloor(floor));
    _pieces.emplace_back(&made);
  }
  Scroll(0);
  _target->SetAnchoredY(0);
  Travel(false);
}

void TowerOfFortuneMap::AddStripe(Vector2 from, Vector2 to) {
  RectTransform& stripe = Instantiate(*_stripeTemplate, &_path->Object());
  stripe.SetActive(true);
  const float width = stripe.Height();
  stripe.SetAnchoredPosition((from + to) * 0.5f);
  // One thickness is added to both sides, so that two stripes overlap at a corner and leave no
  // notch.
  stripe.SetSize({std::abs(to.x - from.x) + width, std::abs(to.y - from.y) + width});
  _pieces.emplace_back(&stripe.Object());
}

void TowerOfFortuneMap::GoToNextFloor() {
  if (_currentFloor >= _numOfFloors) return;
  ++_currentFloor;
  Travel(true);
}

// The window calls `Setup` before it is shown, so the movement starts here.
void TowerOfFortuneMap::OnEnabled() {
  if (!_places.empty()) Travel(false);
}

void TowerOfFortuneMap::Travel(bool announces) {
  // A hidden map does not move. OnEnabled starts the trip later, without the event.
  if (ActiveInHierarchy()) Start("Travel", TravelSteps(announces));
}

Routine TowerOfFortuneMap::TravelSteps(bool announces) {
  constexpr float kScrollSeconds = 0.33f, kClimbSeconds = 0.4f;
  const Vector2 place = _places.at(_currentFloor - 1);
  KillTweens(*this);
  co_await TweenValue(*this, _scrolled, place.x, kScrollSeconds, [this](float x) { Scroll(x); });
  co_await TweenValue(*this, _target->AnchoredY(), place.y, kClimbSeconds,
                      [this](float y) { _target->SetAnchoredY(y); });
  if (announces) OnNextFloor.Raise();
}

void TowerOfFortuneMap::Scroll(float distance) {
  _scrolled = distance;
  _path->SetAnchoredX(-distance);
  const float width = RectOf(_images.at(0)).Width();
  // Repeat keeps the offset below one width: with width 1000 and distance 2300, the pictures stand
  // at -300, 700, 1700 and so on.
  for (int i = 0; i < std::ssize(_images); ++i)
    _images[i]->SetAnchoredX(width * i - Repeat(distance, width));
}
