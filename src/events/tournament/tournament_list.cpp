#include "events/tournament/tournament_list.h"

#include "engine/base/pending.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(TournamentList);

void TournamentList::OnEnabled() { Pending("the tournaments"); }
