// The pictures beside a sender's name.
#pragma once

#include "core/types/unique_id.h"
#include "engine/canvas/graphics/sprite.h"
#include "engine/storage/asset.h"

namespace SenderLook {

// Each is the first of its list for an unknown id.
Asset<Sprite> Flag(UniqueId id);
Asset<Sprite> Rank(UniqueId id);
// The number of the rank's picture; 0 for an unknown rank.
int RankNumber(UniqueId id);

}  // namespace SenderLook
