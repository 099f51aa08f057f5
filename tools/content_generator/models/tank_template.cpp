/*
 * Builds two JSON templates for one tank from the parts it is given: the garage's, which draws,
 * views and highlights it, and the battle's, which adds physics, sound and effects. Both come from
 * the same tree code; InBattle drops the components that the garage does without. Components find
 * objects by their path in the tree, such as "Turret/Muzzle", so the names given to nodes must
 * agree with the paths in the literals and in the effects. Drawn hands meshes to the output and
 * notes the path of each object that wears paint. Make reads that list only after the tree stands.
 */
#include "content_generator/models/tank_template.h"

namespace ContentGenerator {
namespace {

using Array = Json::Array;
using Object = Json::Object;

// What is the same for all tanks.
constexpr std::string_view kCustoms = R"({"type": "TankVisualCustoms",
  "_bodyRenderMesh": "Chassis/Hull", "_effectlightRecovery": "Effects",
  "_leftTrailPoint": "LeftTrail", "_rightTrailPoint": "RightTrail",
  "_clanFlagPoint": "Turret/ClanFlag", "_clanDecoratePoint": "Turret/ClanDecoration",
  "_baseMaterials": ["effects/materials/paint", "effects/materials/tread", "effects/materials/paint"],
  "_outlineSettings": {"_enemyColor": "#FF3B24", "_friendlyColor": "#33B4FF"},
  "_xRaySettings": {}, "_xUIShaderSettings": {}, "_cloakSettings": {},
  "_patterns": [
    {"_patternDataId": "35fae08e-c6bd-55a2-ab22-ec6eada5b4b5", "_modifiers": {"_tiling": [0.3, 0.3]}},
    {"_patternDataId": "049deaf5-c9e2-511c-b398-835dd1295bf5", "_modifiers": {"_tiling": [0.3, 0.3]}},
    {"_patternDataId": "a76e2218-c7bc-5aac-9657-7d70d78b691b", "_modifiers": {"_tiling": [0.3, 0.3]}},
    {"_patternDataId": "1c623fe6-132d-5827-9ac7-aaae5a64a58b", "_modifiers": {"_tiling": [0.4, 0.4]}},
    {"_patternDataId": "f04a9157-f544-5294-960e-f89c22cc892c", "_modifiers": {"_tiling": [0.35, 0.35],
      "_effectType": 1, "_emissionB": "#241400"}},
    {"_patternDataId": "68021369-a3cd-5fda-9443-96c66a5daa78", "_modifiers": {"_tiling": [0.4, 0.4],
      "_effectType": 1, "_emissionA": "#301000", "_emissionB": "#A04810", "_particleColor": "#FF9A3C"},
     "_effectLight": "effects/tank/pattern_light"},
    {"_patternDataId": "51a66cb4-766b-5a2c-b852-96f5545fcae3", "_modifiers": {"_tiling": [0.35, 0.35]}},
    {"_patternDataId": "eb39b681-8f33-5bda-a92b-8838b7a511d3", "_modifiers": {"_tiling": [0.35, 0.35]}},
    {"_patternDataId": "1c39c591-6783-5d15-9579-054b79c65219", "_modifiers": {"_tiling": [0.35, 0.35],
      "_effectType": 1, "_emissionB": "#241400"}},
    {"_patternDataId": "d884c593-ca47-57ec-b049-9134bf94872f", "_modifiers": {"_tiling": [0.4, 0.4]}},
    {"_patternDataId": "770e4ac4-e0e0-5d3e-8fe5-ed125e206faa", "_modifiers": {"_tiling": [0.35, 0.35],
      "_effectType": 1, "_emissionB": "#201040"}},
    {"_patternDataId": "ac8f999d-fccd-5979-9a1f-b07a6bb1ff7c", "_modifiers": {"_tiling": [0.35, 0.35],
      "_effectType": 1, "_emissionB": "#2C1E04"}},
    {"_patternDataId": "9611f91d-9e05-51ff-8233-027e69bff81f", "_modifiers": {"_tiling": [0.35, 0.35]}},
    {"_patternDataId": "ca58b36c-d87e-53fa-b1f0-44d9694cc694", "_modifiers": {"_tiling": [0.4, 0.4]}},
    {"_patternDataId": "3daa3082-38cd-5652-b914-017ff146e838", "_modifiers": {"_tiling": [0.35, 0.35]}},
    {"_patternDataId": "94874daf-b126-5e33-877b-71c961bf96df", "_modifiers": {"_tiling": [0.35, 0.35],
      "_effectType": 1, "_emissionB": "#301804"}}]})";

