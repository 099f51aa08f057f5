#pragma once

#include <optional>

#include "core/fwd.h"
#include "engine/math/vectors.h"

class PowerUpCardData;
class TankController;

// Where a card that is wished for at this place is cast: the nearest ground that a tank can reach.
// None, which refuses the card, for a place that is not finite or lies outside the map.
std::optional<Vector3> CheckCastPosition(Vector3 wished);

// Whether the card would do nothing, as the caster still has the extra shells of an earlier one.
bool WouldBeWasted(const PowerUpCardData& card, const TankController& caster);
