/*
 * Writes a map as a scene with its meshes, and as a picture from above, from a theme and a seed.
 * The Layout is made first and decides where things stand; the writer turns it into blocks with
 * colliders, markers, roads and shadow patches, and Plan draws the same layout. One random
 * sequence runs through the layout, the ground, the litter and the backdrop in that order, so one
 * more draw in an early step changes what comes after it. The backdrop also leaves mirrored things
 * in Life, so it has to come before Life::Finish.
 */
#include "content_generator/maps/layout.h"
#include "content_generator/maps/life.h"
#include "content_generator/maps/scenes.h"
#include "engine/fields/mapping.h"

namespace ContentGenerator {
namespace {

using Array = Json::Array;
using Object = Json::Object;

constexpr int kShortWallLayer = 19, kWallLayer = 20;
// Flat things lie this far above each other, and all below the shadows.
constexpr float kCoat = 0.007f;

Json NodeAt(std::string name, Spot spot, Array components = {}) {
  Json node = Node(std::move(name), spot.position, std::move(components));
  if (spot.yaw != 0) node.Set("rotation", Triple({0, spot.yaw, 0}));
  return node;
}

Json StaticBox(Vector3 centre, Vector3 size) {
  return Object{{"type", "BoxCollider"},
                {"isStatic", true},
                {"center", Triple(centre)},
                {"size", Triple(size)}};
}

Json Obstacle(std::string name, Spot spot, const Json& mesh, Vector3 size, int layer) {
  Json node = NodeAt(std::move(name), spot, {mesh, StaticBox({0, size.y / 2, 0}, size)});
  node.Set("layer", layer);
  return node;
}

// The outline of the parts of a prop that the camera could run into, at the height where it flies.
// Empty for a prop that the camera looks over.
Bounds OutlineForCamera(const Prop& prop) {
  // The collider begins above the tanks. The camera itself flies a little higher, and passes over
  // things such as an awning.
  constexpr float kLowest = 2.5f, kLowestLens = 3.1f;
  const auto mesh = BuildMesh(prop.model);
  const auto corner = [&](size_t index) {
    return mesh->Vertices()[mesh->Indices()[index]].position;
  };
  Bounds outline;
  // A triangle counts as a whole if part of it is at the height of the lens, so one that runs from
  // the ground up to a roof widens the outline by its full width.
  for (size_t index = 0; index < mesh->Indices().size(); index += 3) {
    Bounds triangle;
    for (size_t each = 0; each < 3; ++each) triangle.Encapsulate(corner(index + each));
    if (triangle.max.y > kLowestLens && triangle.min.y < kCameraHeight - 0.1f)
      outline.Encapsulate(triangle);
  }
  // A prop that hides tanks stops the camera with its whole footprint, whatever its model has up
  // there. The heights given here do not matter, as both are overwritten below.
  if (prop.HidesTanks()) {
    const Vector3 half = prop.size / 2.f;
    outline.Encapsulate(Bounds{-half, half});
  }
  if (outline.IsEmpty()) return {};
  constexpr float kGrid = 0.1f;
  outline.min = glm::floor(outline.min / kGrid) * kGrid;
  outline.max = glm::ceil(outline.max / kGrid) * kGrid;
  outline.min.y = kLowest;
  outline.max.y = kCameraHeight;
  return outline;
}

// A collider for the camera only. It keeps the camera so far away that a roof's edge or a trunk
// never fills the picture.
Json CameraStop(const Bounds& outline) {
  // The outline is in the prop's coordinates, so the node must be a child of the block to turn
  // with it.
  Json box = StaticBox(outline.Center(), outline.Size());
  box.Set("isTrigger", true);
  Json node = Node("CameraStop", {}, {box});
  node.Set("layer", kShortWallLayer);
  return node;
}

Json WithoutShadows(Json renderer) {
  renderer.Set("castShadows", false);
  return renderer;
}

// A round patch of ground, `coats` above y = 0. It has no height: a rim, however low, is lit like
// a wall and shows as a dashed dark line.
Piece Disc(Vector3 centre, float radius, int coats, Color color) {
  // The highest coat in use is 5, at 0.035 m, which is still below the shadow patches at 0.045 m.
  return Post(centre + Vector3(0, kCoat * coats, 0), 2 * radius, 0, color).Sides(32);
}

void AddMarkers(Array& markers, const std::vector<Spot>& spots, bool byTeam) {
  for (size_t index = 0; index < spots.size(); ++index) {
    // The number goes on from what the array holds, so a second list can follow the first: the 16
    // free spawns are Point1 to Point16, and the 8 of the teams Point17 to Point24.
    Json& marker =
        markers.emplace_back(NodeAt(fmt::format("Point{}", markers.size() + 1), spots[index]));
    // The index in the list itself tells the team, which works because the layout stores opposite
    // spots in pairs, A's first.
    marker.Set("tag", !byTeam ? "None" : index % 2 ? "B" : "A");
  }
}

Json MarkerGroup(std::string name, const std::vector<Spot>& spots, bool byTeam) {
  Array markers;
  AddMarkers(markers, spots, byTeam);
  return Node(std::move(name), {}, {}, markers);
}

class MapWriter {
 public:
  MapWriter(Output& output, const Theme& theme, int seed)
      : _output(output), _theme(theme), _random(seed) {}

