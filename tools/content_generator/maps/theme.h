#pragma once

#include "content_generator/models/model.h"
#include "engine/graphics/lighting.h"

namespace ContentGenerator {

class Life;

// From the centre of a map to its border.
constexpr float kMapReach = 76;
// The battle's camera stays below this height. Leaves have no collider, so they must begin above
// it.
constexpr float kCameraHeight = 6.5f;

// Something that stands on y = 0 about the origin.
struct Prop {
  std::string name;
  int count;     // How many a map gets at most; an even number for cover.
  Vector3 size;  // The collider's; zero if it has none.
  Model model;

  // Shells fly over it.
  bool IsLow() const { return size.y < 2; }
  bool HidesTanks() const { return size.y >= 2.5f; }
};

// What lies behind the west border, along all of it. The ground ends there, and a fence takes the
// place of the border.
struct Water {
  float from, to;  // Its banks, in metres west of the map's centre.
  float level;     // Below the ground.
  Color color;     // The lower its alpha, the clearer it mirrors.
  Model fence;
};

// What gives a map its character.
struct Theme {
  std::string name;
  Atmosphere air;
  Color ground, patch, road, marking;
  float skew;                  // How far cover may be turned off the grid, in degrees.
  std::vector<Prop> cover;     // The largest first, while there is room.
  std::vector<Prop> litter;    // Tanks drive through it.
  std::vector<Prop> backdrop;  // Outside the border.
  Model border;                // One side of it, along x, with the map towards -z.
  void (*enliven)(Life& life);
  std::optional<Water> water;
};

Theme Millbrook();  // A village among woods.
Theme Saltpan();    // Rocks and ruins in a desert.
Theme Frostdock();  // A freight yard in the snow.

Model Barrel(Vector3 foot, Color color);
Model Crate(Vector3 foot, float edge, Color color);

}  // namespace ContentGenerator
