/*
 * Registers the map's constants as a component and stores the conquest area.
 */
#include "battle/scene/map_info.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(MapInfo);

void MapInfo::SetConquestArea(Vector2 position, float radius) {
  _conquestPosition = position;
  _conquestRadius = radius;
}