// The paths start at the root of the template and repeat names given in Chassis, Turret, Shadow,
// AddTrackEnds and AddBattle; rename a node there and it must change here too. AddBattle adds what
// depends on the tank: the renderers, the skid width and the second weapon. The last key of
// _shotCurve stands at 0.6, the same as _shotTime.
constexpr std::string_view kBody = R"({"type": "TankBody",
  "_turret": "Turret", "_flagPosition": "Turret/Flag", "_body": "Chassis/Hull", "_tank": "Chassis",
  "_firePivot": "Turret/Muzzle", "_explodedVisual": "Exploded", "_shadowBlobs": ["Shadow"], "_smokes": ["Chassis/Exhaust"],
  "_visualCustoms": ".", "_maxAngle": 1.4,
  "_shotTime": 0.6, "_shotCurve": [[0, 0], [0.08, -1.8], [0.3, 0.6], [0.6, 0]],
  "_skidmarksTemplate": "effects/tank/skidmarks", "_leftSkidMark": "LeftSkid", "_rightSkidMark": "RightSkid"})";

// Audio adds the two pitch curves, as they depend on the width of the hull.
constexpr std::string_view kAudio = R"({"type": "TankAudio",
  "_movingClip": {"_clip": "audio/battle/engine", "_volume": 0.4, "_outputAudioMixerGroup": "audio/battle/mixer:Engines"},
  "_tracksClip": {"_clip": "audio/battle/tracks", "_outputAudioMixerGroup": "audio/battle/mixer:Engines"},
  "_turretClip": {"_clip": "audio/battle/turret", "_volume": 0.5, "_outputAudioMixerGroup": "audio/battle/mixer:Engines"},
  "_fireClip": {"_clip": "audio/battle/shot", "_outputAudioMixerGroup": "audio/battle/mixer:Guns"},
  "_hitClip": {"_clip": "audio/battle/clang", "_volume": 0.7, "_outputAudioMixerGroup": "audio/battle/mixer:Effects"},
  "_explodeClip": {"_clip": "audio/battle/explosion", "_outputAudioMixerGroup": "audio/battle/mixer:Effects"},
  "_accelerationVolumeCurve": [[0, 0], [3, 0.45], [12, 0.7]],
  "_desacelerationVolumeCurve": [[0, 0], [3, 0.35], [12, 0.65]]})";

// The "." stands for the object that carries this component, so kRicochet has to be put on the
// same object, as AddBattle does.
constexpr std::string_view kArmor = R"({"type": "TankArmorEffect",
  "_ricochetEffect": "effects/tank/ricochet", "_ricochetSound": "."})";

constexpr std::string_view kRicochet = R"({"type": "AudioSource", "clip": "audio/battle/ricochet",
  "spatialBlend": 1, "minDistance": 18, "mixerGroup": "audio/battle/mixer:Effects"})";

// With rateOverTime at 0, the particles come from the burst of 12 alone. Each grows from 0.5 to
// 1.6 of its size while the last two digits of its colour, the opacity, fall from 30 to 00.
constexpr std::string_view kExhaust =
    R"({"type": "ParticleSystem", "duration": 0.33, "rateOverTime": 0,
  "bursts": [{"minCount": 12, "maxCount": 12}], "startLifetime": {"min": 0.25, "max": 0.6},
  "startSpeed": {"min": 0.5, "max": 2.5}, "startSize": {"min": 0.25, "max": 0.5},
  "sizeOverLifetime": [[0, 0.5], [1, 1.6]], "colorOverLifetime": [[0, "#50525830"], [1, "#90929800"]],
  "acceleration": [0, 3, 0], "drag": 2})";

// The barrel is furthest back, 0.55, at 0.05 and home again at 0.6, the moment at which kBody's
// _shotCurve ends.
constexpr std::string_view kBarrel = R"({"type": "TankVisualBarrel",
  "_slide": [[0, 0, 16, 16], [0.05, 0.55, 0, 0], [0.6, 0]]})";

// Used for the literals above. The result is unwrapped with no handling of a failed parse, so a
// slip in their syntax shows when the generator runs, not when it compiles.
Json Parsed(std::string_view text) { return Json::Parse(text).value(); }

