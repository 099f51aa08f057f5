/*
 * Shows a map's picture and finds the map by comparing it with both thumbnails of each map in the
 * catalogue, to tell whether the player's level is enough.
 */
#include "match/minimap/switch_map_item.h"

#include "data/catalogue.h"
#include "data/modes/map_scene_data.h"
#include "data/progress/player_level_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"

REGISTER_COMPONENT(SwitchMapItem);

void SwitchMapItem::SetUp(const Asset<Sprite>& thumb) {
  Thumb->SetSprite(thumb);
  for (const Def<MapSceneData>& map : Catalogue::Current().maps) {
    if (map->Thumbnail() != thumb && map->LargeThumbnail() != thumb) continue;
    const Def<PlayerLevelData> needed = map->UnlockedLevel();
    // With a needed level of 5, level 4 is locked and level 5 is not. A map without a needed level
    // is open.
    const bool locked = needed && needed->Level() > User::LocalProfile::Current()->Level();
    _lock->SetActive(locked);
    if (locked) _lockText->SetText(_lockKey.GetLocalized(needed->Level()));
  }
}
