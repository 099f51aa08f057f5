/*
 * Registers the abstract bullet component, whose StartBullet derived classes must supply.
 */
#include "battle/drones/drone_bullet_base.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(DroneBulletBase);
