#pragma once

#include <vector>

#include "core/fwd.h"
#include "data/fwd.h"
#include "engine/world/scene_object.h"

// A map scene may mark its places with plain top objects, and name no class of the battle:
//   "SpawnPoints"                      children, each tagged "A", "B" or "None"
//   "ItemPoints", "OfflineItemPoints"  children
//   "HeapPoints", "BoosterPoints"      children, for the points war
//   "Flags"                            the bases: two children, team A's first
//   "Life"                             its tag names a template of moving scenery
//   "Conquest"                         the area's centre; its scale is the diameter
// This gives those of the active scene their components, and the map its `MapInfo`.
void FitMapMarkers(const MapSceneData& map);

// Gives an empty list the children of `group`, if there is one.
void FillWithMarkers(std::vector<Ref<SceneObject>>& points, const SceneObject* group);
