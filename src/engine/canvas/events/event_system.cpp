/*
 * Turns each frame's touches into presses, drags, clicks and wheel turns on scene objects. Each
 * finger has a Pointer that lives from Press through Move and BeginDrag to Release, where it is
 * settled whether the press was a click. A click is kept as _lastClick, and IsStray holds the next
 * press against it, so it must be recorded before its handlers run. Handlers may hide or destroy
 * objects and cancel pointers at any point, which is why state is taken out before a call and
 * looked at again after it.
 */
#include "engine/canvas/events/event_system.h"

#include "engine/canvas/events/deliberate.h"
#include "engine/canvas/rect_transform.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"

namespace engine {

REGISTER_COMPONENT(Deliberate);

namespace {

// At 200 dpi a drag starts after 0.06 * 200 = 12 pixels; at 96 dpi that would be 5.76, so the
// least of 8 counts.
constexpr float kDragThresholdInches = 0.06f, kLeastDragThreshold = 8;
constexpr float kDoubleTapSeconds = 0.3f, kSlowDoubleTapSeconds = 0.5f, kDoubleTapInches = 0.25f;
// An impatient player taps again before he has read what the button says now.
constexpr double kSecondsToRead = 1;
// What a frame counts at most towards these times.
constexpr double kLongestFrame = 0.15;

// Deliver asks this right before each call, so a handler that disables its object also silences
// the ones after it.
template <class Handler>
Handler* Running(Component& component) {
  return component.IsActiveAndEnabled() ? CastTo<Handler>(component) : nullptr;
}

template <class Handler>
SceneObject* NearestWith(SceneObject* object,
                         const std::function<bool(const Handler&)>& accepts = {}) {
  for (; object; object = object->Parent()) {
    for (const auto& component : object->Components()) {
      const Handler* handler = Running<Handler>(*component);
      if (handler && (!accepts || accepts(*handler))) return object;
    }
  }
  return nullptr;
}

// The reference is a copy, so a handler that cancels the pointer, which empties the pointer's own
// fields, does not disturb the delivery under way.
template <class Handler>
void Deliver(Ref<SceneObject> object, void (Handler::*hear)(const PointerEvent&),
             const PointerEvent& event) {
  if (!object) return;
  for (Component* component : object->GetComponents<Component>()) {
    if (Handler* handler = Running<Handler>(*component))
      Guarded("A pointer handler", [&] { (handler->*hear)(event); });
  }
}

// An object that was hidden while a finger held it must still be told of the release.
void LetGo(Ref<SceneObject> object, const PointerEvent& event) {
  if (!object) return;
  // Running is not asked here, unlike in Deliver: a disabled handler that heard the press would
  // otherwise stay pressed.
  for (IPressHandler* handler : object->GetComponents<IPressHandler>()) {
    Guarded("A pointer handler", [&] { handler->OnPointerUp(event); });
  }
}

}  // namespace

EventSystem::EventSystem() {
  Service<Input>();
  World::Current().On(Phase::Begin).Bind(this, &EventSystem::Update);
}

void EventSystem::SetEnabled(bool enabled) {
  // The flag falls first, so the handlers that are told of the release already find the system
  // off.
  _enabled = enabled;
  if (!enabled) CancelPointers();
}

void EventSystem::CancelPointers() {
  // The map is emptied before the first handler hears of it, so a handler that cancels again finds
  // nothing to release twice.
  for (const auto& [id, pointer] : std::exchange(_pointers, {})) Release(*pointer, false);
}

void EventSystem::Tap(SceneObject& object) {
  PointerEvent event{.target = &object};
  if (const auto* rectangle = object.GetComponent<RectTransform>()) {
    event.position = event.pressPosition = rectangle->ScreenRect().Center();
  }
  if (!object.ActiveInHierarchy()) return;
  const Ref pressed = NearestWith<IPressHandler>(&object);
  // The click of a finger may be passed on, such as from beside a dialog to its cross.
  auto& click = Service<EventSystem>()._lastClick;
  // When this tap comes at the very time of the last finger click, that click counts as deliberate
  // if the control reached here is, which makes the next press nearby stray for 0.5 seconds
  // instead of 0.3.
  if (click && click->time == Time::Real() && pressed && pressed->GetComponent<Deliberate>())
    click->deliberate = true;
  Deliver(pressed, &IPressHandler::OnPointerDown, event);
  LetGo(pressed, event);
  Deliver(pressed, &IPressHandler::OnPointerClick, event);
}

void EventSystem::Update() {
  const RealTime now = Time::Real();
  // A frame that hangs for two seconds adds only 0.15 here. This goes on while the system is off,
  // or the first update afterwards would count as a long frame.
  _watched += std::min(now - std::exchange(_lastUpdate, now), kLongestFrame);
  for (const Touch& touch : Service<Input>().Touches()) {
    // Asked for each touch, since a handler of the one before may have switched the system off.
    if (_enabled) Follow(touch);
  }
  if (_enabled) TurnWheel();
}

void EventSystem::Follow(const Touch& touch) {
  if (touch.phase == TouchPhase::Began) return Press(touch);
  const auto known = _pointers.find(touch.fingerId);
  // A finger that came down while the system was off, or whose pointer was cancelled, stays
  // unknown until it presses again.
  if (known == _pointers.end()) return;
  const std::shared_ptr<Pointer> pointer = known->second;
  Move(*pointer, touch.position);
  // Nothing is erased if a handler cancelled the pointer during Move; it has been released then,
  // and must not be a second time.
  if (touch.IsOver() && _pointers.erase(touch.fingerId))
    Release(*pointer, touch.phase == TouchPhase::Ended);
}

void EventSystem::Press(const Touch& touch) {
  const auto pointer = std::make_shared<Pointer>();
  pointer->event = {touch.fingerId, touch.position, touch.position};
  pointer->event.target = Hit(touch.position);
  Guarded("A pointer handler", [&] { Pressed.Raise(pointer->event); });
  // A listener may have switched the system off; no handler has heard of this press yet, so it can
  // simply be dropped.
  if (!_enabled) return;
  pointer->pressed = NearestWith<IPressHandler>(pointer->event.target.Get());
  for (SceneObject* object = pointer->event.target.Get(); object; object = object->Parent()) {
    pointer->ancestry.push_back(object);
  }
  // Judged as things stand when the finger comes down, though it only matters at the release: a
  // stray press is still shown as pressed, but does not click.
  pointer->isStray = IsStray(*pointer);
  // Stored before the handlers hear of the press, so that one of them can cancel it.
  _pointers[touch.fingerId] = pointer;
  Deliver(pointer->pressed, &IPressHandler::OnPointerDown, pointer->event);
}

bool EventSystem::IsStray(const Pointer& pointer) const {
  if (!_lastClick) return false;
  SceneObject* pressed = pointer.pressed.Get();
  const auto* deliberate = pressed ? pressed->GetComponent<Deliberate>() : nullptr;
  const bool isNew = deliberate && deliberate->ShownAt() >= _lastClick->time;
  const Vector2 last = _lastClick->position;
  const float reach = kDoubleTapInches * Service<Screen>().dpi;
  const SceneObject* clicked = _lastClick->object.Get();
  // True if the pressed object is the clicked one itself, or if the clicked one is gone or hidden.
  const bool tookItsPlace = clicked == pressed || !clicked || !clicked->ActiveInHierarchy();
  if (isNew && tookItsPlace && deliberate->cost > _lastClick->cost &&
      deliberate->SecondsRead() < kSecondsToRead) {
    const Rect area = RectOf(*pressed).ScreenRect();
    // The clamp gives the point of the control nearest to the last click. At 200 dpi the reach is
    // 50 pixels, so a control whose edge is 30 pixels from that click is still guarded.
    if (glm::distance(glm::clamp(last, area.Min(), area.Max()), last) < reach) return true;
  }
  const double passed = _watched - _lastClick->watched;
  // A second tap on the same object is stray only with a Deliberate beside it; other buttons can
  // be tapped as fast as one likes.
  if (_lastClick->object == pointer.pressed) return deliberate && passed < kSlowDoubleTapSeconds;
  // On another object, a quick second tap counts as stray only near the last click, so fast taps
  // on two distant buttons both work.
  return passed < (isNew || _lastClick->deliberate ? kSlowDoubleTapSeconds : kDoubleTapSeconds) &&
         glm::distance(last, pointer.event.position) < reach;
}

void EventSystem::Move(Pointer& pointer, Vector2 position) {
  PointerEvent& event = pointer.event;
  event.delta = position - std::exchange(event.position, position);
  if (event.delta == Vector2(0)) return;
  const float threshold =
      std::max(kLeastDragThreshold, kDragThresholdInches * Service<Screen>().dpi);
  // While no handler wants the drag, dragging stays false and every further move asks again; such
  // a press can still click if it ends over the same object.
  if (!event.dragging && glm::distance(position, event.pressPosition) >= threshold)
    BeginDrag(pointer);
  Deliver(pointer.dragged, &IDragHandler::OnDrag, event);
}

void EventSystem::BeginDrag(Pointer& pointer) {
  PointerEvent& event = pointer.event;
  // Objects destroyed since the press are passed over, and the search goes on from the nearest
  // survivor.
  const auto alive =
      std::ranges::find_if(pointer.ancestry, [](const AnyRef& object) { return bool(object); });
  if (alive == pointer.ancestry.end()) return;
  pointer.dragged = NearestWith<IDragHandler>(
      alive->Get(), [&](const IDragHandler& handler) { return handler.WantsDrag(event); });
  if (!pointer.dragged) return;
  event.dragging = true;
  // Another object takes the finger, so the pressed one is let go now and gets no click. If it
  // drags itself, it hears of the release at the end.
  if (pointer.pressed != pointer.dragged) LetGo(std::exchange(pointer.pressed, {}), event);
  Deliver(pointer.dragged, &IDragHandler::OnBeginDrag, event);
}

void EventSystem::Release(Pointer& pointer, bool mayClick) {
  const PointerEvent& event = pointer.event;
  const Ref pressed = std::exchange(pointer.pressed, {});
  // Settled before OnPointerUp, whose handlers may move or hide what is under the finger.
  const bool clicks = mayClick && pressed && !event.dragging && !pointer.isStray &&
                      NearestWith<IPressHandler>(Hit(event.position)) == pressed.Get();
  LetGo(pressed, event);
  if (clicks) {
    const Deliberate* deliberate = pressed ? pressed->GetComponent<Deliberate>() : nullptr;
    // Recorded before the click is delivered, so that a control which the click brings up has a
    // ShownAt no earlier than this time and counts as new in IsStray.
    _lastClick = {pressed,  event.position, Time::Real(),
                  _watched, !!deliberate,   deliberate ? deliberate->cost : 0};
  }
  // Asked again, since a handler of the release may have destroyed the object.
  if (clicks && pressed) Guarded("A pointer handler", [&] { Clicking.Raise(*pressed); });
  if (clicks) Deliver(pressed, &IPressHandler::OnPointerClick, event);
  Deliver(std::exchange(pointer.dragged, {}), &IDragHandler::OnEndDrag, event);
}

void EventSystem::TurnWheel() {
  const Input& input = Service<Input>();
  if (input.Wheel() == Vector2(0)) return;
  const PointerEvent event{.pointerId = Touch::kMouse,
                           .position = input.MousePosition(),
                           .wheel = input.Wheel(),
                           .target = Hit(input.MousePosition())};
  Deliver(NearestWith<IWheelHandler>(event.target.Get()), &IWheelHandler::OnWheel, event);
}

}  // namespace engine