// It takes the value by copy and returns the changed copy, so calls can be nested within one
// expression and the caller's own object stays as it was.
Json With(Json json, std::string key, Json value) {
  json.Set(std::move(key), std::move(value));
  return json;
}

Json Collider(Vector3 center, Vector3 size) {
  return Object{{"type", "BoxCollider"},
                {"enabled", false},
                {"center", Triple(center)},
                {"size", Triple(size)}};
}

// The tree is the same for both uses; the garage's has only what draws.
class TankTemplate {
 public:
  enum class Use { Garage, Battle };

  // The arguments are kept as references and must outlive the object.
  TankTemplate(Output& output, const TankDesign& design, const TankParts& parts, Use use)
      : _output(output), _design(design), _parts(parts), _battle(use == Use::Battle) {}

  // To be called once per object: a second call would append the same paths to _renderers again.
  Json Make() {
    // The children come first because building them fills _renderers, which is copied into the
    // components below. A part drawn after that copy would be missing from the list.
    Array children{Chassis(), Turret(), Shadow(), Node("Effects", {})};
    AddSprockets(children);
    AddTrackEnds(children);
    // With a hull 1.2 high and a turret of 0.8, the box is 2 high with its centre at 1, so it
    // stands on the ground. Its width and length are the hull's; a gun that sticks out is not
    // counted.
    const float height = _parts.hullSize.y + _parts.turretSize.y;
    // This collider is switched off. It only tells how large the tank is.
    Array components{Collider(kUp * height / 2.f, {_parts.hullSize.x, height, _parts.hullSize.z}),
                     With(Parsed(kCustoms), "_renderers", _renderers)};
    // The customs must still be the last component here, as AddBattle changes components.back().
    _battle ? AddBattle(components, children) : AddGarage(children);
    return Node(_design.name, {}, components, children);
  }

 private:
  // `path` is that of the object which is to carry it.
  Array Drawn(std::string path, std::string_view mesh, const Model& model, Array inBattle = {}) {
    // The mesh is named after the design and not after the use, so both templates and the veils in
    // Highlights refer to the same names.
    Json renderer = AddMesh(_output, fmt::format("tanks/{}/{}", _design.Key(), mesh), model);
    renderer.Set("_material", "effects/materials/paint");
    if (mesh == "axle" || mesh == "sprocket" || mesh == "treads")
      renderer.Set("castShadows", false);
    // Nothing checks this path against the tree: the caller has to put the result on a node of
    // just that name and parent.
    _renderers.push_back(std::move(path));
    Array components = InBattle(std::move(inBattle));
    // The renderer goes in front, so that it comes first in both uses and is the only component in
    // the garage.
    components.insert(components.begin(), renderer);
    return components;
  }

  // The argument is built in either case and only then dropped, so side effects in it happen for
  // the garage as well. AddSprockets relies on this.
  Array InBattle(Array components) const { return _battle ? components : Array(); }

  // The lighter it is, the further it flies.
  static Json Debris(float mass) {
    // Kinematic bodies are not moved by forces or gravity, so the part stays in its place until
    // that is switched off.
    return Object{
        {"type", "Rigidbody"}, {"isKinematic", true}, {"useGravity", true}, {"mass", mass}};
  }
  static Json Turning(float radius) {
    return Object{{"type", "TankVisualWheel"}, {"_wheelRadius", radius}};
  }

  // Where the garage's camera stands to show each part.
  Json ViewPositions() const {
    const Vector3 hull = _parts.hullSize, turret = _parts.turretPivot + kUp * 0.4f;
    const auto view = [](std::string part, Vector3 target, float pitch, float yaw, float distance) {
      // The camera steps back from the target against its own line of sight, so with the same
      // angles as its rotation it looks straight at it. With pitch 0, yaw 180 and distance 8, it
      // stands 8 in front of the target and looks back.
      return With(Node(std::move(part), target - Euler({pitch, yaw, 0}) * kForward * distance),
                  "rotation", Array{pitch, yaw, 0});
    };
    return Node("ViewPositions", {}, {},
                {view("Turret", turret, 20, 235, 7.5f),
                 view("Muzzle", turret + kForward * hull.z / 3.f, 8, 210, 8),
                 view("Chassis", kUp * hull.y / 2.f, 14, 250, 13),
                 view("Engine", {0, hull.y, -hull.z / 3}, 30, 325, 7.5f),
                 view("Track", {hull.x / 2, 0.6f, 0}, 4, 245, 7.5f),
                 view("AccessoryWeapon", turret, 32, 150, 7)});
  }

