// What the commander windows look up.
#pragma once

#include "data/store/order.h"
#include "data/tokens/token_kinds.h"

class CommanderStep;

namespace Utils {

// The current player's first order for this very level or star, or null.
OrderPtr GetOrder(const CommanderStep& step);

// `Null` for an id that is no fragment's.
FragmentType GetCommanderFragmentType(UniqueId id);

}  // namespace Utils
