// Pointer handlers as events, for an object without a class of its own.
#pragma once

#include "engine/canvas/canvas_element.h"
#include "engine/canvas/events/pointer_handlers.h"
#include "engine/world/hook.h"

namespace engine {

// Released is also raised when this component was disabled during the press, since the release
// skips the check for running handlers; Pressed and Clicked are not.
class PressEvents final : public CanvasElement, public IPressHandler {
 public:
  Hook<const PointerEvent&> Pressed, Released, Clicked;

  void OnPointerDown(const PointerEvent& event) override { Pressed.Raise(event); }
  void OnPointerUp(const PointerEvent& event) override { Released.Raise(event); }
  void OnPointerClick(const PointerEvent& event) override { Clicked.Raise(event); }
  FIELDS(Pressed, Released, Clicked)
};

// WantsDrag keeps its default, so this takes every drag that reaches it, and a list further up no
// longer scrolls from here.
class DragEvents final : public CanvasElement, public IDragHandler {
 public:
  Hook<const PointerEvent&> Began, Dragged, Ended;

  void OnBeginDrag(const PointerEvent& event) override { Began.Raise(event); }
  void OnDrag(const PointerEvent& event) override { Dragged.Raise(event); }
  void OnEndDrag(const PointerEvent& event) override { Ended.Raise(event); }
  FIELDS(Began, Dragged, Ended)
};

}  // namespace engine
