#pragma once

#include <optional>

#include "core/fwd.h"
#include "engine/math/vectors.h"

// Where a card that is wished for at this place is cast: the nearest ground that a tank can reach.
// None, which refuses the card, for a place that is not finite or lies outside the map.
std::optional<Vector3> CheckCastPosition(Vector3 wished);
