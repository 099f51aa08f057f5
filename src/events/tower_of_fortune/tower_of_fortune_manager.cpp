#include "events/tower_of_fortune/tower_of_fortune_manager.h"

#include "app/sync/refresh.h"
#include "engine/base/log.h"

LIVES_WITH_APPLICATION(TowerOfFortuneManager);
REFRESH_AFTER_SYNC(TowerOfFortune, App::RefreshTowerOfFortuneMetadata);

void App::RefreshTowerOfFortuneMetadata() { Log::Info("Refreshing tower of fortune metadata"); }
