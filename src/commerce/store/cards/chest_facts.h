#pragma once

#include "data/fwd.h"
#include "ui/widget.h"

// Lists what a chest holds at the least: its cards by rarity, its coins and its gems. A line whose
// number is zero is hidden.
class ChestFacts final : public ui::Widget {
 public:
  struct Line {
    Ref<SceneObject> row;
    Ref<Text> value;
    FIELDS(row, value)
  };

  void Show(const ChestData& chest);

 private:
  Line _soft, _hard, _cards, _rares, _epics, _goldenLegend;
  FIELDS(_soft, _hard, _cards, _rares, _epics, _goldenLegend)
};
