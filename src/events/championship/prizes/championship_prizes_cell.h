#pragma once

#include <vector>

#include "engine/canvas/scrolling/list_view.h"
#include "events/championship/championship_data.h"
#include "garage/rewards/items/reward_item_data.h"
#include "ui/kit/reward_tile.h"
#include "ui/widget.h"

// What one place wins, as a row of tiles. A tap on a tile tells what it is.
class ChampionshipPrizesCell final : public ui::Cell {
 public:
  static constexpr size_t kMostTiles = 13;
  static float HeightFor(const ChampionshipRewardData& rewards, size_t tilesInLine);

  // A bright row is the player's own.
  void Setup(int position, const ChampionshipRewardData& rewards, bool bright);

 private:
  void Defaults() override { _tiles.resize(kMostTiles); }
  void Wire(Wiring& w) override;
  void ShowTip(size_t tile);

  std::vector<RewardItemData> _items;

  Ref<Image> _rankIcon;
  Ref<Text> _positionText, _customPrize;
  Ref<SceneObject> _border, _noReward;
  std::vector<Ref<ui::RewardTile>> _tiles;
  FIELDS_AND(ListCell, _rankIcon, _positionText, _border, _noReward, _tiles, _customPrize)
};
