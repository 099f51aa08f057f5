#pragma once

#include "content_generator/maps/theme.h"

namespace ContentGenerator {

// A map's scene, its meshes, and its plan as a picture.
void AddMap(Output& output, const Theme& theme, int seed);
void AddGarageHall(Output& output);

Json LightingNode(const Atmosphere& air);

}  // namespace ContentGenerator
