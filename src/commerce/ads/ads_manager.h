#pragma once

#include "core/fwd.h"
#include "core/types/unique_id.h"
#include "engine/world/component.h"
#include "profile/fwd.h"

// Shows the rewarded videos.
class AdsManager final : public Component {
 public:
  void Init(User::LocalProfile& user, bool consentGranted);

  // What the video for ammunition offers now.
  UniqueId adsAmmoId;
};
