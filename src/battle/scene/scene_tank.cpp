#include "battle/scene/scene_tank.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(SceneTank);
