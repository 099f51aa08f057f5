/*
 * Registers the card kinds and works out how long an attack card lasts.
 */
#include "data/gear/card_kinds.h"

#include "core/definitions/definition_class.h"

REGISTER_DEFINITION(AttackCardData);
REGISTER_DEFINITION(SupportCardData);
REGISTER_DEFINITION(DefenseCardData);
REGISTER_DEFINITION(ArmorCardData);

float AttackCardData::GetTime(ScaleBias modifier) const {
  // The modifier stretches the duration but not the delay: 10 seconds at a scale of 1.2 with a
  // delay of 3 give 15.
  return Approximately(_time, 0) ? 0 : _time * modifier + _animDelay;
}
