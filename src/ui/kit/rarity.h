#pragma once

#include "engine/math/color.h"
#include "ui/fwd.h"

namespace ui {

// How precious something looks. Each feature maps its own grades to these.
enum class Rarity { Common, Uncommon, Rare, Epic, Legendary, Mythic };

// The colour of the palette that has the rarity's name.
Color ColorOf(Rarity rarity);

}  // namespace ui
