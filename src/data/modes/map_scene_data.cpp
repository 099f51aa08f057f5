/*
 * Adds to the inherited content check that a map must have a name and a map scene.
 */
#include "data/modes/map_scene_data.h"

#include "core/definitions/definition_class.h"
#include "data/content_check.h"

REGISTER_DEFINITION(MapSceneData);

void MapSceneData::Check(ContentCheck& check) const {
  IdentifiedDefinition::Check(check);
  check.Required("_name", _name);
  check.Required("_mapScene", !_mapScene.IsEmpty());
}
