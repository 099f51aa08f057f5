#include "commerce/ads/ads_manager.h"

#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(AdsManager);

void AdsManager::Init(User::LocalProfile& user, bool consentGranted) { Pending("the ads"); }

bool AdsManager::IsAvailable() {
  Pending("the ads");
  return false;
}

bool AdsManager::CanShowNoTimesTip(const Def<Ads::PlacementData>& placement) const {
  Pending("the ads");
  return true;
}

AdsManager::AmmoAdVerdict AdsManager::CanShowAmmosAd(const Def<Ads::PlacementData>& placement) {
  Pending("the ads");
  return AmmoAdVerdict::NoViewsLeft;
}

TaskPtr<bool> AdsManager::ShowVideo(const Def<Ads::PlacementData>& placement) {
  Pending("the ads");
  return Framework::CompletedTask(false);
}

bool AdsManager::CanShowVideo(const Def<Ads::PlacementData>& placement) const {
  Pending("the ads");
  return false;
}
void AdsManager::ClainStoreAdsReward() { Pending("the ads"); }
void AdsManager::ShowStorFreeItemVider(std::function<void()> completed) { Pending("the ads"); }