  void Write() {
    const Json surface = Object{{"type", "NavSurface"},
                                {"size", Array{2 * kMapReach, 2 * kMapReach}},
                                {"obstacleMask", 1 << kWallLayer | 1 << kShortWallLayer}};
    const Json scenery = Node("Scenery", {}, {Object{{"type", "StaticBatch"}}},
                              {Ground(), Border(), Cover(), Litter(), Backdrop()});
    Array spawns;
    AddMarkers(spawns, _layout.freeSpawns, false);
    AddMarkers(spawns, _layout.teamSpawns, true);
    _theme.enliven(_life);
    _life.Add(Shades());
    Json conquest = Node("Conquest", {});
    conquest.Set("scale", Triple({2 * kConquestRadius, 1, 2 * kConquestRadius}));

    _output.Add(
        "scenes/" + _theme.name,
        Node(_theme.name, {}, {},
             {LightingNode(_theme.air), Node("Navigation", {}, {surface}), scenery, _life.Finish(),
              Node("SpawnPoints", {}, {}, spawns), MarkerGroup("ItemPoints", _layout.items, false),
              MarkerGroup("OfflineItemPoints", _layout.offlineItems, false), conquest,
              MarkerGroup("Flags", _layout.flags, true),
              MarkerGroup("HeapPoints", _layout.heaps, false),
              MarkerGroup("BoosterPoints", {Spot{Vector3(0)}}, false)}));
    _output.Add("sprites/maps/" + _theme.name, Plan());
  }

 private:
  Json Mesh(const std::string& name, const Model& model) {
    return AddMesh(_output, fmt::format("maps/{}/{}", _theme.name, name), model);
  }

  Vector3 Anywhere() {
    constexpr int kReach = kMapReach - 2;
    return {_random.Range(-kReach, kReach), 0, _random.Range(-kReach, kReach)};
  }
  float AnyYaw() { return _random.Range(0, 360); }

  // The ground from the edge on, towards the east or the west, row by row. Fog is worked out at the
  // corners, so it needs many.
  Model Land(float edge, int tiles, bool toWest = false) const {
    // Eighteen rows of 30 m, the first centred at z = -255, cover z from -270 to 270. Land towards
    // the west needs a theme with water.
    constexpr float kTile = 30, kFirst = -8.5f * kTile;
    const float step = toWest ? -kTile : kTile;
    Model land;
    for (int row = 0; row < 18; ++row) {
      const float z = kFirst + row * kTile;
      land.push_back(
          Sheet({edge + step / 2, 0, z}, kTile, kTile, _theme.ground).Row(tiles, {step, 0, 0}));
      // The bank goes on below the water, as its own mirror image.
      if (toWest)
        land.push_back(Box({edge - 0.5f, _theme.water->level, z},
                           {1, -2 * _theme.water->level, kTile}, Darker(_theme.ground, 0.4f)));
    }
    return land;
  }

