#pragma once

#include "engine/time/clock.h"
#include "engine/world/component.h"

namespace engine {

// Beside a control whose click has consequences. There, a double tap is one click even when it is
// slow, and presses neither what the click has brought up nor the control if that has just come up
// or changed its meaning under the finger.
class Deliberate final : public Component {
 public:
  // How dear a click is: nothing, coins and the like, gems, or real money. Where a button makes way
  // for a dearer one, that one takes no click before the player could read it.
  int cost = 0;

  // When the control came up, or was renewed last.
  RealTime ShownAt() const { return _shownAt; }
  // For how long the player could read it since then.
  double SecondsRead() const { return _secondsRead; }
  // The control does something else from now on, or costs something dearer.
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
  FIELDS(cost)
};

}  // namespace engine
