#pragma once

#include "ui/window.h"

// Tells how points are earned, or that the player has too few.
class PointCurrencyTipPop final : public GameScreen::Window {
 public:
  enum class PointPopTpe { GetPoint, PointNotEnough };

  void SetUp(PointPopTpe type);
};
