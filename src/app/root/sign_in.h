#pragma once

#include "core/fwd.h"
#include "engine/world/routine.h"
#include "metagame/records/fwd.h"

namespace App {

enum class ConnectionState { UpdateNeeded, InternetUnreachable, Connected, Maintenance, Banned };

// One attempt: the handshake, the game data, an account if the device has none, and the profile.
RoutineOf<ConnectionState> SignIn();

// Replaces the profile, and brings all that hangs on it up to date (profile_build.cpp).
void InitializeUserProfile(const HandlerResponses::UserProfile& record);

}  // namespace App
