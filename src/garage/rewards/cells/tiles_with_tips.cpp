/*
 * Puts rewards on a row of tiles and links each used tile to the tip of its reward. The annex
 * overload only turns the annex into entries.
 */
#include "garage/rewards/cells/tiles_with_tips.h"

#include "engine/canvas/controls/button.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "garage/rewards/items/reward_looks.h"

void Rewards::ShowWithTips(std::span<const Ref<ui::RewardTile>> tiles, const LocalAnnex& annex,
                           ui::RewardState state) {
  ShowWithTips(tiles, EntriesOf(annex), state);
}

void Rewards::ShowWithTips(std::span<const Ref<ui::RewardTile>> tiles,
                           const std::vector<PassportUtil::RewardEntry>& entries,
                           ui::RewardState state) {
  for (size_t i = 0; i < tiles.size(); ++i) {
    ui::RewardTile& tile = *tiles[i];
    tile.SetActive(i < entries.size());
    if (i >= entries.size()) continue;
    tile.Show(LookOf(entries[i], state));
    auto& tapped = tile.AsButton()->Clicked;
    // Tiles may be filled again. Without this, the earlier handler would remain and a tap would
    // also open the old reward's tip.
    tapped.RemoveAll(&tile);
    // The handler keeps its own reward, since the entries may be gone when the tap comes.
    tapped.Bind(&tile, [&tile, reward = ItemOf(entries[i])] {
      RewardItemTipsPopup::Get()->ShowItem(reward, &RectOf(tile));
    });
  }
}
