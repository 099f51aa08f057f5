#pragma once

#include "engine/time/clock.h"
#include "engine/world/component.h"

namespace engine {

// Beside a control whose click has consequences. There, a double tap is one click even when it is
// slow, and presses neither what the click has brought up nor the control if that has just come up.
class Deliberate final : public Component {
 public:
  RealTime ShownAt() const { return _shownAt; }

 private:
  void OnEnabled() override { _shownAt = Time::Real(); }

  RealTime _shownAt;
};

}  // namespace engine
