#pragma once

#include "engine/world/world.h"
#include "ui/fwd.h"

namespace ui {

// Gives every control a sound: a tap whose handlers play no interface sound of their own gets the
// plain one. Controls that follow a drag, such as sliders and triggers, stay silent. A service,
// which the builder starts.
class TapSound final : public Tracked {
 public:
  TapSound();

 private:
  void OnClicking(SceneObject& object);
  void PlayIfStillSilent();

  std::optional<int> _playedBeforeTap;
};

}  // namespace ui
