#pragma once

#include "battle/tank/controllable.h"
#include "engine/base/pending.h"
#include "engine/world/component.h"

// Turns the player's stick, drag and buttons into the input of his tank.
class InputController : public Component {
 public:
  void SetControllable(Controllable* controllable) { _controllable = controllable; }
  // The fire button is being held.
  bool Hold() const { return _hold; }

  void ForceInput(float turretRotation, bool fireState) { Pending("the battle controls"); }
  void FirePress(bool pressed) { Pending("the battle controls"); }
  void ScopePress() { Pending("the battle controls"); }
  void DeactivateScope() { Pending("the battle controls"); }

 private:
  Ref<Controllable> _controllable;
  bool _hold = false;
};
