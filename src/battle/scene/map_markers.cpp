/*
 * Turns named top objects of the active scene into battle components, or hands their places to
 * spawners and controllers that exist already. FitMapMarkers drives the work: FindMarker looks up
 * each name and returns null for an absent one, and the step concerned then leaves its part out.
 * What the scene has set up itself is kept, such as spawn points, filled point lists and a
 * MapInfo.
 */
#include "battle/scene/map_markers.h"

#include "battle/layers.h"
#include "battle/modes/capture_the_flag_controller.h"
#include "battle/modes/conquest_controller.h"
#include "battle/modes/integral_loot_spawner.h"
#include "battle/scene/items_spawner.h"
#include "battle/scene/map_info.h"
#include "battle/scenery/moving_scenery.h"
#include "battle/session/tank_spawn_point.h"
#include "data/modes/map_scene_data.h"
#include "engine/navigation/nav_mesh.h"
#include "engine/world/world.h"

namespace {

// Roots of other loaded scenes are passed over even if the name matches. Of several with the same
// name, the first one wins.
SceneObject* FindMarker(std::string_view name) {
  const World& world = World::Current();
  for (SceneObject* root : world.Roots()) {
    if (root->Scene() == world.activeScene && root->name == name) return root;
  }
  return nullptr;
}

void FitSpawnPoints(const SceneObject& group) {
  for (SceneObject* point : group.Children()) {
    // A point that already has the component keeps its own team. On the others, any tag but "A" or
    // "B" gives no team.
    if (point->GetComponent<TankSpawnPoint>()) continue;
    point->AddComponent<TankSpawnPoint>().SetTeam(point->tag == "A"   ? GameTeam::A
                                                  : point->tag == "B" ? GameTeam::B
                                                                      : GameTeam::None);
  }
}

void AddMapInfo(const MapSceneData& map, const SceneObject* conquest) {
  SceneObject& object = World::Current().Create("MapInfo");
  object.tag = "MapInfo";
  // The map's size comes from the navigation surface and stays 0 if there is none.
  const NavSurface* ground = World::Current().FindFirst<NavSurface>();
  MapInfo& info = object.AddComponent<MapInfo>(map.Thumbnail(), map.BlurredThumbnail(),
                                               ground ? ground->size : Vector2(0));
  // The marker's z becomes the y of the flat position, and a scale of 20 gives a radius of 10.
  if (conquest)
    info.SetConquestArea({conquest->Position().x, conquest->Position().z}, conquest->Scale().x / 2);
}

void FitModes(const SceneObject* conquest) {
  const World& world = World::Current();
  if (auto* area = world.FindFirst<ConquestController>(); area && conquest)
    area->PlaceArea(conquest->Position(), conquest->Scale().x / 2);
  const SceneObject* bases = FindMarker("Flags");
  // Both children are read without counting them, so the marker must have at least two.
  if (auto* flags = world.FindFirst<CaptureTheFlagController>(); flags && bases)
    flags->PlaceBases(bases->Child(0).Position(), bases->Child(1).Position());
  if (auto* points = world.FindFirst<IntegralLootSpawner>())
    points->UsePoints(FindMarker("HeapPoints"), FindMarker("BoosterPoints"));
}

}  // namespace

void FillWithMarkers(std::vector<Ref<SceneObject>>& points, const SceneObject* group) {
  if (!group || !points.empty()) return;
  for (SceneObject* point : group->Children()) points.emplace_back(point);
}

void FitMapMarkers(const MapSceneData& map) {
  const World& world = World::Current();
  if (const SceneObject* points = FindMarker("SpawnPoints")) FitSpawnPoints(*points);
  // The spawner stands in the scene disabled, so the search has to include inactive objects.
  if (ItemsSpawner* items = world.FindFirst<ItemsSpawner>(Search::IncludeInactive))
    items->UsePoints(FindMarker("ItemPoints"), FindMarker("OfflineItemPoints"));
  SceneObject* conquest = FindMarker("Conquest");
  if (conquest) conquest->tag = Tags::ConquestController;
  FitModes(conquest);
  if (SceneObject* life = FindMarker("Life")) life->AddComponent<WhenWatched>(life->tag);
  if (!world.FindFirst<MapInfo>()) AddMapInfo(map, conquest);
}
