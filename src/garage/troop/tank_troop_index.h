#pragma once

#include "engine/world/component.h"

// Marks its object as one slot of the troop, on which a tank's card can be dropped.
class TankTroopIndex final : public Component {
 public:
  int _index = 0;
  FIELDS(_index)
};
