/*
 * Follows touches from beginning to end and turns them into drags, taps and hard presses. A touch
 * is taken up only in its `Began` phase, so one that `Begin` refuses stays ignored until it is
 * lifted. Events are raised after the list of fingers is up to date, so `IsDragging` is already
 * false when the last finger's tap is reported.
 */
#include "battle/input/touch_drag.h"

#include "battle/input/virtual_joystick.h"
#include "engine/canvas/events/event_system.h"
#include "engine/canvas/rect_transform.h"
#include "engine/graphics/screen.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"

REGISTER_COMPONENT(TouchDrag);

float PixelsPerInch() {
  const float dpi = Service<Screen>().dpi;
  return dpi > 0 ? dpi : 160;
}

bool TouchDrag::UIClick(Vector2 position, bool checkTag) {
  const SceneObject* hit = Service<EventSystem>().Hit(position);
  // The search climbs the parents, so a label inside a tagged button lets a drag begin too.
  for (const SceneObject* object = hit; checkTag && object; object = object->Parent()) {
    if (object->tag == kDontIgnoreDrag) return false;
  }
  return hit != nullptr;
}

bool TouchDrag::InsideCorners(const RectTransform& rect, Vector2 position) {
  const Rect area = rect.ScreenRect();
  return glm::all(glm::greaterThan(position, area.Min())) &&
         glm::all(glm::lessThan(position, area.Max()));
}

void TouchDrag::Ignore(RectTransform& rect) {
  if (!std::ranges::count(_ignoreRects, Ref(&rect))) _ignoreRects.emplace_back(&rect);
}

void TouchDrag::LeaveMouseTo(VirtualJoystick& stick) { _stick = &stick; }

bool TouchDrag::InsideRects(Vector2 position) const {
  return std::ranges::any_of(_ignoreRects, [&](const Ref<RectTransform>& rect) {
    return rect && rect->ActiveInHierarchy() && InsideCorners(*rect, position);
  });
}

void TouchDrag::OnFrame() {
  for (const Touch& touch : Service<Input>().Touches()) {
    const auto finger = std::ranges::find(_fingers, touch.fingerId, &Finger::TrackId);
    if (finger == _fingers.end()) {
      if (touch.phase == TouchPhase::Began) Begin(touch);
      continue;
    }
    Follow(*finger, touch);
    // The checks need a copy: `erase` invalidates the iterator, and a handler that disables this
    // component clears the list.
    const Finger now = *finger;
    if (touch.IsOver()) _fingers.erase(finger);
    touch.IsOver() ? CheckTap(now) : CheckPressure(now);
  }
}

void TouchDrag::Begin(const Touch& touch) {
  if (IsDragging() && !_multiTouch) return;
  if (touch.fingerId != Touch::kMouse && InsideRects(touch.position)) return;
  if (touch.fingerId == Touch::kMouse && _stick && _stick->Takes(touch)) return;
  if (UIClick(touch.position, true)) return;
  _fingers.push_back({.TrackId = touch.fingerId,
                      .StartPosition = touch.position,
                      .LastPosition = touch.position,
                      .StartTime = Time::Real(),
                      .Pressure = touch.pressure,
                      .DeltaTime = Time::UnscaledDeltaTime()});
  CheckPressure(_fingers.back());
}

void TouchDrag::Follow(Finger& finger, const Touch& touch) const {
  // Set once, at the first movement, so resting before a drag doesn't raise its gain.
  if (touch.phase == TouchPhase::Moved && !finger.StartedMovingTime)
    finger.StartedMovingTime = Time::Real();
  const Vector2 way = touch.position - std::exchange(finger.LastPosition, touch.position);
  // Dividing by the density makes equal swipes count equally on different screens: 80 pixels at
  // 160 per inch and a factor of 0.4 give 0.2.
  finger.InputDelta = way * (_dragFactor / PixelsPerInch());
  finger.Pressure = touch.pressure;
  finger.Phase = touch.phase;
  finger.DeltaTime = Time::UnscaledDeltaTime();
}

void TouchDrag::CheckPressure(Finger finger) const {
  // Raised again in each frame in which the pressure stays above the limit.
  if (finger.Pressure > _minimumPressureToFire && !UIClick(finger.LastPosition))
    PressureHappened.Raise();
}

void TouchDrag::CheckTap(Finger finger) const {
  constexpr double kLongestTap = 0.2;
  // Only start and end are compared, in pixels: by default an offset of (2, 2) is a tap, (3, 0)
  // isn't. The tag isn't checked here, so a tap on the fire button isn't reported as one on the
  // field.
  if (glm::distance(finger.StartPosition, finger.LastPosition) < _tapTolerance &&
      Time::Real() - finger.StartTime < kLongestTap && !UIClick(finger.LastPosition))
    TapHappened.Raise(finger.LastPosition);
}
