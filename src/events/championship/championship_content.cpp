#include "events/championship/championship_content.h"

#include "engine/base/pending.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(ChampionshipContent);

void ChampionshipContent::StartChampionshipBattle() { Pending("the championships"); }
void ChampionshipContent::GoToBattleForBountyWar() { Pending("the bounty war"); }
