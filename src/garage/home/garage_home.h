#pragma once

#include "ui/screens/keys.h"

namespace Screens {
// The screen at the bottom of the screen stack. Its windows are listed in garage_home.cpp.
extern const ui::ScreenKey GarageHome;
}  // namespace Screens
