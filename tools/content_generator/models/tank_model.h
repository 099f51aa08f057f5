#pragma once

#include "content_generator/output.h"
#include "content_generator/tank_design.h"

namespace ContentGenerator {

// The meshes of a tank, the template that holds them, and its picture.
void AddTankModel(Output& output, const TankDesign& design);

}  // namespace ContentGenerator
