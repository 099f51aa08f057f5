#include "events/championship/championship_manager.h"

#include "app/sync/refresh.h"
#include "engine/base/log.h"
#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(ChampionshipManager);
REFRESH_AFTER_SYNC(Championship, App::RefreshChampionship);

void ChampionshipManager::RefreshChampionships() { Pending("the championships"); }

void App::RefreshChampionship() {
  Log::Info("Refreshing championships");
  ChampionshipManager().RefreshChampionships();
}
