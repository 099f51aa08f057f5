/*
 * Builds the water of a map and the upside-down scenery seen in it. Mirror and MirrorMoving
 * collect nodes with a material of their own, and WaterSurface, which Finish calls for a theme
 * with water, hangs them under a node that is flipped at the water's level.
 */
#include "content_generator/maps/life.h"
#include "engine/fields/mapping.h"

namespace ContentGenerator {
namespace {

using Array = Json::Array;
using Object = Json::Object;

// The levels High and Ultra.
Json OnlyOnStrongDevices() {
  return Object{{"type", "ActivateByQuality"}, {"_levelsToActivate", Array{2, 3}}};
}

}  // namespace

// What is mirrored comes after the ground, which hides most of it.
Json Life::MirrorImage(Json node) const {
  const std::string material = PathOf("mirrored");
  _output.Add(material, Object{{"renderQueue", 2100}});
  Json components = node["components"];
  // The first component has to be the renderer, since that is where the material goes.
  components.MakeArray()[0].Set("_material", material);
  return With(std::move(node), "components", std::move(components));
}

void Life::Mirror(const Json& node) {
  // Numbered here, so callers may pass several nodes of one name.
  _mirrored.push_back(MirrorImage(
      With(node, "name", fmt::format("{}{}", node["name"].AsString(), _mirrored.size() + 1))));
}

void Life::MirrorMoving(const Json& node) { _mirroredMoving.push_back(MirrorImage(node)); }

// Waves along the map, and a still surface beyond, into the fog.
Json Life::WaterSurface() const {
  constexpr int kCellsAcross = 7, kCellsAlong = 37;
  constexpr float kWaves = 90, kTile = 30, kFarTiles = 6;
  // `from` and `to` count westwards from the centre: 80 and 140 give a width of 60 and a middle at
  // x = -110. The theme must have water.
  const auto& [from, to, level, color, fence] = *_theme.water;
  const float width = to - from, middle = -from - width / 2;

  const std::string material = PathOf("deep");
  _output.Add(material, Object{{"shader", "Glass"}, {"colors", Object{{"_Color", color}}}});
  // As bright as level waves.
  constexpr Color kLevel{0.8f, 0.8f, 0.8f};
  Model still;
  for (const float side : {-1, 1}) {
    still.push_back(Sheet({middle, 0, side * (kWaves + kTile / 2)}, width, kTile, kLevel)
                        .Row(kFarTiles, {0, 0, side * kTile}));
  }
  const Json waves =
      With(Node("Waves", {-to, 0, -kWaves},
                {Object{{"type", "MeshRenderer"}, {"_material", material}},
                 Object{{"type", "WaveWater"},
                        {"waterLength", kCellsAcross},
                        {"waterWidth", kCellsAlong},
                        {"damping", 0.3f},
                        {"shading", 0.5f}},
                 Object{{"type", "FakeWater"}, {"period", 0.25f}, {"magnitude", 0.4f}}}),
           "scale", Triple({width / (kCellsAcross - 1), 0.2f, 2 * kWaves / (kCellsAlong - 1)}));
  // The flip turns a height h into 2 * level - h. With the level at -2, a top at 5, which is 7 m
  // above the water, shows at -9, 7 m below it. For this the children are first moved by -level.
  const Json mirror =
      With(Node("Mirror", {}, {OnlyOnStrongDevices()},
                {Node("Still", {0, -level, 0}, {Object{{"type", "StaticBatch"}}}, _mirrored),
                 Node("Moving", {0, -level, 0}, {}, _mirroredMoving)}),
           "scale", Triple({1, -1, 1}));
  return Node("Water", {0, level, 0}, {With(Mesh("still", still), "_material", material)},
              {waves, mirror});
}

}  // namespace ContentGenerator
