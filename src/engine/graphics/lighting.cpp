#include "engine/graphics/lighting.h"

#include "engine/graphics/stage.h"
#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(Lighting);

void Lighting::OnEnabled() { Stage::Of(*this).lightings.push_back(this); }
void Lighting::OnDisabled() { std::erase(Stage::Of(*this).lightings, this); }

}  // namespace engine
