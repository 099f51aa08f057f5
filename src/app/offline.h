// What happens without a connection is settled with the server at the next connect.
#pragma once

#include <functional>

#include "core/definitions/def.h"
#include "profile/fwd.h"

namespace App {

// The video is paid for and reported then.
void AddOfflineWatchedAd(Def<Ads::PlacementData> placement);
// `send` reports the end of an offline battle, at each connect until it answers true. The profile
// then keeps the currencies and stats that the battle gave it.
void ResendMatchEndAtConnect(std::function<TaskPtr<bool>()> send);

}  // namespace App
