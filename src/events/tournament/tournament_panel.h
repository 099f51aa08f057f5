#pragma once

#include "core/types/unique_id.h"
#include "ui/widget.h"

// The level selection's panel of one tournament.
class TournamentPanel final : public ui::Widget {
 public:
  // Whether tournaments can be entered. Every entry to them stays hidden while this is false.
  static bool IsAvailable();

  void FindMatch();

  UniqueId currentTournament;
};
