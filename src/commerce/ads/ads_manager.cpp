#include "commerce/ads/ads_manager.h"

#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(AdsManager);

void AdsManager::Init(User::LocalProfile& user, bool consentGranted) { Pending("the ads"); }
