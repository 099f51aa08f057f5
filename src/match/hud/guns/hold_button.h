#pragma once

#include "engine/canvas/controls/button.h"
#include "ui/fwd.h"

// A trigger. It tells when it goes down and up, and a finger that slides on it to aim still clicks.
class HoldButton final : public Button, public IDragHandler {
 public:
  Event<bool> Held;
  Event<> Dragged;

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override { Dragged.Raise(); }
  void OnEndDrag(const PointerEvent& event) override;

 private:
  void OnCreated() override;
  void OnDisabled() override { OnPointerUp({}); }
};
