#include "battle/modes/capture_the_flag_controller.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(FlagController);
REGISTER_COMPONENT(CaptureTheFlagController);
