#pragma once

#include <functional>

#include "engine/world/ref.h"
#include "profile/fwd.h"

namespace App {

// Every connect replaces the profile, and what was bound to the old one hears nothing any more.
// This calls `bind` now, and again after each connect for as long as `owner` exists. It is called
// once for each profile, so nothing is bound twice. Call this once, in `OnCreated`:
//   App::FollowProfile(this, [this](User::LocalProfile& profile) {
//     profile.EnergyChanged.Bind(this, &EnergyBar::Refresh);
//     Refresh();
//   });
void FollowProfile(engine::Tracked* owner, std::function<void(User::LocalProfile&)> bind);

}  // namespace App
