#pragma once

#include <optional>

#include "core/types/clan_badge_info.h"
#include "engine/canvas/graphics/image.h"

// Shows the shape of a clan's badge in its colour, which stands for the whole badge where there is
// little room.
void ShowClanShape(Image& image, const std::optional<ClanBadgeInfo>& badge);
