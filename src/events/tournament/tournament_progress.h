#pragma once

#include <vector>

#include "engine/canvas/graphics/sprite.h"
#include "engine/storage/asset.h"
#include "ui/widget.h"

// A bar with a tick for each win or loss, and a mark on those that bring a prize.
class DynamicTournamentProgress final : public ui::Widget {
 public:
  // The prizes are numbers of ticks, from 1.
  void Init(int total, std::vector<int> prizes);
  // For looking at the layout.
  void InitDefault() { Init(8, {4, 8}); }
  void InitDefaultLos() { Init(3, {3}); }

 private:
  int _total = 0;
  std::vector<int> _prizes;

  Ref<SceneObject> _background;
  // Its first child is the prize's mark.
  Template<SceneObject> _tickObject;
  FIELDS(_background, _tickObject)
};

// One kind of goods in a tournament's prize.
struct TournamentPrize {
  int count = 0;
  Asset<Sprite> sprite;
  std::string name;
  int tier = -1;  // Not shown below 1.
};

class TournamentRewardInfoItem final : public ui::Widget {
 public:
  void SetUp(const TournamentPrize& prize);

 private:
  Ref<Text> _count;
  Ref<Image> _icon;
  Optional<Text> _name, _tier;
  FIELDS(_count, _icon, _name, _tier)
};
