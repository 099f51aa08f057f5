#pragma once

#include "battle/drones/drone_bullet.h"

// The tracer of a turret.
class TurretPowerUpBullet final : public DroneBullet {};
