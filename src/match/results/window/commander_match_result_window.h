#pragma once

#include "battle/end_game_reward.h"
#include "match/results/window/results_reward_parts.h"
#include "ui/kit/reward_tile.h"
#include "ui/widget.h"

class StarListItem;

// The outcome of a commander's stage, over the usual results: the stars, and what they have
// brought.
class CommanderMatchResultWindow final : public ui::Widget {
 public:
  // `place` counts from 1. Adds the tokens to the profile, as the server has done already, and
  // keeps the other figures for `Show`.
  void Setup(int place, int randomSeed);
  void SetupBaseReward(const EndGameReward& reward, const LootAmounts& loot);
  // False when there is no outcome to show.
  bool Show();

 private:
  using Looks = std::vector<ui::RewardLook>;
  using Tiles = std::vector<Ref<ui::RewardTile>>;

  void Wire(Wiring& w) override;
  static void ShowTiles(Tiles& tiles, const Template<ui::RewardTile>& tile, const Looks& looks);

  int _place = 0;
  Looks _drawn, _fullStar, _basePay;
  Tiles _tiles, _fullStarTiles;

  Ref<Text> _win, _lose, _rank, _next;
  Ref<StarListItem> _stars;
  Ref<Image> _commander;
  Ref<SceneObject> _fullStarRow;  // The reward for three stars, locked after any other place.
  Template<ui::RewardTile> _tile, _fullStarTile;
  Ref<Button> _continueButton;
  FIELDS(_win, _lose, _rank, _next, _stars, _commander, _fullStarRow, _tile, _fullStarTile,
         _continueButton)
};
