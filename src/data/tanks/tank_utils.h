// What the screens ask about tiers, and about the change that a skill makes.
#pragma once

#include <vector>

#include "core/fwd.h"
#include "data/fwd.h"
#include "data/tanks/ui_attributes.h"
#include "engine/math/color.h"

namespace Utils {

// That of the first tank of the tier that is not premium; white without one.
Color ConvertTierColor(int tier);

struct RaisedAttribute {
  UIAttrType type = UIAttrType::no;
  float percentage = 0;  // Despite its name, the scale: 1.2 for 20 % more.

  bool operator==(const RaisedAttribute&) const = default;
};

// Movement, attack, fire speed and armour, in this order. Only scales count, and movement needs
// both of its forces raised.
std::vector<RaisedAttribute> GetTankAttributesTypes(const TankAttributesChange& change);
// The first of these, or `no`.
RaisedAttribute GetTankAttributesType(const TankAttributesChange& change);

}  // namespace Utils
