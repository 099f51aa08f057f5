#pragma once

#include <optional>

#include "core/definitions/def.h"
#include "metagame/records/user/user_state.h"
#include "profile/fwd.h"

namespace Ads {

// How often a player has watched a video at one placement. The ads manager has the rules.
struct PlacementState {
  const Def<PlacementData>& Data() const { return _data; }

  Def<PlacementData> _data;
  std::optional<DateTime> _cycleStartDate;
  int _cycleCount = 0;
  // The server's record, plus the views that have been reported since.
  HandlerResponses::UserAdState _recorded;
};

}  // namespace Ads
