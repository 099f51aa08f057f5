#pragma once

#include "content_generator/output.h"

namespace ContentGenerator {

// The meshes of the flags, their bases and the conquest area. What is white takes a team's colour.
void AddModeModels(Output& output);

}  // namespace ContentGenerator