  // A veil of light for each part, which the garage lets blink.
  Json Highlights() const {
    // The veils hang below the root and not below the turret, so what is measured from the turret
    // needs turretPivot added.
    const Vector3 hull = _parts.hullSize, turret = _parts.turretPivot;
    // These renderers are made without Drawn, which keeps them out of _renderers and so out of the
    // customs. They start switched off.
    const auto renderer = [](std::string mesh, const char* material = "highlight") -> Json {
      return Object{{"type", "MeshRenderer"},
                    {"_mesh", std::move(mesh)},
                    {"_material", fmt::format("effects/materials/{}", material)},
                    {"castShadows", false},
                    {"enabled", false}};
    };
    // The mesh names must be those passed to Drawn, and `at` must be the pivot of the drawn part,
    // or the veil will not cover it.
    const auto veil = [&](std::string part, Vector3 at, std::vector<std::string> meshes) {
      Array components{Object{{"type", "TankPartHighlight"}}};
      for (const std::string& mesh : meshes)
        components.push_back(renderer(fmt::format("tanks/{}/{}", _design.Key(), mesh)));
      return Node(std::move(part), at, components);
    };
    const auto box = [&](std::string part, Vector3 at, Vector3 size) {
      return With(Node(std::move(part), at,
                       Array{Object{{"type", "TankPartHighlight"}},
                             renderer("effects/meshes/veil", "highlight_box")}),
                  "scale", Triple(size));
    };
    // The engine has no mesh of its own, so a flat box on the rear deck marks it. For a hull of 3
    // by 1 by 5 it measures 1.86 by 0.1 by 1.2 and lies at z = -1.7.
    Array parts{veil("Turret", turret, {"turret"}),
                veil("Muzzle", turret + _parts.gunPivot, {"gun"}), veil("Chassis", {}, {"hull"}),
                veil("Track", {}, {"belts", "treads"}),
                box("Engine", {0, hull.y, -0.34f * hull.z}, hull * Vector3(0.62f, 0.1f, 0.24f))};
    // Without second muzzles there is no such part to highlight, though ViewPositions lists a view
    // for it on every tank.
    if (!_parts.secondMuzzles.empty()) {
      Array pods;
      for (const Vector3& muzzle : _parts.secondMuzzles) {
        pods.push_back(With(Node("Pod", turret + muzzle - kForward * 0.5f,
                                 Array{renderer("effects/meshes/veil", "highlight_box")}),
                            "scale", Triple({0.5f, 0.5f, 1.3f})));
      }
      parts.push_back(
          Node("AccessoryWeapon", {}, Array{Object{{"type", "TankPartHighlight"}}}, pods));
    }
    return Node("Highlights", {}, Array{Object{{"type", "PartHightlightController"}}}, parts);
  }

  Json Chassis() {
    // The tracks scroll more slowly than the ground passes. At the same speed, the picture would
    // seem to stand still.
    const Json scroll = Object{
        {"type", "TankVisualTrack"}, {"_mainTexPropertyName", "_MainTex"}, {"_trackUVRatio", 0.9}};
    Array children{
        Node("Hull", {}, Drawn("Chassis/Hull", "hull", _parts.hull)),
        With(Node("Belts", {}, Drawn("Chassis/Belts", "belts", _parts.belts)), "tag",
             "IgnorePattern"),
        Node("Tracks", {}, Drawn("Chassis/Tracks", "treads", _parts.treads, Array{scroll}))};
    // The name serves both as the node's and as the end of its path, and the axles share one
    // model. The height of the pivot above y = 0 is passed on as the distance to the ground.
    for (int number = 1; const Vector3& at : _parts.axles) {
      const std::string name = fmt::format("Axle{}", number++);
      const Json spring = Object{{"type", "TankVisualSuspension"}, {"_groundDistance", at.y}};
      children.push_back(Node(name, at,
                              Drawn("Chassis/" + name, "axle", _parts.axle,
                                    Array{spring, Turning(_parts.wheelRadius)})));
    }
    const Vector3 size = _parts.hullSize;
    // For a hull of 3 by 1 by 5 the exhaust sits at (0.75, 0.9, -2.5), at the very rear, and is
    // turned to face backwards. Both kBody and the cloak list name it, and these are used in
    // battle only.
    if (_battle) {
      children.push_back(
          With(Node("Exhaust", size * Vector3(0.25f, 0.9f, -0.5f), Array{Parsed(kExhaust)}),
               "rotation", Triple({-20, 180, 0})));
    }
    return Node("Chassis", {}, InBattle({Debris(3), Collider(kUp * size.y / 2.f, size)}), children);
  }

