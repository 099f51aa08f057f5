#pragma once

#include <optional>

#include "core/fwd.h"
#include "engine/math/vectors.h"

class PowerUpCardData;
class TankController;

// Where a card is played if the player asks for this position: the nearest ground that a tank can
// reach. There is none for a position that is not finite or lies outside the map, and then the card
// is refused.
std::optional<Vector3> CheckCastPosition(Vector3 wished);

// Whether the card would do nothing, as the caster still has the extra shells of an earlier one.
bool WouldBeWasted(const PowerUpCardData& card, const TankController& caster);
