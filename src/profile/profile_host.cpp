/*
 * Fetches the host through the engine's service lookup at each call.
 */
#include "profile/profile_host.h"

#include "engine/world/world.h"

ProfileHost& ProfileHost::Current() { return Service<ProfileHost>(); }
