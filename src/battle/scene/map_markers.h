#pragma once

#include "data/fwd.h"

// A map scene may mark its places with plain top objects, and name no class of the battle:
//   "SpawnPoints"                      children, each tagged "A", "B" or "None"
//   "ItemPoints", "OfflineItemPoints"  children
//   "Conquest"                         the area's centre; its scale is the diameter
// This gives those of the active scene their components, and the map its `MapInfo`.
void FitMapMarkers(const MapSceneData& map);
