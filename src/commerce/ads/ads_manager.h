#pragma once

#include <map>

#include "app/managers.h"
#include "core/definitions/def.h"
#include "core/tasks/task.h"
#include "core/types/unique_id.h"
#include "metagame/records/fwd.h"
#include "profile/fwd.h"

// Shows the rewarded videos and pays for them. One plays at a time, and the game is silent
// meanwhile. A placement allows a few views in each cycle of the server's time.
class AdsManager final : public Component {
 public:
  // Whether there may be a video for ammunition. The player has all that he can hold of the drawn
  // kind, or the reward would exceed that.
  enum class AmmoAdVerdict { Allowed, Full, WouldOverfill, NoViewsLeft };

  // Whether videos can be shown. Every entry to them stays hidden while this is false.
  static bool IsAvailable();
  // Null for an unknown name.
  static Def<Ads::PlacementData> PlacementNamed(std::string_view name);

  // After each connect, once the player has answered whether ads may use his data.
  void Init(User::LocalProfile& user, bool consentGranted);
  // True when the player has used all views of this placement in the current cycle. This function
  // and `CanShowVideo` start a new cycle if the last one is over. Both are false for a player who
  // gets no ads yet.
  bool CanShowNoTimesTip(const Def<Ads::PlacementData>& placement) const;
  bool CanShowVideo(const Def<Ads::PlacementData>& placement) const;
  // Draws one kind of the placement's ammunition, for which the answer holds. If it is `Allowed`,
  // the player will get this kind for the video.
  AmmoAdVerdict CanShowAmmosAd(const Def<Ads::PlacementData>& placement);
  // Ends when the video is over, and tells whether it was rewarded.
  TaskPtr<bool> ShowVideo(const Def<Ads::PlacementData>& placement);
  // The store's free item for a video. The first plays the video, claims and grants the item, and
  // raises `StoreAdsRewardReceive`; the second only plays the video, and then calls back.
  void ClainStoreAdsReward();
  void ShowStorFreeItemVider(std::function<void()> completed);
  // The video that lets the player go on in the Tower of Fortune. It pays nothing itself.
  TaskPtr<bool> ShowTowerOfFortuneContinueVideo(std::function<void()> completed);

  // A video has been watched to its end. The application reports it to the server.
  Event<const Def<Ads::PlacementData>&> WatchedAd;
  // Raised with whether the claim has succeeded.
  Event<bool> StoreAdsRewardReceive;

  // A placement has got or lost its video.
  Event<const Def<Ads::PlacementData>&> AvailabilityChanged;

  // The position of the kind that was drawn last, and the kind that was allowed last.
  int ammoindex = 0;
  UniqueId adsAmmoId;

 private:
  enum class VideoEnd { Earned, Aborted, NotShown };
  using Over = std::function<void(VideoEnd end)>;
  struct StoreClaim {
    UniqueId player;
    DateTime previous;  // The date of the last paid claim before this one.
  };

  void OnStart() override;
  // Null when the placement is unknown, or the player gets no ads yet.
  Ads::PlacementState* CurrentCycle(const Def<Ads::PlacementData>& placement) const;
  void UpdateAvailability(const Def<Ads::PlacementData>& placement);

  void Play(const std::string& location, Over over);
  static Routine EndShow(Over over, VideoEnd end);
  void RestoreSound();
  void PayView(const Def<Ads::PlacementData>& placement, UniqueId ammo);
  void TipsAdRewerds(const Def<Ads::PlacementData>& placement) const;
  void ClaimStoreItem();
  void ClaimLostStoreItem();

  std::map<UniqueId, bool> _placementAvailability;
  bool _playing = false;
  // The item that the player has earned with a video, if its claim got no answer because the
  // connection broke.
  std::optional<StoreClaim> _lostStoreItem;
};

namespace App {

inline ::AdsManager& AdsManager() { return Get<::AdsManager>(); }

}  // namespace App
