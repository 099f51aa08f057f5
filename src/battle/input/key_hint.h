#pragma once

#include <string>
#include <string_view>

#include "engine/world/component.h"

// True on a computer, also where it emulates a phone.
bool HasMouseAndKeys();
// A text that may name controls. It then has two forms, of which the one for this device is taken:
//   "lesson.drive.keys": "Hold W to drive", "lesson.drive.touch": "Push the stick to drive"
std::string TextForControls(std::string_view key);

// Marks a part of the HUD that names a key or a mouse button. The part is hidden on a device
// without them, and never catches a touch.
class KeyHint final : public Component {
  void OnCreated() override;
};
