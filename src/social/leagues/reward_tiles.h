#pragma once

#include <vector>

#include "core/fwd.h"
#include "metagame/records/common/local_annex.h"

namespace ui {
class RewardTile;
}

// Fills the tiles with the goods, the headline first, and hides those that are left.
void ShowGoods(const std::vector<Ref<ui::RewardTile>>& tiles, const LocalAnnex& goods);
