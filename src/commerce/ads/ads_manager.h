#pragma once

#include "app/managers.h"
#include "core/types/unique_id.h"
#include "profile/fwd.h"

// Shows the rewarded videos.
class AdsManager final : public Component {
 public:
  void Init(User::LocalProfile& user, bool consentGranted);

  // What the video for ammunition offers now.
  UniqueId adsAmmoId;
};

namespace App {

inline ::AdsManager& AdsManager() { return Get<::AdsManager>(); }

}  // namespace App
