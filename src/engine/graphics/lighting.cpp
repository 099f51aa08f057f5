/*
 * Lists each enabled lighting with the stage and hands out its atmosphere.
 */
#include "engine/graphics/lighting.h"

#include "engine/graphics/stage.h"
#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(Lighting);

Atmosphere Lighting::Air() const {
  Atmosphere air = *this;
  // Only the copy changes; an end of 0 means no fog.
  if (!fog) air.fogStart = air.fogEnd = 0;
  return air;
}

void Lighting::OnEnabled() { Stage::Of(*this).lightings.push_back(this); }
void Lighting::OnDisabled() { std::erase(Stage::Of(*this).lightings, this); }

}  // namespace engine
