#pragma once

#include "engine/base/pending.h"
#include "ui/widget.h"

// Counts the player's points in a points war, and the seconds until the next loot.
class IntegralHud final : public ui::Widget {
 public:
  void Add(int amount) { Pending("the points war's counter"); }
  void Reduce(int amount) { Pending("the points war's counter"); }
  void ShowCountDown(float seconds, bool normal) { Pending("the points war's counter"); }
};
