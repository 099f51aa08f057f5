#pragma once

#include "engine/world/component.h"

// True on a computer, also where it emulates a phone.
bool HasMouseAndKeys();

// Marks a part of the HUD that names a key or a mouse button. The part is hidden on a device
// without them, and never catches a touch.
class KeyHint final : public Component {
  void OnCreated() override;
};
