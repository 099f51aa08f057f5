#pragma once

#include <string>

#include "data/fwd.h"

namespace Rewards {

// What a timed piece does to the tank, such as "armor 10%"; nothing for anything else.
std::string EffectOfGear(const Def<IdentifiedDefinition>& data);

}  // namespace Rewards
