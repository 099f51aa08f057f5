#include "events/tower_of_fortune/tower_of_fortune_manager.h"

#include "app/sync/refresh.h"
#include "engine/base/log.h"
#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(TowerOfFortuneManager);
REFRESH_AFTER_SYNC(TowerOfFortune, App::RefreshTowerOfFortuneMetadata);

void TowerOfFortuneManager::ShowPlayPopup() { engine::Pending("the tower of fortune"); }

void App::RefreshTowerOfFortuneMetadata() { Log::Info("Refreshing tower of fortune metadata"); }
