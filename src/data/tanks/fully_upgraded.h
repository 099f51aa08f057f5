#pragma once

#include "data/tanks/tank_attributes.h"

// What a tank reaches with every step of its parts and the gain that these bring together. Its
// equipment comes on top. `TankItem::MaxedAttributes` is the parts alone.
TankAttributes FullyUpgraded(const TankItem& tank);
