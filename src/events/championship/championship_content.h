#pragma once

#include "ui/widget.h"

// The level selection's part that starts the matches of the championship and the bounty war.
class ChampionshipContent final : public ui::Widget {
 public:
  // Both charge for a further match before they search.
  void StartChampionshipBattle();
  void GoToBattleForBountyWar();
};