  Json Turret() {
    const Vector3 size = _parts.turretSize;
    // Positions here are relative to the turret, as the nodes are its children and turn with it.
    Array children{Node("Gun", _parts.gunPivot,
                        Drawn("Turret/Gun", "gun", _parts.gun, Array{Parsed(kBarrel)})),
                   Node("Muzzle", _parts.muzzle), Node("Flag", size * Vector3(0, 1, -0.3f)),
                   Node("ClanFlag", size * Vector3(0.24f, 0.8f, -0.32f)),
                   Node("ClanDecoration", size * Vector3(0, 1, 0.16f))};
    // The numbers start at 1 and must agree with the paths that SecondWeaponEffect writes.
    for (int number = 1; const Vector3& at : _parts.secondMuzzles)
      children.push_back(Node(fmt::format("SecondMuzzle{}", number++), at));
    // SecondWeaponEffect makes the same test before it refers to "Turret/Barrels"; the two must
    // stay alike, or it would name a node that does not exist.
    if (!_parts.barrels.empty()) {
      children.push_back(Node("Barrels", _parts.barrelsPivot,
                              Drawn("Turret/Barrels", "barrels", _parts.barrels, {Spin()})));
    }
    // The box includes a part of the gun, which makes the turret somersault when it is blown off.
    const Json box = Collider({0, size.y / 2, 1.3f}, size + 2.6f * kForward);
    // For a turret 2 long the box is 4.6 long with its centre at 1.3, so it reaches from -1 to
    // 3.6: the back stays flush and only the front grows.
    return Node("Turret", _parts.turretPivot,
                Drawn("Turret", "turret", _parts.turret, {Debris(1.25f), box}), children);
  }

  // It goes on from one bullet of a burst to the next.
  static Json Spin() {
    // The turn of 700 degrees is 20 short of two full rounds.
    const Json turn = Object{{"go", "."}, {"rotate", Triple({0, 0, 700})}, {"time", 0.3f}};
    return Object{{"type", "TankRotateEffect"}, {"rotateGos", Array{turn}}};
  }

  // The lowest quality draws no shadows, so that a tank would seem to float.
  Json Shadow() const {
    constexpr float kRim = 1.6f;  // The picture fades towards its edges.
    const Json renderer = Object{{"type", "MeshRenderer"},
                                 {"_mesh", "effects/meshes/disc"},
                                 {"_material", "effects/materials/shadow"},
                                 {"castShadows", false}};
    const Json quality = Object{{"type", "ActivateByQuality"}, {"_levelsToActivate", Array{0}}};
    Array components{renderer, quality};
    if (_battle) components.push_back(Object{{"type", "TankFakeShadow"}});
    const Vector3 half = _parts.hullSize / 2.f;
    // For a hull 3 wide and 5 long the scale is 2.4 by 4. The blob lies 0.05 above the ground, so
    // that the two surfaces do not coincide.
    return Node("Shadow", {}, {},
                {With(Node("Blob", kUp * 0.05f, components), "scale",
                      Triple({kRim * half.x, 1, kRim * half.z}))});
  }

  // Sprockets are children of the root and not of the chassis, so their path is the bare name.
  void AddSprockets(Array& children) {
    const float across = 2 * _parts.sprocketRadius;
    for (int number = 1; const Vector3& at : _parts.sprockets) {
      const std::string name = fmt::format("Sprocket{}", number);
      // The number goes up inside the call to Debris, after the name has used it: Sprocket1 weighs
      // 0.95, Sprocket2 1.05. It must go up exactly once per round, or names would repeat or skip.
      children.push_back(
          Node(name, at,
               Drawn(name, "sprocket", _parts.sprocket,
                     {Turning(_parts.sprocketRadius), Debris(0.85f + 0.1f * number++),
                      Collider(Vector3(0), {0.2f, across, across})})));
    }
  }

