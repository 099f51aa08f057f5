#pragma once

#include "engine/canvas/canvas_element.h"
#include "engine/canvas/events/pointer_handlers.h"
#include "engine/world/hook.h"

namespace engine {

// The base of what the player operates. It is touched through any graphic on or below its object,
// and tints all of those while it is pressed or locked. See stock_controls.h for ready-made ones.
class Control : public CanvasElement, public IPressHandler {
 public:
  Color pressedTint{0.78f, 0.78f, 0.78f, 1}, lockedTint{0.7f, 0.7f, 0.7f, 0.6f};

  // The control's own switch.
  bool Interactable() const { return _interactable; }
  void SetInteractable(bool interactable) { Change(_interactable, interactable); }
  // Active, enabled and interactable, and no canvas group above forbids it.
  bool AcceptsInput() const;
  bool IsPressed() const { return _pressed; }

  void OnPointerDown(const PointerEvent& event) override { Change(_pressed, AcceptsInput()); }
  void OnPointerUp(const PointerEvent& event) override { Change(_pressed, false); }

 protected:
  void OnDisabled() override { Change(_pressed, false); }
  void Influence(Surroundings& surroundings) const override;

 private:
  bool _interactable = true, _pressed = false;
  FIELDS(_interactable, pressedTint, lockedTint)
};

}  // namespace engine