  Json Ground() {
    // Without water, 18 tiles from x = -270 end at 270. With water, the land starts at the near
    // bank, and the far bank is a mesh of its own.
    Model ground = _theme.water ? Land(-_theme.water->from, 12) : Land(-270, 18);
    for (int patch = 0; patch < 70; ++patch) {
      const Vector3 centre = Anywhere();
      const bool isLight = patch % 2;
      const Color color = isLight ? _theme.patch : Darker(_theme.ground, 0.05f);
      const float radius = _random.Range(3, 9);
      ground.push_back(Disc(centre, radius, 1 + isLight, color).Sides(9).Turn(0, AnyYaw(), 0));
      ground.back().size.x *= 0.6f;
    }
    Append(ground, Roads());
    Array children;
    if (_theme.water) {
      const Json bank = Mesh("bank", Land(-_theme.water->to, 6, true));
      children.push_back(Node("Bank", {}, {WithoutShadows(bank)}));
    }
    return Node("Ground", {},
                {WithoutShadows(Mesh("ground", ground)),
                 StaticBox({0, -0.5f, 0}, {2 * kMapReach, 1, 2 * kMapReach})},
                children);
  }

  Model Roads() const {
    Model roads;
    for (const Area& road : _layout.roads) {
      constexpr int kStretches = 16;
      const bool alongX = road.half.x > road.half.y;
      // A road is as long as kMapReach, so sixteen stretches fill it. The first is centred 7.5
      // steps before the road's middle, the last 7.5 steps after it.
      const float stretch = kMapReach / kStretches;
      const Vector3 step = alongX ? Vector3(stretch, 0, 0) : Vector3(0, 0, stretch);
      const auto strip = [&](float width, float length, int coats, Color color) {
        const Vector3 first =
            road.centre - step * (kStretches - 1.f) / 2.f + Vector3(0, coats * kCoat, 0);
        return Sheet(first, alongX ? length : width, alongX ? width : length, color)
            .Row(kStretches, step);
      };
      Append(roads,
             {strip(6, stretch, 3, _theme.road), strip(0.3f, stretch / 2, 4, _theme.marking)});
    }
    const auto ring = [&](Vector3 centre, float radius, Color color) {
      // The upper disc has the road's colour and is 0.5 m smaller, so a ring of the lower one
      // remains. Being one coat higher, it also covers the dashes inside.
      Append(roads, {Disc(centre, radius, 4, color), Disc(centre, radius - 0.5f, 5, _theme.road)});
    };
    ring({}, kConquestRadius + 1, _theme.marking);
    for (const Spot& base : _layout.flags) ring(base.position, kFlagRadius, _theme.marking);
    return roads;
  }

  Json Border() {
    const Json mesh = Mesh("border", _theme.border);
    const Json west = _theme.water ? WithoutShadows(Mesh("fence", _theme.water->fence)) : mesh;
    Array sides;
    // Yaw 0 is the north side, 90 the east and 270 the west, where the water is. A side is 1 m
    // longer than the map, so its ends reach the outer faces of its neighbours and the corners are
    // closed.
    for (const float yaw : {0, 90, 180, 270}) {
      const Spot spot{Euler({0, yaw, 0}) * Vector3(0, 0, kMapReach), yaw};
      sides.push_back(
          Obstacle("Side", spot, yaw == 270 ? west : mesh, {2 * kMapReach + 1, 6, 1}, kWallLayer));
    }
    return Group("Border", sides);
  }

  Json Cover() {
    Array blocks;
    for (const auto& [prop, spot, area] : _layout.blocks) {
      blocks.push_back(Obstacle(prop->name, spot, Mesh(prop->name, prop->model), prop->size,
                                prop->IsLow() ? kShortWallLayer : kWallLayer));
      const Bounds outline = OutlineForCamera(*prop);
      if (!outline.IsEmpty()) blocks.back().Set("children", Array{CameraStop(outline)});
    }
    return Group("Cover", blocks);
  }

