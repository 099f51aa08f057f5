#pragma once

#include "engine/world/instantiate.h"
#include "ui/kit/reward_tile.h"

// Shows these rewards on the tiles, and makes more tiles if there are too few.
inline void ShowOnTiles(std::vector<Ref<ui::RewardTile>>& tiles, ui::RewardTile& original,
                        SceneObject& parent, const std::vector<ui::RewardLook>& looks) {
  while (tiles.size() < looks.size()) tiles.emplace_back(&Instantiate(original, &parent));
  for (size_t i = 0; i < tiles.size(); ++i) {
    tiles[i]->SetActive(i < looks.size());
    if (i < looks.size()) tiles[i]->Show(looks[i]);
  }
}
