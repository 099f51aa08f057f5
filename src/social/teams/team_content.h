#pragma once

#include "ui/widget.h"

// The level selection's panel of the player's team.
class TeamContent final : public ui::Widget {
 public:
  void Reset();
  void Refresh();
  void LeaveTeam();
};
