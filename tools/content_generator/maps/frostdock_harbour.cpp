/*
 * Builds the water side of the dock: Fjord() returns the water with its fence, and AddHarbour()
 * hands a Life the ship, the crane and the surf. Shapes are built as Models, turned into meshes by
 * the Life, and hung on Json nodes whose components carry the behaviour. The moving load has no
 * code that runs here: CraneLoad() writes mesh frames and timed cues that have to agree with each
 * other. Ship, gantry and load share the constants below, so that they meet at the same places.
 */
#include "content_generator/maps/frostdock.h"
#include "content_generator/maps/life.h"
#include "engine/fields/mapping.h"

namespace ContentGenerator {
namespace {

using Array = Json::Array;
using Object = Json::Object;

constexpr Color kHull = Rgb(0x2C3F58), kKeel = Rgb(0xA63E2C), kBridge = Rgb(0xEDF0F2),
                kPort = Rgb(0x2B3440), kGantry = Rgb(0xE8B22E), kBoom = Rgb(0xB8452F),
                kSteel = Rgb(0x414953), kSpray = Rgb(0xF4F9FC);

// kQuayEdge is a distance, while kOnQuay and kOnDeck are x coordinates on the negative side, where
// the quay ends at x = -90. The ship, 12 wide around x = -99, therefore leaves about 3 of open
// water.
constexpr float kQuayEdge = 90, kSeaLevel = -1.2f;
// Where the crane stands, and between which places it carries its load.
constexpr float kCraneZ = 8, kBeamHeight = 19, kOnQuay = -83.5f, kOnDeck = -99, kDeckHeight = 4.9f;

// A container as it is seen from afar.
Model Cargo(Vector3 foot, Color color) {
  return {Box(foot + Vector3(0, 1.3f, 0), {2.5f, 2.6f, 8}, color),
          Box(foot + Vector3(0, 1.3f, -2.4f), {2.6f, 2.3f, 0.8f}, Darker(color, 0.2f))
              .Row(3, {0, 0, 2.4f})};
}

// It floats on y = 0, with its bow towards +z.
Model Hull() {
  // The bow is an upright box, tapered along its height and then laid over by 90 degrees about x.
  // Its height of 12 becomes length, from z = 23, where the hull ends, to 35, and its depth of 6.8
  // becomes the height. Keel and deck bands are a little wider than the hull so that their faces
  // don't coincide.
  return {Box({0, 3, 0}, {12, 6, 46}, kHull), Box({0, 0.5f, 0}, {12.1f, 1, 46.1f}, kKeel),
          Box({0, 3.4f, 29}, {12, 12, 6.8f}, kHull).Turn(90, 0, 0).Taper(0.06f, 1),
          Box({0, 0.5f, 29.1f}, {12.2f, 12.2f, 1}, kKeel).Turn(90, 0, 0).Taper(0.08f, 1),
          Box({0, 6.2f, 0}, {12.3f, 0.4f, 46.2f}, kBridge)};
}

Model OnBoard() {
  Model board{Box({0, 10, -17}, {10.6f, 8, 8}, kBridge),
              Box({0, 8, -17}, {10.7f, 0.9f, 8.1f}, kPort).Row(2, {0, 2.6f, 0}),
              Box({0, 15.2f, -16.4f}, {13, 2.6f, 6}, kBridge),
              Box({0, 15.5f, -16.4f}, {13.1f, 1.1f, 6.1f}, kPort),
              Box({0, 16.7f, -16.4f}, {13.4f, 0.4f, 6.4f}, kKeel),
              Post({0, 15, -21.5f}, 3, 7, kKeel),
              Post({0, 18.4f, -21.5f}, 3.1f, 1, kPort),
              Post({0, 19, -16.4f}, 0.3f, 5, kSteel).Sides(6),
              Post({0, 10, 26}, 0.4f, 8, kGantry).Sides(6)};
  const Color colors[] = {kGantry, Rgb(0x2F6FA8), kBoom, Rgb(0x3E8A6E), Rgb(0xD9782E)};
  // From the bow to the bridge. The gap is for what the crane brings.
  const int heights[3][4] = {{2, 1, 2, 1}, {1, 0, 1, 2}, {3, 2, 3, 2}};
  // Rows lie at z = 17, 8 and -1, which leaves 1 between containers of length 8. The empty stack
  // is in the row at z = 8, the same as kCraneZ, so the two have to move together. `paint` runs on
  // across rows and stacks, so the 20 containers use each of the five colours four times.
  for (int row = 0, paint = 0; row < 3; ++row) {
    for (int stack = 0; stack < 4; ++stack) {
      for (int level = 0; level < heights[row][stack]; ++level) {
        Append(board, Cargo({2.7f * stack - 4, 6.3f + 2.65f * level, 17 - 9.f * row},
                            colors[paint++ % 5]));
      }
    }
  }
  return board;
}

Model Gantry() {
  // The node of the gantry is moved along z alone, so x here is a place in the world. The legs at
  // -79 and -88.5 stand on the quay, and the boom, 38 long around -92.25, reaches to -111.25, past
  // the place where the load is taken up at -99.
  const float middle = (kOnQuay + kOnDeck) / 2;
  return {
      Box({-79, kBeamHeight / 2, -6}, {1, kBeamHeight, 1}, kGantry).Row(2, {0, 0, 12}),
      Box({-88.5f, kBeamHeight / 2, -6}, {1, kBeamHeight, 1}, kGantry).Row(2, {0, 0, 12}),
      Box({-83.7f, 14, -6}, {10, 0.8f, 0.8f}, kGantry).Row(2, {0, 0, 12}),
      Box({-79, 14, 0}, {0.8f, 0.8f, 12}, kGantry).Row(2, {-9.5f, 0, 0}),
      Box({-79, 0.5f, 0}, {1.4f, 1, 14}, kSteel).Row(2, {-9.5f, 0, 0}),
      Box({middle - 1, kBeamHeight + 0.6f, -1.6f}, {38, 1.2f, 0.8f}, kBoom).Row(2, {0, 0, 3.2f}),
      Box({middle - 19, kBeamHeight + 0.6f, 0}, {1, 1.2f, 4}, kBoom).Row(2, {37, 0, 0}),
      Box({-79.5f, kBeamHeight + 2.6f, 0}, {6, 3, 5}, kBridge),
      Box({-79.5f, kBeamHeight + 4.2f, 0}, {6.4f, 0.4f, 5.4f}, kSpray),
      Box({-88.5f, kBeamHeight + 4, 0}, {0.7f, 7, 0.7f}, kGantry),
      // The stays of the boom.
      Box({-97, kBeamHeight + 4, 0}, {18.3f, 0.2f, 0.2f}, kSteel).Turn(0, 0, 21.5f)};
}

// The trolley, its cables, and the container, whose foot is here.
Model Load(float x, float foot) {
  // The cables fill what is left between the hook and the beam: 15.6 with the foot on the quay at
  // 0, and 1.6 at the carrying height of 14. A foot at 15.6 or higher would give a cable of no or
  // negative length.
  const float hook = foot + 3.4f, cable = kBeamHeight - hook;
  Model load = Cargo({x, foot, 0}, Rgb(0x2F9BA8));
  Append(load, {Box({x, foot + 3, 0}, {2.2f, 0.5f, 6}, kGantry),
                Box({x, hook + cable / 2, -1.5f}, {0.12f, cable, 0.12f}, kSteel).Row(2, {0, 0, 3}),
                Box({x, kBeamHeight - 0.2f, 0}, {3, 0.9f, 4.2f}, kSteel)});
  return load;
}

Json Cue(float time, std::string_view operation, std::string_view argument = "") {
  // An empty argument leaves the key out altogether, so a cue without one has just its time and
  // operation.
  Json cue = Object{{"time", time}, {"operation", operation}};
  return argument.empty() ? cue : With(cue, "argument", argument);
}

// An endless round of these cues.
Json Round(float length, Array cues) {
  return Object{
      {"type", "Animator"},
      {"states",
       Array{Object{
           {"name", "Default"}, {"length", length}, {"loop", true}, {"events", std::move(cues)}}}}};
}

// Snow that is blown aside where a container is set down.
Json Gust(std::string name, Vector3 place) {
  const Json gust = Burst(kSpray, 1.4f, 30, 7, Object{{"kind", "Ring"}, {"radius", 2.5f}});
  return Node(std::move(name), place, {Fading(gust)});
}

Json CraneLoad(const Life& life) {
  // It lifts, travels and lowers for as long each.
  constexpr float kLeg = 5, kStart = 3, kRest = 7, kHalf = kStart + 3 * kLeg + kRest;
  // The foot on deck, kDeckHeight + 0.2 = 5.1, is the level of the cargo on board, 6.3 above a sea
  // at -1.2.
  constexpr float kCarryingHeight = 14;
  Array keys;
  // Four frames are the corners of the path: on deck, lifted, above the quay, set down. The place
  // is baked into each mesh, and the node itself stays put. As all come from Load(), they differ
  // in coordinates and not in their parts. The names count from load1, because the size is read
  // before the frame is added.
  for (const auto& [x, foot] : {std::pair(kOnDeck, kDeckHeight + 0.2f),
                                {kOnDeck, kCarryingHeight},
                                {kOnQuay, kCarryingHeight},
                                {kOnQuay, 0.f}}) {
    keys.push_back(life.Mesh(fmt::format("load{}", keys.size() + 1), Load(x, foot))["_mesh"]);
  }
  Array work, travel;
  // Each half lasts 3 + 3 * 5 + 7 = 25 seconds. The first plays the frames from deck to quay: lift
  // at 3, travel at 8, lower at 13, down at 18. The second does the same 25 seconds later with the
  // frames reversed, so the load is back on deck before the round repeats. "0" and "1" are
  // positions in the "Particles" list below, OnQuay and OnDeck.
  for (const float start : {0.f, kHalf}) {
    const float lift = start + kStart, go = lift + kLeg, lower = go + kLeg, down = lower + kLeg;
    const bool toQuay = start == 0;
    for (const Json& cue :
         {Cue(start + 0.5f, "PlayBeep"), Cue(lift - 0.1f, "Stop"),
          Cue(lift, toQuay ? "Play" : "PlayReverse"), Cue(lift, "PlayUpLong"),
          Cue(go, "PlayUpShort"), Cue(lower, "PlayDownLong"), Cue(down, "PlayDownShort"),
          Cue(down - 0.1f, "PlayByID", toQuay ? "0" : "1")})
      work.push_back(cue);
    // The stop comes early by the FadeTime of `LateralSound`, 0.6: in the first half it is called
    // at 12.4, and the sound is gone at 13, when lowering begins.
    for (const Json& cue : {Cue(go, "PlayLateral"), Cue(lower - 0.6f, "Stop")})
      travel.push_back(cue);
  }
  // At 1 / kLeg = 0.2 frames per second, the three steps between four frames take 15 seconds, as
  // long as the three legs in the cues. Both animators get a round of 2 * kHalf = 50, which keeps
  // the trolley's sound in step with the load.
  return Node("Load", {0, 0, kCraneZ},
              {Object{{"type", "MeshRenderer"}, {"castShadows", false}},
               Object{{"type", "MeshAnimation"},
                      {"_framesPerSecond", 1 / kLeg},
                      {"_playOnCreation", false},
                      {"_frames", keys},
                      {"_mode", "Once"}},
               Object{{"type", "MachineUpDownSound"},
                      {"_audioSource", "Motor"},
                      {"DownShort", Clip("crane_clank")},
                      {"DownLong", Clip("crane_down")},
                      {"UpShort", Clip("crane_clank")},
                      {"UpLong", Clip("crane_up")},
                      {"Beep", Clip("crane_beep")}},
               Object{{"type", "ParticlePlayOnAnimation"},
                      {"Particles", Array{"OnQuay", "OnDeck"}},
                      {"AudioSource", "Thud"},
                      {"shouldPlayAudio", true}},
               Round(2 * kHalf, work)},
              {Node("Motor", {kOnQuay, kBeamHeight, 0}, {SourceAt("crane_up", 15, 110)}),
               Node("Thud", {kOnQuay, 0, 0}, {SourceAt("crane_thud", 15, 110)}),
               Node("Trolley", {kOnQuay, kBeamHeight, 0},
                    // The cue "Stop" calls the first component that has such a method. So
                    // `LateralSound` stands before the source, and fades the sound out.
                    {Object{{"type", "LateralSound"}, {"_audioSource", "."}, {"FadeTime", 0.6f}},
                     With(SourceAt("trolley", 15, 110), "loop", true), Round(2 * kHalf, travel)}),
               Gust("OnQuay", {kOnQuay, 0.3f, 0}), Gust("OnDeck", {kOnDeck, kDeckHeight, 0})});
}

// Waves that break at the quay, one place after the other.
Json Surf(float from, float step) {
  Json spray = Burst(kSpray, 1, 130, 0, Object{{"kind", "Cone"}, {"radius", 2.4f}, {"angle", 11}});
  spray.Set("startSpeed", Range(4, 14));
  spray.Set("startSize", Range(0.3f, 0.9f));
  spray.Set("sizeOverLifetime", Array{Array{0, 1}, Array{1, 2.2f}});
  spray.Set("startLifetime", Range(1.2f, 2.1f));
  spray.Set("stretch", 0.07f);
  Array children, sources, splashes;
  // The last place has particles but no source, so `splashes` gets five names and `sources` four.
  // The names have to be those of the child nodes, which is why one string serves for all.
  for (int place = 0; place < 5; ++place) {
    const std::string name = fmt::format("Splash{}", place + 1);
    const Vector3 at(-0.8f - kQuayEdge, kSeaLevel, from + step * static_cast<float>(place));
    const bool isLast = place == 4;
    Array components{Fading(spray)};
    if (!isLast) components.push_back(SourceAt("surf", 12, 70));
    // Particles fly along z, so it is turned to make them rise.
    children.push_back(With(Node(name, at, components), "rotation", Triple({-90, 0, 0})));
    splashes.push_back(name);
    if (!isLast) sources.push_back(name);
  }
  return Node("Surf", {},
              {Object{{"type", "WaveSplashParticle"},
                      {"_secondsToTrigger", 4},
                      {"_waveSplashSounds", Array{Clip("surf"), Clip("splash")}},
                      {"_waveSplashAudioSources", sources},
                      {"_waveSplashParticles", splashes}}},
              children);
}

}  // namespace

Water Fjord() {
  // The counts belong to a side of 152: 20 slabs of 7.6 cover it, and 39 posts 4 apart span it
  // with one at each end. The yellow stripes lie 0.01 above the slabs so that the two sheets don't
  // flicker.
  return {
      .from = kQuayEdge,
      .to = 135,
      .level = kSeaLevel,
      .color = Rgb(0x4F7F9C).WithAlpha(0.7f),
      .fence = {Sheet({3.8f - kMapReach, 0.02f, 7}, 7.6f, 14, Rgb(0x9AA3AD)).Row(20, {7.6f, 0, 0}),
                Sheet({3.8f - kMapReach, 0.03f, 13.6f}, 3.8f, 0.8f, kGantry).Row(20, {7.6f, 0, 0}),
                Post({3.8f - kMapReach, 0.5f, 13}, 0.7f, 1, kSteel).Sides(8).Row(20, {7.6f, 0, 0}),
                Box({0, 0.3f, 0}, {2 * kMapReach, 0.6f, 0.8f}, Rgb(0x8E969F)),
                Box({-kMapReach, 1.6f, 0}, {0.3f, 3.2f, 0.3f}, kSteel).Row(39, {4, 0, 0}),
                Box({0, 1.4f, 0}, {2 * kMapReach, 0.12f, 0.12f}, kSteel).Row(2, {0, 0.8f, 0}),
                Box({0, 3, 0}, {2 * kMapReach, 0.22f, 0.22f}, kGantry)}};
}

void AddHarbour(Life& life) {
  Json ship = Node("Ship", {kOnDeck, kSeaLevel, 0}, {life.Unshaded("ship", Hull())});
  // Called before the children are set, so it is given the hull alone, without smoke, cargo or
  // horn.
  life.Mirror(ship);
  const Json horn = Object{{"type", "BoatSounds"},
                           {"_boatSounds", Array{Clip("horn"), Clip("horn_twice")}},
                           {"_secondsToTriggerMax", 55},
                           {"_secondstoTriggerMin", 30}};
  const Json smoke = Object{{"type", "ParticleSystem"},
                            {"rateOverTime", 2.5f},
                            {"startColor", Rgb(0x8C929A).WithAlpha(0.5f)},
                            {"startLifetime", 7},
                            {"startSpeed", 1.6f},
                            {"startSize", 2},
                            {"sizeOverLifetime", Array{Array{0, 1}, Array{1, 3.5f}}},
                            {"acceleration", Triple({0.25f, 0, -0.35f})}};
  // The smoke starts at 18.5, the top of the funnel in OnBoard(): its centre at 15 plus half its
  // height of 7.
  ship.Set("children", Array{With(Node("Smoke", {0, 18.5f, -21.5f}, {Fading(smoke)}), "rotation",
                                  Triple({-90, 0, 0})),
                             Node("OnBoard", {}, {life.Unshaded("on_board", OnBoard())}),
                             Node("Horn", {0, 18, -16}, {SourceAt("horn", 45, 250), horn})});
  life.Add(ship);
  life.AddStill(Node("Crane", {0, 0, kCraneZ}, {life.Unshaded("gantry", Gantry())}));
  life.Add(CraneLoad(life));
  // Each side runs outwards from the middle, at z = 42, 49.5, 57, 64.5 and 72 or their negatives.
  // That leaves the stretch beside the ship, z -23 to 35, without spray.
  for (const float side : {-1, 1}) life.Add(Surf(side * 42, side * 7.5f));
}

}  // namespace ContentGenerator
