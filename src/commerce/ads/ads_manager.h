#pragma once

#include "app/managers.h"
#include "core/definitions/def.h"
#include "core/tasks/task.h"
#include "core/types/unique_id.h"
#include "profile/fwd.h"

// Shows the rewarded videos.
class AdsManager final : public Component {
 public:
  enum class AmmoAdVerdict { Allowed, AtLimit, OverLimit, NoViewsLeft };

  // Whether videos can be shown. Every entry to them stays hidden while this is false.
  static bool IsAvailable();

  void Init(User::LocalProfile& user, bool consentGranted);
  // True when the placement has had all the views of its cycle.
  bool CanShowNoTimesTip(const Def<Ads::PlacementData>& placement) const;
  bool CanShowVideo(const Def<Ads::PlacementData>& placement) const;
  // Also draws the ammunition that the video will give.
  AmmoAdVerdict CanShowAmmosAd(const Def<Ads::PlacementData>& placement);
  // Ends when the video is over, and tells whether it was rewarded.
  TaskPtr<bool> ShowVideo(const Def<Ads::PlacementData>& placement);
  // The store's free item for a video. The first plays the video, claims and grants the item, and
  // raises `StoreAdsRewardReceive`; the second only plays the video, and then calls back.
  void ClainStoreAdsReward();
  void ShowStorFreeItemVider(std::function<void()> completed);

  // A video has been watched to its end. The application reports it to the server.
  Event<const Def<Ads::PlacementData>&> WatchedAd;
  // With whether the claim has succeeded.
  Event<bool> StoreAdsRewardReceive;

  // A placement has got or lost its video.
  Event<const Def<Ads::PlacementData>&> AvailabilityChanged;

  // What the video for ammunition offers now.
  UniqueId adsAmmoId;
};

namespace App {

inline ::AdsManager& AdsManager() { return Get<::AdsManager>(); }

}  // namespace App
