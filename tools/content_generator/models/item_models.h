#pragma once

#include "content_generator/output.h"

namespace ContentGenerator {

// The templates of what tanks pick up, in "items/".
void AddItems(Output& output);

}  // namespace ContentGenerator
