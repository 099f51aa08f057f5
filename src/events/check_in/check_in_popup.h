#pragma once

#include "ui/window.h"

// The seven-day check-in. It shows `App::CheckInResult()`, and closes at once without one.
class CheckInPopup final : public GameScreen::Window {};
