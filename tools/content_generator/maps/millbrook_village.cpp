/*
 * Adds the flags on the barns and the gardens with their breakable fences. AddFlags() hangs one
 * pole with its waving flag on the barn blocks. AddGardens() builds a single fence node and places
 * turned copies of it around each piece of open ground it takes from the Life. A fence breaks
 * through events wired by node name, so names and targets must stay in step.
 */
#include "content_generator/maps/life.h"
#include "content_generator/maps/millbrook.h"
#include "engine/fields/mapping.h"

namespace ContentGenerator {
namespace {

using Array = Json::Array;
using Object = Json::Object;

constexpr Color kRail = Rgb(0x6E4E36), kPale = Rgb(0xEDE6D4);

// It flies along +z, from its pole at the origin.
Model Flag(int key, int keys) {
  constexpr int kStrips = 5;
  constexpr float kStrip = 0.62f, kHeight = 1.7f;
  Model flag;
  Vector3 from(0);
  for (int strip = 0; strip < kStrips; ++strip) {
    // A wave runs from the pole to the free end, each strip 0.2 of a turn behind the last, and its
    // swing grows from 8 to 36 degrees. For key 0, strip 1 has a phase of -72 degrees and a yaw of
    // about -14.
    const float phase = 2 * kPi * (static_cast<float>(key) / keys - 0.2f * strip);
    const float yaw = (8 + 7 * strip) * std::sin(phase);
    const Vector3 along = Euler({3.f * strip, yaw, 0}) * Vector3(0, 0, kStrip);
    for (const float half : {-0.25f, 0.25f}) {
      // Slightly longer than its step, so that no gaps open at the bends.
      flag.push_back(Box(from + along / 2.f + kUp * half * kHeight,
                         {0.06f, kHeight / 2, kStrip * 1.06f},
                         half > 0 ? Rgb(0xF6F0DE) : Rgb(0xB8402F))
                         .Turn(3.f * strip, yaw, 0));
    }
    from += along;
  }
  return flag;
}

Model Fence() {
  return {Box({0, 0.65f, 0}, {3, 0.14f, 0.1f}, kRail).Row(2, {0, 0.4f, 0}),
          Box({-1.35f, 0.6f, 0.08f}, {0.2f, 1.2f, 0.08f}, kPale).Row(7, {0.45f, 0, 0})};
}

Model BrokenFence() {
  Model broken;
  for (int pale = 0; pale < 7; ++pale) {
    // A fixed scatter of 0, 4, 8, 1, 5, 9, 2 elevenths, the same on each run. Pale 2 gets 8/11: z
    // = 0.76 and a turn of 102 degrees.
    const float chance = static_cast<float>(pale * 37 % 11) / 11;
    broken.push_back(Box({-1.4f + 0.45f * pale, 0.05f, 1.6f * chance - 0.4f}, {0.2f, 0.06f, 0.9f},
                         Darker(kPale, 0.1f))
                         .Turn(0, 140 * chance, 0));
  }
  return broken;
}

// It stands until a tank drives into it.
Json BreakableFence(const Life& life) {
  const auto showing = [](std::string_view target) {
    return Object{{"type", "SetActiveMapEvent"}, {"_target", target}, {"_active", true}};
  };
  Json splinters =
      Burst(kPale, 0.2f, 26, 0, Object{{"kind", "Box"}, {"size", Triple({2.8f, 0.8f, 0.3f})}});
  splinters = With(With(splinters, "startSpeed", Range(2, 7)), "stretch", 0.07f);
  // The trigger names its child nodes as events. Pales, sound and splinters sit outside
  // "Standing", because that node destroys itself and would take them with it.
  const Json node =
      Node("Fence", {},
           {Trigger({3, 2, 0.6f}),
            Object{{"type", "MapEventTrigger"},
                   {"_once", true},
                   {"_events", Array{"Splinters", "Broken", "Crack", "Standing"}}}},
           {Node("Standing", {},
                 {life.Unshaded("fence_whole", Fence()), Object{{"type", "DestroySelfMapEvent"}}}),
            Node("Broken", {}, {showing("Pales")},
                 {With(Node("Pales", {}, {life.Unshaded("fence_broken", BrokenFence())}), "active",
                       false)}),
            Node("Crack", {}, {showing("Sound")}, {NearSound("crack")}),
            With(Node("Splinters", {0, 0.6f, 0},
                      {splinters, Object{{"type", "ParticleMapEvent"}, {"_particle", "."}}}),
                 "rotation", Triple({-90, 0, 0}))});
  return With(node, "layer", kTriggerLayer);
}

}  // namespace

void AddFlags(Life& life) {
  const Json pole = life.Unshaded("pole", {Post({0, 2, 0}, 0.14f, 4, kRail).Sides(6)});
  const Json flag = Node("Flag", {0, 3, 0.05f}, life.Swaying("flag", Flag, 7));
  // A barn's ridge is at 5 + 3.78 = 8.78, so the pole's foot sits in the ridge cap.
  life.AddToBlocks("barn", Node("Pole", {0, 8.8f, 5}, {pole}, {flag}));
}

void AddGardens(Life& life) {
  const Json fence = BreakableFence(life);
  const Json cabbages = life.Unshaded(
      "cabbages",
      {Ball({-2, 0.15f, 1}, {0.6f, 0.5f, 0.6f}, Rgb(0x8FBF5A)).Sides(6).Row(5, {1, 0, 0}),
       Ball({-2, 0.15f, 2.1f}, {0.6f, 0.5f, 0.6f}, Rgb(0x7A9E4C)).Sides(6).Row(5, {1, 0, 0})});
  for (const Vector3& garden : life.TakeOpenGround()) {
    // Local +z points away from the map's middle, so the front fences face it in both halves.
    const float turn = garden.z > 0 ? 0 : 180;
    const auto place = [&](float x, float z) {
      return garden + Euler({0, turn, 0}) * Vector3(x, 0, z);
    };
    // Two fences form the front, 0.04 apart, and one closes each side; the back stays open.
    for (const float side : {-1.f, 1.f}) {
      life.Add(At(fence, place(1.52f * side, 0), turn));
      life.Add(At(fence, place(3.1f * side, 1.6f), turn + 90));
    }
    life.AddStill(At(Node("Cabbages", {}, {cabbages}), garden, turn));
  }
}

}  // namespace ContentGenerator
