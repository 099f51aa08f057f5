#pragma once

#include "content_generator/models/model.h"
#include "content_generator/tank_design.h"

namespace ContentGenerator {

// A tank taken apart into what moves by itself. Each model stands about its own pivot.
struct TankParts {
  Model hull, belts, treads, axle, sprocket, turret, gun;
  std::vector<Vector3> axles, sprockets;
  float wheelRadius = 0, sprocketRadius = 0, trackWidth = 0;
  Vector3 hullSize{0}, turretSize{0};
  Vector3 turretPivot{0};
  // These are seen from the turret.
  Vector3 gunPivot{0}, muzzle{0};
  std::vector<Vector3> secondMuzzles;
  // Of a machine gun with several, which turn as it fires; modelled about their common axis.
  Model barrels;
  Vector3 barrelsPivot{0};
};

// Its meshes, and its two templates: for the garage, and with all that a battle needs.
void AddTankTemplates(Output& output, const TankDesign& design, const TankParts& parts);

}  // namespace ContentGenerator
