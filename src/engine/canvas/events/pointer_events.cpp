/*
 * Registers the two component classes, whose methods are inline in the header.
 */
#include "engine/canvas/events/pointer_events.h"

#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(PressEvents);
REGISTER_COMPONENT(DragEvents);

}  // namespace engine
