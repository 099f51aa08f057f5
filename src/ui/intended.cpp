/*
 * Registers the component, which only carries its list of flaws.
 */
#include "ui/intended.h"

#include "engine/world/component_class.h"

namespace ui {

REGISTER_COMPONENT(Intended);

}  // namespace ui