  // The lowest quality draws no shadows. There, a soft patch lies where each block throws its own.
  Json Shades() {
    constexpr float kHeight = 0.045f, kOpacity = 0.6f;
    // The direction points down, so `reach` is the length of shadow per metre of height: 0.6
    // across and 0.8 down give 0.75. The sun must be above the horizon, and not straight overhead,
    // where `way` would have no direction.
    const Vector3 sun = _theme.air.SunDirection();
    const Vector3 way = Normalized(Vector3(sun.x, 0, sun.z)), across(way.z, 0, -way.x);
    const float reach = std::hypot(sun.x, sun.z) / -sun.y;
    Model patches;
    for (const auto& [prop, spot, area] : _layout.blocks) {
      const Quaternion turn = Euler({0, spot.yaw, 0});
      // How far the turned footprint extends along the axis. One of 4 m by 2 m, with its x side 30
      // degrees off the axis, measures 4 * 0.87 + 2 * 0.5 = 4.5 m.
      const auto extent = [&](Vector3 axis) {
        return std::abs(glm::dot(turn * kRight, axis)) * prop->size.x +
               std::abs(glm::dot(turn * kForward, axis)) * prop->size.z;
      };
      const float length = reach * prop->size.y;
      // The patch covers the footprint and the shadow beyond it: 2 m of footprint and 3 m of
      // shadow give 5 m, with the middle moved 1.5 m away from the sun.
      patches.push_back(Sheet(spot.position + way * length / 2.f + kUp * kHeight, extent(across),
                              extent(way) + length, Color().WithAlpha(kOpacity))
                            .Turn(0, _theme.air.sunAngles.y, 0));
    }
    Json renderer = WithoutShadows(Mesh("shades", patches));
    renderer.Set("_material", "effects/materials/shadow");
    return Node("Shades", {},
                {Object{{"type", "LodChooser"}, {"_lodLevels", Array{"Patches", Json()}}}},
                {Node("Patches", {}, {renderer})});
  }

  // Things that are too small and too many to be objects of their own.
  Json Litter() {
    Model litter;
    for (const Prop& prop : _theme.litter) {
      for (int copy = 0; copy < prop.count; ++copy) {
        const Spot spot{Anywhere(), AnyYaw()};
        const auto isNear = [&](const Area& road) { return road.GapTo({spot.position}) < 1.5f; };
        // A copy near a road or the centre is dropped and not tried again, so `count` is an upper
        // limit.
        if (std::ranges::any_of(_layout.roads, isNear) ||
            glm::length(spot.position) < kConquestRadius + 3)
          continue;
        for (Shape shape : prop.model) {
          shape.position += spot.position;
          shape.rotation.y = spot.yaw;
          // A row repeats along `step`, so the step has to turn with the shape, or the row would
          // keep its old direction.
          shape.step = Euler({0, spot.yaw, 0}) * shape.step;
          litter.push_back(shape);
        }
      }
    }
    return Node("Litter", {}, {WithoutShadows(Mesh("litter", litter))});
  }

