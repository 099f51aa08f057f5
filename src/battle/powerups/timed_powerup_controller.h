#pragma once

#include "battle/powerups/power_up_controller_base.h"

// A state of the caster that lasts until the last card of its class on that tank has ended.
class TimedPowerupController : public PowerUpControllerBase {
 protected:
  // Called on the sides that show the card.
  virtual void WhenLifetimeBegins() = 0;
  // Called on every side, if the caster is still there.
  virtual void WhenLifetimeEnds() = 0;

 private:
  void WireInitial(StateWire& wire) final { wire(_cardId, _casterId); }
  void Show() final;
  void End() final;
  bool LastOfThisEffectOnCaster() const;
};