  void AddTrackEnds(Array& children) const {
    const Json dust = Object{{"type", "EffectPlace"}, {"_effect", "effects/tank/dust"}};
    for (const auto& [side, sign] : {std::pair("Left", -1.f), std::pair("Right", 1.f)}) {
      // This is the middle of the track: with a hull 3 wide and tracks of 0.5, x is 1.25 on the
      // right and -1.25 on the left.
      const Vector3 at(sign * (_parts.hullSize.x - _parts.trackWidth) / 2, 0,
                       -0.35f * _parts.hullSize.z);
      // The node exists in both templates, the dust in battle only. The trail points carry
      // nothing, but kCustoms names them in both uses.
      children.push_back(Node(fmt::format("{}Skid", side), at, InBattle(Array{dust})));
      children.push_back(Node(fmt::format("{}Trail", side), at - kForward));
    }
  }

  void AddGarage(Array& children) const {
    children.push_back(ViewPositions());
    children.push_back(Highlights());
  }

  void AddBattle(Array& components, Array& children) const {
    // This has to come before anything is added to the components, while the customs are still the
    // last of them.
    components.back().Set("_objectsToDisableWhenCloaked",
                          Array{"Chassis/Exhaust", "LeftSkid", "RightSkid", "Shadow"});
    Json body =
        With(With(Parsed(kBody), "_renderers", _renderers), "_skidWidth", _parts.trackWidth);
    // The "." leads to the effect added in the next step, which therefore has to be on the root as
    // well.
    if (_design.weapon != SecondWeapon::Null) {
      body.Set("_subWeaponShootEffect", ".");
      components.push_back(SecondWeaponEffect());
    }
    components.insert(components.end(), {body, Audio(), Parsed(kArmor), Parsed(kRicochet)});
    const Json wreck =
        Object{{"type", "EffectPlace"}, {"_effect", "effects/tank/wreck"}, {"_leftBehind", true}};
    // It starts inactive; kBody names it as _explodedVisual.
    children.push_back(With(Node("Exploded", {}, Array{wreck}), "active", false));
  }

  // The larger the hull, the deeper the engine.
  Json Audio() const {
    // A hull 3.2 wide gives a pitch of 1, one 4 wide gives 0.8. The size must be set by now, since
    // its default of 0 would make this infinite.
    const float idle = 3.2f / _parts.hullSize.x;
    // With idle at 0.8, the pitch when accelerating is 1.2 at 4 and 1.68 at 14; when slowing down
    // it is 1.08 at 4 and the same at both ends.
    const auto pitches = [&](float atFour) -> Json {
      return Array{Array{0, idle}, Array{4, idle * atFour}, Array{14, idle * 2.1f}};
    };
    return With(With(Parsed(kAudio), "_accelerationPitchCurve", pitches(1.5f)),
                "_desacelerationPitchCurve", pitches(1.35f));
  }

  Json SecondWeaponEffect() const {
    // Whatever is not a rocket launcher gets the belt's effects, so a new kind of second weapon
    // would get them too until it is told apart here. AddBattle keeps Null away.
    const bool rockets = _design.weapon == SecondWeapon::RocketLauncher;
    Array muzzles;
    for (size_t number = 1; number <= _parts.secondMuzzles.size(); ++number)
      muzzles.push_back(fmt::format("Turret/SecondMuzzle{}", number));
    Json effect =
        Object{{"type", "TankSubWeaponShootEffect"},
               {"_turret", "Turret"},
               {"_firePivots", muzzles},
               {"_shootEffectId", rockets ? "effects/shots/rocket" : "effects/shots/belt"},
               {"_bulletId", rockets ? "effects/shots/missile" : "effects/shots/bullet"},
               {"_hitEffectId", rockets ? "effects/hits/rocket" : "effects/hits/belt"}};
    if (!_parts.barrels.empty()) effect.Set("_tankRotateEffect", "Turret/Barrels");
    return effect;
  }

  Output& _output;
  const TankDesign& _design;
  const TankParts& _parts;
  const bool _battle;
  // Paths from the root in the order of the Drawn calls, the chassis before the turret and the
  // sprockets last.
  Array _renderers;
};

}  // namespace

// Each use gets an object of its own, so each list of renderers starts empty. The two paths have
// to differ, because Output::Add replaces what was stored under the same one.
void AddTankTemplates(Output& output, const TankDesign& design, const TankParts& parts) {
  output.Add(design.GaragePath(),
             TankTemplate(output, design, parts, TankTemplate::Use::Garage).Make());
  output.Add(design.VisualPath(),
             TankTemplate(output, design, parts, TankTemplate::Use::Battle).Make());
}

}  // namespace ContentGenerator
