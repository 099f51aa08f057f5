#pragma once

#include "core/fwd.h"
#include "engine/device/device.h"
#include "engine/world/world.h"

namespace ZRV::AppQuitter::QuitUtil {

// As on a phone, the application only goes to the background; whoever owns the window may end it.
inline void Quit() { Service<Device>().MoveToBackground(); }

}  // namespace ZRV::AppQuitter::QuitUtil
