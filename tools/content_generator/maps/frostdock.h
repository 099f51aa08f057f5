// What the yard and the harbour of Frostdock share.
#pragma once

#include "content_generator/maps/theme.h"

namespace ContentGenerator {

Model Container(Vector3 foot, Color color);

Water Fjord();
// A ship at the quay, the crane that unloads it, and the surf.
void AddHarbour(Life& life);

}  // namespace ContentGenerator
