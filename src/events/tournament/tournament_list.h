#pragma once

#include "ui/widget.h"

// The level selection's row of tournaments, one for each tier.
class TournamentList final : public ui::Widget {
 private:
  void OnEnabled() override;
};
