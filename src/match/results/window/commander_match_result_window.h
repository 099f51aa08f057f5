#pragma once

#include "battle/end_game_reward.h"
#include "ui/kit/reward_tile.h"
#include "ui/widget.h"

class StarListItem;

// The outcome of a commander's stage, over the usual results: the stars, and what they have
// brought.
class CommanderMatchResultWindow final : public ui::Widget {
 public:
  // `place` counts from 1. Books the tokens that the server has booked too, and keeps the rest for
  // `Show`.
  void Setup(int place, int randomSeed);
  void SetupBaseReward(const EndGameReward& reward);
  // False when there is no outcome to show.
  bool Show();

 private:
  void Wire(Wiring& w) override;

  int _place = 0;
  std::vector<ui::RewardLook> _won, _basePay;
  std::vector<Ref<ui::RewardTile>> _tiles;

  Ref<Text> _win, _lose, _rank, _next;
  Ref<StarListItem> _stars;
  Ref<Image> _commander;
  Template<ui::RewardTile> _tile;
  Ref<Button> _continueButton;
  FIELDS(_win, _lose, _rank, _next, _stars, _commander, _tile, _continueButton)
};
