#pragma once

#include "engine/canvas/canvas_element.h"

namespace engine {

// One alpha and two switches for an object and all below it.
class CanvasGroup final : public CanvasElement {
 public:
  float Alpha() const { return _alpha; }
  void SetAlpha(float alpha) { Change(_alpha, Clamp01(alpha)); }
  // Off: the controls below still catch touches, but do nothing.
  bool Interactable() const { return _interactable; }
  void SetInteractable(bool interactable) { _interactable = interactable; }
  // Off: touches pass through. An alpha of 0 alone does not let them.
  bool BlocksTouches() const { return _blocksTouches; }
  void SetBlocksTouches(bool blocks) { _blocksTouches = blocks; }

 protected:
  void Influence(Surroundings& surroundings) const override;

 private:
  float _alpha = 1;
  bool _interactable = true, _blocksTouches = true;
  FIELDS(_alpha, _interactable, _blocksTouches)
};

}  // namespace engine
