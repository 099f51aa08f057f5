#pragma once

#include <vector>

#include "ui/kit/reward_tile.h"
#include "ui/widget.h"

// Whether the running championship forbids this card.
bool IsBannedInChampionship(UniqueId card);

// The power-up cards that the running championship bans. A tap on one tells what it is. Nothing is
// shown while all cards are allowed.
class ChampionshipBannedCards final : public ui::Widget {
 private:
  void Defaults() override { _cards.resize(3); }
  void OnStart() override;
  void OnEnabled() override { Refresh(); }
  void Refresh();

  Ref<SceneObject> _content;
  std::vector<Ref<ui::RewardTile>> _cards;
  FIELDS(_content, _cards)
};