  // Evenly around the border, each with its +z away from the map.
  Json Backdrop() {
    Array things;
    for (const Prop& prop : _theme.backdrop) {
      const Json mesh = WithoutShadows(Mesh(prop.name, prop.model));
      const Vector3 middle = BuildMesh(prop.model)->LocalBounds().Center();
      for (int copy = 0; copy < prop.count; ++copy) {
        // The border is one round from 0 to 4, with a side for each whole number. Of 8 copies,
        // number 3 with a chance value of 0.4 gets 4 * 3.4 / 8 = 1.7: side 1, 70 % of the way
        // along it. As chance adds 0.8 of a share at most, neighbours keep a gap.
        const float round = 4 * (copy + _random.Range(0.f, 0.8f)) / prop.count,
                    side = std::floor(round);
        const Vector3 place((2 * (round - side) - 1) * (kMapReach + 10), 0,
                            kMapReach + _random.Range(7, 20));
        const Spot spot{glm::round(Euler({0, 90 * side, 0}) * place),
                        90 * side + _random.Range(-15, 16)};
        // Drawn before the test below, so that a dropped thing does not change the numbers for
        // those after it.
        const float scale = _random.Range(8, 13) / 10.f;
        // Nothing hides the water, or crowds its far bank.
        const float west = -(spot.position + Euler({0, spot.yaw, 0}) * middle).x;
        // `west` is how far west the thing's middle lies. Things over the water or up to 12 m
        // beyond it are left out, and those further west are mirrored.
        if (_theme.water && west > kMapReach && west < _theme.water->to + 12) continue;
        Json& thing = things.emplace_back(NodeAt(prop.name, spot, {mesh}));
        thing.Set("scale", Triple(Vector3(scale)));
        if (_theme.water && west > kMapReach) _life.Mirror(thing);
      }
    }
    return Group("Backdrop", things);
  }

  // Stored children of one name would be laid over each other.
  static Json Group(std::string name, Array children) {
    for (int number = 0; Json & child : children)
      child.Set("name", child["name"].AsString() + std::to_string(++number));
    return Node(std::move(name), {}, {}, std::move(children));
  }

  // The map as a picture from above, with north up and two units per metre.
  Json Plan() const {
    const auto box = [](Vector3 centre, Vector2 half, Color color) {
      // Picture y runs down while z runs north, hence the minus. With a reach of 100, a box at x =
      // 10, z = 20 with halves of 3 has its corner at (107, 77), which gives {214, 154, 12, 12}.
      const Vector2 corner = Vector2(kMapReach + centre.x, kMapReach - centre.z) - half;
      return Json(Object{{"box", Array{2 * corner.x, 2 * corner.y, 4 * half.x, 4 * half.y}},
                         {"fill", color}});
    };
    const auto circle = [&](Vector3 centre, float radius, Color color) {
      Json shape = box(centre, Vector2(radius), color);
      shape.Set("radius", 2 * radius);
      return shape;
    };
    Array shapes{box({}, Vector2(kMapReach), _theme.ground)};
    for (const Area& road : _layout.roads)
      shapes.push_back(box(road.centre, road.half, _theme.road));
    shapes.push_back(circle({}, kConquestRadius + 1, _theme.road));
    for (const Spot& base : _layout.flags)
      shapes.push_back(circle(base.position, kFlagRadius, _theme.road));
    for (const auto& [prop, spot, area] : _layout.blocks) {
      // A block shows the colour of its model's first shape, so the model must have at least one.
      Json& shape = shapes.emplace_back(
          box(spot.position, Vector2(prop->size.x, prop->size.z) / 2.f, prop->model[0].color));
      shape.Set("rotate", spot.yaw);
      shape.Set("stroke", Darker(_theme.ground, 0.6f));
    }
    // The minimap draws the picture's edge on beyond the border.
    shapes.push_back(Object{{"box", Array{0, 0, 4 * kMapReach, 4 * kMapReach}},
                            {"stroke", Darker(_theme.ground, 0.8f)},
                            {"width", 4}});
    return Object{{"size", Array{4 * kMapReach, 4 * kMapReach}}, {"shapes", shapes}};
  }

  // Members are made in this order. The layout draws from `_random` in its constructor, and
  // `_life` refers to the layout, so neither may move up.
  Output& _output;
  const Theme& _theme;
  Random _random;
  const Layout _layout{_theme, _random};
  Life _life{_output, _theme, _layout};
};

}  // namespace

Json LightingNode(const Atmosphere& air) {
  Json lighting = WriteJson(air);
  // The type goes in front of the fields written from the atmosphere.
  lighting.MakeObject().insert(lighting.Members().begin(), {"type", "Lighting"});
  return Node("Lighting", {}, {lighting});
}

void AddMap(Output& output, const Theme& theme, int seed) {
  MapWriter(output, theme, seed).Write();
}

}  // namespace ContentGenerator
