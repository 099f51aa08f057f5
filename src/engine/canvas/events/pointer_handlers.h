// What a component implements to hear of fingers and the mouse. An event goes to the object of the
// topmost graphic under the pointer, or else to its nearest parent that has a running handler of
// that kind; there, all such handlers get it.
#pragma once

#include "engine/math/vectors.h"
#include "engine/world/scene_object.h"

namespace engine {

// Places are screen pixels; `RectTransform::ScreenToLocal` converts them.
struct PointerEvent {
  int pointerId = 0;
  Vector2 position{0}, pressPosition{0};
  Vector2 delta{0};         // Since the last event.
  Vector2 wheel{0};         // In notches.
  Ref<SceneObject> target;  // The object that was hit by the press.
  bool dragging = false;
};

class IPressHandler {
 public:
  virtual void OnPointerDown(const PointerEvent& event) {}
  // Follows every press: at the release, wherever that is, or when another object takes the drag.
  virtual void OnPointerUp(const PointerEvent& event) {}
  // After `OnPointerUp`, for a release over the object that was pressed, unless it was a drag.
  virtual void OnPointerClick(const PointerEvent& event) {}

 protected:
  ~IPressHandler() = default;
};

class IDragHandler {
 public:
  // Asked when the pointer has left the place of the press. A refusal offers the drag to the
  // parents, which is how a row that scrolls sideways lives in a list that scrolls down.
  virtual bool WantsDrag(const PointerEvent& event) const { return true; }
  virtual void OnBeginDrag(const PointerEvent& event) {}
  virtual void OnDrag(const PointerEvent& event) {}
  virtual void OnEndDrag(const PointerEvent& event) {}

 protected:
  ~IDragHandler() = default;
};

class IWheelHandler {
 public:
  virtual void OnWheel(const PointerEvent& event) = 0;

 protected:
  ~IWheelHandler() = default;
};

}  // namespace engine
