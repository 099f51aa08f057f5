#pragma once

#include "content_generator/maps/layout.h"
#include "content_generator/maps/life_parts.h"

namespace ContentGenerator {

// What moves and sounds on a map, and decides nothing: water, things to knock over, a train. A
// theme says which of these it has.
class Life {
 public:
  Life(Output& output, const Theme& theme, const Layout& layout)
      : _output(output), _theme(theme), _layout(layout) {}

  // Two shallow basins that spray when a tank drives through.
  void AddPools(Color water, Color rim);
  // Adds groups of an object that tanks can knock over. The model must stand on y = 0 and be 1.6 m
  // high at most.
  void AddSkittles(const Model& model, std::string_view sound, Color dust);
  // Adds the object to each block of that name.
  void AddToBlocks(std::string_view block, const Json& part);
  // Does so with a model that turns about its z axis.
  void AddRotors(std::string_view block, Vector3 hub, const Model& model);
  // Birds that circle above the map.
  void AddFlock(Color color);
  // Adds a train that runs on a viaduct behind the north border.
  void AddRailway(const Model& train, Color stone);
  // The clips are names in audio/maps/. One loops, and the others come now and then.
  void AddSounds(std::string_view loop, std::initializer_list<std::string_view> calls);
  // Adds a template of assets/effects/scenery/, which is placed by its own position.
  void AddEffect(std::string_view name);

  // For what only one map has. `PathOf` names a file in the map's folder. `Mesh` writes a model
  // there, and returns the component that draws it. `Add` numbers the object's name.
  std::string PathOf(std::string_view name) const;
  void Write(std::string_view name, const Json& content) const {
    _output.Add(PathOf(name), content);
  }
  Json Mesh(const std::string& name, const Model& model) const;
  Json Unshaded(const std::string& name, const Model& model) const {
    return With(Mesh(name, model), "castShadows", false);
  }
  // The components of an object that blends through eight models and back to the first.
  Json::Array Swaying(const std::string& name, Model (*make)(int key, int keys),
                      float keysPerSecond) const;
  void Add(Json node);
  // The same for an object that never moves, which is then cheaper to draw.
  void AddStill(Json node);
  // The two most open opposite places that are not used yet.
  std::array<Vector3, 2> TakeOpenGround();

  // Shows the object upside down in the map's water. Above the water it must be added too.
  void Mirror(const Json& node);
  // The same for an object that moves, or that must not be merged with others.
  void MirrorMoving(const Json& node);

  // Writes the template, and returns the marker object that names it.
  Json Finish();

 private:
  Json WaterSurface() const;
  Json MirrorImage(Json node) const;

  Output& _output;
  const Theme& _theme;
  const Layout& _layout;
  std::vector<Vector3> _used;
  Json::Array _things, _still, _mirrored, _mirroredMoving;
};

}  // namespace ContentGenerator
