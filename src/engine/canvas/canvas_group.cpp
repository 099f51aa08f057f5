/*
 * Multiplies alpha down the tree, so two nested groups of 0.5 give 0.25, and can only switch
 * touches off.
 */
#include "engine/canvas/canvas_group.h"

#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(CanvasGroup);

void CanvasGroup::Influence(Surroundings& surroundings) const {
  if (!Enabled()) return;
  surroundings.tint.a *= _alpha;
  surroundings.touchable &= _blocksTouches;
}

}  // namespace engine
