// What the village and the mill of Millbrook share.
#pragma once

#include "content_generator/maps/theme.h"

namespace ContentGenerator {

// The ridge runs along z.
Prop House(std::string name, int count, Vector3 size, Color wall, Color roof);
Model Oak(Vector3 foot, float height, Color leaves);
Prop Wood();

Water Brook();
// A mill in its stream, with washing on a line.
void AddMill(Life& life);
// Gardens whose fences break when a tank drives into them.
void AddGardens(Life& life);
// Flags in the wind, on the roofs of the barns.
void AddFlags(Life& life);

}  // namespace ContentGenerator
