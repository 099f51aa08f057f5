#include "events/tournament/tournament_panel.h"

#include "engine/base/pending.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(TournamentPanel);

bool TournamentPanel::IsAvailable() {
  Pending("the tournaments");
  return false;
}

void TournamentPanel::FindMatch() { Pending("the tournaments"); }
