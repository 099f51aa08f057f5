/*
 * Builds the moving and sounding things of a map as nodes and writes them as one template. The
 * methods collect numbered nodes in `_things`, or in `_still` if they may be merged, and write the
 * meshes and materials these need on the way. Places on the ground come from TakeOpenGround, which
 * remembers what it has given away, so the order of calls decides what stands where. Finish comes
 * last: it packs the collected nodes into the template and returns a marker with its path, so a
 * node added later would be missing.
 */
#include "content_generator/maps/life.h"

#include "engine/fields/mapping.h"

namespace ContentGenerator {
namespace {

using Array = Json::Array;
using Object = Json::Object;

// The body waits as a kinematic object with its collider off. The trigger around it starts the
// push, the sound and the dust, once. The events find their targets by name, so Body, Sound and
// Dust must keep theirs. The position must be in map coordinates, as the point of the push is
// worked out from it and would not follow if the node were moved later.
Json Skittle(Vector3 position, const Json& mesh, std::string_view sound, Color dust) {
  const Json body =
      Node("Body", {},
           {mesh, Object{{"type", "Rigidbody"}, {"isKinematic", true}, {"useGravity", true}},
            Object{{"type", "BoxCollider"},
                   {"enabled", false},
                   {"center", Triple({0, 0.65f, 0})},
                   {"size", Triple({0.9f, 1.3f, 0.9f})}}});
  const Json puff = Burst(dust, 0.6f, 12, 5, Object{{"kind", "Sphere"}, {"radius", 0.5f}});
  const Json node =
      Node("Skittle", position,
           {Trigger({1, 3, 1}),
            Object{{"type", "MapEventTrigger"},
                   {"_once", true},
                   {"_events", Array{".:ApplyForceMapEvent", ".:SetActiveMapEvent", "Dust"}}},
            Object{{"type", "ApplyForceMapEvent"},
                   {"_object", "Body"},
                   {"_forcePosition", Triple(position + kUp * 0.5f)},
                   {"_force", Triple({0, 0, 4.5f})}},
            Object{{"type", "SetActiveMapEvent"}, {"_target", "Sound"}, {"_active", true}}},
           {With(body, "layer", kIgnoredLayer), NearSound(sound),
            Node("Dust", {0, 0.8f, 0},
                 {puff, Object{{"type", "ParticleMapEvent"}, {"_particle", "."}}})});
  return With(node, "layer", kTriggerLayer);
}

}  // namespace

std::string Life::PathOf(std::string_view name) const {
  return fmt::format("maps/{}/{}", _theme.name, name);
}

Json Life::Mesh(const std::string& name, const Model& model) const {
  return AddMesh(_output, PathOf(name), model);
}

// Writes one mesh per key, name1 to name8. `make` gets keys 0 to 7 of 8, so a motion that follows
// key / keys closes without a jump: after 7/8 comes 0 again. At 4 keys per second, one round takes
// 2 s.
Array Life::Swaying(const std::string& name, Model (*make)(int key, int keys),
                    float keysPerSecond) const {
  constexpr int kKeys = 8;
  Array frames;
  for (int key = 0; key < kKeys; ++key)
    frames.push_back(Mesh(fmt::format("{}{}", name, key + 1), make(key, kKeys))["_mesh"]);
  return {
      Object{{"type", "MeshRenderer"}, {"castShadows", false}},
      Object{{"type", "MeshAnimation"}, {"_framesPerSecond", keysPerSecond}, {"_frames", frames}}};
}

// The number counts the whole list and not the things of one name: a Pool added after two other
// things becomes Pool3.
void Life::Add(Json node) {
  node.Set("name", node["name"].AsString() + std::to_string(_things.size() + 1));
  _things.push_back(std::move(node));
}

void Life::AddStill(Json node) {
  node.Set("name", node["name"].AsString() + std::to_string(_still.size() + 1));
  _still.push_back(std::move(node));
}

std::array<Vector3, 2> Life::TakeOpenGround() {
  // Room is the least of several distances, less a margin for some: 3 m beyond the conquest
  // circle, 4 m around flags and spawns, 14 m around places already given away. A point 20 m from
  // a used one, and far from the rest, has 6 m.
  const auto room = [this](Vector3 point) {
    float least = std::min(_layout.RoomAt(point), glm::length(point) - kConquestRadius - 3);
    for (const Area& road : _layout.roads) least = std::min(least, road.GapTo({point}));
    for (const auto* spots : {&_layout.flags, &_layout.freeSpawns, &_layout.teamSpawns}) {
      for (const Spot& spot : *spots)
        least = std::min(least, glm::distance(point, spot.position) - 4);
    }
    for (const Vector3& used : _used) least = std::min(least, glm::distance(point, used) - 14);
    return least;
  };
  Vector3 best(0);
  // Looks through the north half alone, as the turned half has the same room. The margin of 0.01
  // lets the first of equally good points win despite rounding. If no point has room, both results
  // are the centre.
  for (float most = 0, x = -60; x <= 60; x += 2) {
    for (float z = 4; z <= 60; z += 2) {
      if (const float here = room({x, 0, z}); here > most + 0.01f) best = {x, 0, z}, most = here;
    }
  }
  _used.insert(_used.end(), {best, -best});
  return {best, -best};
}

void Life::AddPools(Color water, Color rim) {
  // Fifteen points span fourteen gaps, so a cell is 7 / 14 = 0.5 m. The grid starts at a corner,
  // so the surface is moved back by half a side.
  constexpr int kCells = 15;
  constexpr float kSide = 7, kCell = kSide / (kCells - 1);
  const Json basin = Mesh(
      "basin", {Box({kSide / 2, 0.1f, 0}, {0.5f, 0.3f, kSide + 0.5f}, rim).Mirror(),
                Box({0, 0.1f, -kSide / 2}, {kSide - 0.5f, 0.3f, 0.5f}, rim).Row(2, {0, 0, kSide})});
  const std::string material = PathOf("water");
  _output.Add(material, Object{{"shader", "Unlit"}, {"colors", Object{{"_Color", water}}}});
  const Json surface =
      With(Node("Surface", {-kSide / 2, 0.12f, -kSide / 2},
                {Object{{"type", "MeshRenderer"}, {"_material", material}, {"castShadows", false}},
                 Object{{"type", "WaveWater"},
                        {"waterLength", kCells},
                        {"waterWidth", kCells},
                        {"damping", 0.3f},
                        {"shading", 0.6f}},
                 Object{{"type", "FakeWater"}, {"period", 0.8f}, {"magnitude", 0.7f}}}),
           "scale", Triple({kCell, 0.03f, kCell}));

  // Particles fly along z, so the emitter is turned to make the water spray upwards.
  Json droplets = With(Droplets(Lighter(water, 0.7f), 0.45f), "rateOverTime", 70);
  droplets.Set("shape", Object{{"kind", "Box"}, {"size", Triple({5, 5, 0})}});
  // The sound starts when its object is switched on, so it must be off before it can start again:
  // Hush comes first, and Splash switches it on 0.05 s later. In the turned node z points up, so
  // the trigger is 2 m high.
  Json spray =
      Node("Spray", {0, 0.2f, 0},
           {droplets, Trigger({4, 4, 2}),
            Object{{"type", "WaterParticlesController"}, {"defaultSpeed", 12}},
            Object{{"type", "MapEventTrigger"}, {"_events", Array{"Hush", "Splash"}}}},
           {Node("Hush", {}, {Object{{"type", "SetActiveMapEvent"}, {"_target", "../Sound"}}}),
            Node("Splash", {},
                 {Object{{"type", "SetActiveMapEvent"},
                         {"_target", "../Sound"},
                         {"_active", true},
                         {"_delay", 0.05f}}}),
            NearSound("splash")});
  spray = With(With(spray, "rotation", Triple({-90, 0, 0})), "layer", kTriggerLayer);
  for (const Vector3& place : TakeOpenGround()) Add(Node("Pool", place, {basin}, {surface, spray}));
}

void Life::AddSkittles(const Model& model, std::string_view sound, Color dust) {
  const Json mesh = Mesh("skittle", model);
  // Two groups, each at two opposite places with three skittles, make twelve.
  for (int group = 0; group < 2; ++group) {
    for (const Vector3& place : TakeOpenGround()) {
      for (const Vector3& offset : {Vector3(0, 0, 0.8f), {-0.7f, 0, -0.4f}, {0.8f, 0, -0.5f}})
        Add(Skittle(place + offset, mesh, sound, dust));
    }
  }
}

// Wraps the part in a node with the block's place and yaw, so the part is given in the block's own
// coordinates and turns with it. A name that no block has adds nothing.
void Life::AddToBlocks(std::string_view block, const Json& part) {
  for (const auto& [prop, spot, area] : _layout.blocks) {
    if (prop->name == block)
      Add(With(Node("Block", spot.position, {}, {part}), "rotation", Triple({0, spot.yaw, 0})));
  }
}

void Life::AddRotors(std::string_view block, Vector3 hub, const Model& model) {
  AddToBlocks(block,
              Node("Rotor", hub,
                   {Mesh("rotor", model), Object{{"type", "TurnHelices"}, {"_zRotation", 28}}}));
}

void Life::AddFlock(Color color) {
  // The birds are 27 to 38 m from the node's origin, so turning the node about y carries them
  // round the centre of the map.
  Model flock;
  for (const Vector3& bird :
       {Vector3(30, 0, 0), {27, 1, -4}, {33, -1, -5}, {-38, 3, 2}, {-35, 2, 6}}) {
    for (const float side : {-1, 1})
      flock.push_back(
          Box(bird + kRight * side * 0.6f, {1.3f, 0.08f, 0.45f}, color).Turn(0, 0, 22 * side));
  }
  Add(Node("Flock", {0, 19, 0},
           {With(Mesh("flock", flock), "castShadows", false),
            Object{{"type", "TurnHelices"}, {"_yRotation", -11}}}));
}

void Life::AddRailway(const Model& train, Color stone) {
  constexpr float kEnd = 240, kHeight = 5, kSpan = 12, kSpeed = 4;
  // The viaduct starts at x = -240 and has 480 / 12 = 40 spans. The train lives for 480 / (5 * 4)
  // = 24 s, and to cover the 480 m in that time takes 20 m/s, five times the value of `speed`.
  const Vector3 start(-kEnd, kHeight, kMapReach + 3.5f);
  const int spans = 2 * kEnd / kSpan;
  // Its piers reach down into the water.
  const Model viaduct{
      Box({0, -0.4f, 0}, {kSpan, 0.8f, 4}, stone).Row(spans, {kSpan, 0, 0}),
      Box({0, -kHeight / 2 - 1.8f, 0}, {1.4f, kHeight + 2.8f, 3}, Darker(stone, 0.2f))
          .Row(spans, {kSpan, 0, 0})};
  const std::string path = PathOf("train");
  // The train is a template of its own, which the railway names by its path. The yaw of 90 turns
  // its z axis east, along the viaduct.
  _output.Add(path, With(Node("Train", {},
                              {With(Mesh("train_mesh", train), "castShadows", false),
                               Object{{"type", "TrainMove"},
                                      {"self", "."},
                                      {"speed", kSpeed},
                                      {"maxLifeTime", 2 * kEnd / (5 * kSpeed)}},
                               With(With(Near("train"), "loop", true), "maxDistance", 120)}),
                         "rotation", Triple({0, 90, 0})));
  Add(Node("Railway", start,
           {With(Mesh("viaduct", viaduct), "castShadows", false),
            Object{{"type", "TrainSwarpAnimation"}, {"Train", path}, {"durationTime", 35}}}));
}

void Life::AddSounds(std::string_view loop, std::initializer_list<std::string_view> calls) {
  Array clips;
  for (const std::string_view call : calls) clips.push_back(Clip(call));
  Add(Node(
      "Sounds", {},
      {With(With(Source(), "clip", Clip(loop)), "loop", true), Object{{"type", "PlaySoundOnStart"}},
       Object{{"type", "RandomAudioPlayer"},
              {"_audioClips", clips},
              {"_audioSource1", "One"},
              {"_audioSource2", "Two"}}},
      {Node("One", {}, {Source()}), Node("Two", {}, {Source()})}));
}

void Life::AddEffect(std::string_view name) {
  const std::string path = fmt::format("effects/scenery/{}", name);
  Add(Node("Effect", {}, {Object{{"type", "EffectPlace"}, {"_effect", path}}}));
}

Json Life::Finish() {
  // The water takes in what has been mirrored so far, so Mirror and MirrorMoving must be called
  // before this.
  if (_theme.water) Add(WaterSurface());
  if (!_still.empty()) Add(Node("Still", {}, {Object{{"type", "StaticBatch"}}}, _still));
  const std::string path = PathOf("life");
  _output.Add(path, Node("Things", {}, {}, _things));
  return With(Node("Life", {}), "tag", path);
}

}  // namespace ContentGenerator
