#include "engine/physics/collider.h"

#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(Collider);

}  // namespace engine
