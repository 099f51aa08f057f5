/*
 * Ties a card's object to its caster and, at the card's end, ends the state if no other card of
 * its class still runs there.
 */
#include "battle/powerups/timed_powerup_controller.h"

#include "battle/tank/tank_controller.h"

void TimedPowerupController::Show() {
  Object().SetParent(&_caster->Object());
  Object().SetLocalPosition(Vector3(0));
  WhenLifetimeBegins();
}

void TimedPowerupController::End() {
  if (LastOfThisEffectOnCaster()) WhenLifetimeEnds();
}

bool TimedPowerupController::LastOfThisEffectOnCaster() const {
  // `Siblings` finds timed cards of every derived class, so the exact type is compared here.
  return _caster && std::ranges::none_of(Siblings<TimedPowerupController>(), [&](auto* other) {
           return typeid(*other) == typeid(*this);
         });
}
