#pragma once

#include "engine/time/clock.h"
#include "engine/world/component.h"

namespace engine {

// Beside a control whose click has consequences. There, a double tap is one click even when it is
// slow, and presses neither what the click has brought up nor the control if that has just come up
// or changed its meaning under the finger.
class Deliberate final : public Component {
 public:
  // Its click costs something. Then it takes none before its new meaning could be read.
  bool spends = false;

  // When the control came up, or was renewed last.
  RealTime ShownAt() const { return _shownAt; }
  // For how long the player could read it since then.
  double SecondsRead() const { return _secondsRead; }
  // The control does something else from now on, or has another kind of price.
  void Renew() {
    _shownAt = Time::Real();
    _secondsRead = 0;
  }

 private:
  void OnEnabled() override { Renew(); }
  // While the screen stands still, nobody reads.
  void OnFrame() override { _secondsRead += std::min(Time::UnscaledDeltaTime(), 0.15f); }

  RealTime _shownAt;
  double _secondsRead = 0;
  FIELDS(spends)
};

}  // namespace engine
