#include "events/championship/championship_manager.h"

#include "engine/base/pending.h"

void ChampionshipManager::RefreshChampionships() { Pending("the championships"); }
