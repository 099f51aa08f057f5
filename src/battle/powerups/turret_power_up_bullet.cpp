/*
 * Registers the turret's tracer, a drone bullet without additions, as a component.
 */
#include "battle/powerups/turret_power_up_bullet.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(TurretPowerUpBullet);
