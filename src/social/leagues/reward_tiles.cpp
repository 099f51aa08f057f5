/*
 * Spreads a reward's looks over a fixed row of tiles, in their order; looks beyond the last tile
 * are not shown.
 */
#include "social/leagues/reward_tiles.h"

#include "core/text/amount_texts.h"
#include "garage/rewards/items/reward_looks.h"
#include "ui/kit/reward_tile.h"

void ShowGoods(const std::vector<Ref<ui::RewardTile>>& tiles, const LocalAnnex& goods) {
  const std::vector<ui::RewardLook> looks = Rewards::LooksOf(goods);
  for (size_t i = 0; i < tiles.size(); ++i) {
    tiles[i]->SetActive(i < looks.size());
    if (i >= looks.size()) continue;
    ui::RewardLook look = looks[i];
    // A text of its own wins. Otherwise 9999 stays a plain amount, and 10000 gets a formatted
    // text.
    if (look.text.empty() && look.amount >= 10'000)
      look.text = Utils::FormatNumber(static_cast<int>(look.amount));
    tiles[i]->Show(look);
  }
}
