/*
 * Narrows the clip handed down to the part shared with the upright screen box around its
 * rectangle; without a clip so far, that box becomes the clip.
 */
#include "engine/canvas/mask.h"

#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(Mask);

void Mask::Influence(Surroundings& surroundings) const {
  if (!Enabled()) return;
  const Rect own = BoxAround(Rectangle().LocalRect(), surroundings.toScreen);
  surroundings.clip = own.Intersection(surroundings.clip.value_or(own));
}

}  // namespace engine
