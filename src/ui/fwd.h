// The classes of the UI framework, for headers that only hold a `Ref` to them.
#pragma once

#include "core/fwd.h"
#include "engine/canvas/fwd.h"

namespace engine {
class Animator;
}

namespace ui {
class Wiring;
}
using ui::Wiring;

namespace GameScreen {
class ScreenManager;
class UIScreen;
class Window;
}  // namespace GameScreen

class GarageAudio;
struct LocalizedTextsCommon;
