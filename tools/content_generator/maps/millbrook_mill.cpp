/*
 * Builds the stream along the map's western side and what stands in and beside it: mill, wheel,
 * bridge, reeds, trees and washing. Brook() gives the theme the water itself, while AddMill()
 * places the scenery through a Life, and both draw on the same bank and level constants so that
 * they stay aligned. Things that should show in the water are added a second time through the
 * Mirror calls, often as a simpler model. The wheel's hub, the axle beam, the spray and the square
 * of light are all placed by hand around one another, so moving one means checking the rest.
 */
#include "content_generator/maps/life.h"
#include "content_generator/maps/millbrook.h"
#include "engine/fields/mapping.h"

namespace ContentGenerator {
namespace {

using Array = Json::Array;
using Object = Json::Object;

constexpr Color kOakWood = Rgb(0x6E4E36), kWetWood = Rgb(0x4A3A2E), kRubble = Rgb(0x9C9A90),
                kLeaf = Rgb(0x4E8A3C), kReed = Rgb(0x6C8F3E), kFoam = Rgb(0xF2FAFD);

// Banks are distances from the middle, but the stream lies at negative x, so the scenery negates
// them: the water runs from x = -80 to -93, with its surface 0.7 below the ground.
constexpr float kNearBank = 80, kFarBank = 93, kBrookLevel = -0.7f;
constexpr float kMillZ = 6, kWheelRadius = 4.8f;
// The lowest paddle tip is at 3.6 - 4.8 = -1.2, which dips 0.5 into the water. In x the wheel must
// stay between the mill's footing, which ends at -92.8, and the end of the axle beam at -90.4.
constexpr Vector3 kHub(-91.7f, 3.6f, kMillZ);
// A square of light on the water, from its north-west corner. It touches neither bank, and nothing
// that is merged stands in it: all of that would be drawn through the picture, which is dear.
constexpr float kLightSide = 12.8f;
// With these numbers the square covers x from -92.9 to -80.1 and z from 1.1 down to -11.7. It
// starts just past the wheel, whose rim ends at z = 1.2.
constexpr Vector3 kLightCorner(0.1f - kFarBank, 0, kMillZ - 4.9f);

// It turns about x.
Model WaterWheel() {
  constexpr int kPaddles = 12;
  constexpr float kStep = 360.f / kPaddles, kHalfWidth = 0.75f;
  Model wheel{Wheel({}, 1, 2.4f, kWetWood).Sides(8)};
  for (int paddle = 0; paddle < kPaddles; ++paddle) {
    const float angle = kStep * static_cast<float>(paddle);
    // Turns a point at the top of the wheel about the axle, so angle 0 is straight up.
    const auto at = [&](float radius, float turn) {
      return Euler({turn, 0, 0}) * Vector3(0, radius, 0);
    };
    wheel.push_back(Box(at(kWheelRadius - 0.5f, angle), {2 * kHalfWidth, 1, 0.14f}, kOakWood)
                        .Turn(angle, 0, 0));
    // A side of the twelve-sided ring drawn around the full radius, about 2.57. The rim lies a
    // little further in, where 2.47 would do even at its outer face, so neighbouring pieces
    // overlap and leave no gaps.
    const float chord = 2 * kWheelRadius * std::tan(kPi / kPaddles);
    wheel.push_back(Box(at(kWheelRadius - 0.45f, angle + kStep / 2) + kRight * kHalfWidth,
                        {0.16f, 0.5f, chord}, Lighter(kOakWood, 0.12f))
                        .Turn(angle + kStep / 2, 0, 0)
                        .Mirror());
    // A spoke spans the whole wheel, so the three at 0, 60 and 120 degrees look like six; going on
    // past half a turn would only double them.
    if (paddle < kPaddles / 2 && paddle % 2 == 0)
      wheel.push_back(Box(kRight * kHalfWidth, {0.14f, 2 * kWheelRadius - 1, 0.3f}, kWetWood)
                          .Turn(angle, 0, 0)
                          .Mirror());
  }
  return wheel;
}

Model MillHouse() {
  // Only the model of the house is used. The parts added below are in its own coordinates: with
  // the house at x = -98, the beam reaches from -94.8 to -90.4, through the hub at -91.7 and at
  // the same height of 3.6.
  Model mill = House("mill", 1, {9, 7.4f, 13}, Rgb(0xF1E8D2), Rgb(0xA8452F)).model;
  // The footing in the stream, and the beam that carries the wheel's axle.
  Append(mill, {Box({4.7f, -0.2f, 0}, {1, 3, 13.4f}, kRubble),
                Box({5.4f, 3.6f, 0}, {4.4f, 0.5f, 0.5f}, kWetWood)});
  return mill;
}

// It crosses the stream towards the village.
Model Bridge() {
  // The stream is 13 wide, so a span of 17 rests 2 on each bank. The steps of the rows below are
  // derived from it and keep the end pieces in place if it changes.
  constexpr float kSpan = kFarBank - kNearBank + 4;
  return {Box({0, 0.35f, 0}, {kSpan, 0.3f, 3.4f}, kOakWood),
          Box({-kSpan / 2 + 0.5f, 0.55f, 0}, {0.5f, 0.12f, 3.5f}, Lighter(kOakWood, 0.2f))
              .Row(16, {(kSpan - 1) / 15, 0, 0}),
          Box({-kSpan / 2 + 0.6f, 1, -1.6f}, {0.2f, 1.3f, 0.2f}, kWetWood)
              .Row(5, {(kSpan - 1.2f) / 4, 0, 0}),
          Box({-kSpan / 2 + 0.6f, 1, 1.6f}, {0.2f, 1.3f, 0.2f}, kWetWood)
              .Row(5, {(kSpan - 1.2f) / 4, 0, 0}),
          Box({0, 1.6f, -1.6f}, {kSpan, 0.16f, 0.24f}, kOakWood).Row(2, {0, 0, 3.2f}),
          Box({-3, -1, 0}, {0.5f, 2.6f, 3}, kWetWood).Row(2, {6, 0, 0})};
}

Model Banks() {
  Model banks;
  for (int tuft = 0; tuft < 34; ++tuft) {
    // Tufts take turns between the banks, so each bank has one every 10.6. The remainders vary
    // offset and height in a fixed pattern, without random numbers.
    const float along = -88 + 5.3f * static_cast<float>(tuft), aside = 0.5f * (tuft % 3);
    const bool isFar = tuft % 2;
    // Leaves the far bank bare from z = -3 to 15, where the mill and its wheel stand.
    if (isFar && std::abs(along - kMillZ) < 9) continue;
    // Those before the far bank reach down into the water.
    banks.push_back(Cone({isFar ? -kFarBank - aside : -kNearBank + 0.2f + aside, 0.2f, along}, 0.6f,
                         2.5f + 0.3f * (tuft % 4), kReed)
                        .Sides(4)
                        .Row(4, {0.3f, -0.05f, 0.45f}));
  }
  return banks;
}

Model Washing(int key, int keys) {
  constexpr float kLine = 4.2f, kLength = 13;
  Model line{Box({0, kLine, 0}, {0.07f, 0.07f, kLength}, kFoam)};
  const struct {
    float width, drop;
    Color color;
  } pieces[] = {{1.5f, 1.9f, Rgb(0xF7F4EA)}, {0.9f, 1.1f, Rgb(0xC8503C)},
                {1.1f, 1.3f, Rgb(0x4F86B8)}, {1.7f, 2.1f, Rgb(0xF7F4EA)},
                {0.8f, 1.0f, Rgb(0xE3B548)}, {1.2f, 1.5f, Rgb(0x7FA65A)}};
  float z = 1.1f - kLength / 2;
  for (int index = 0; const auto& [width, drop, color] : pieces) {
    // One round of the keys is one full wave, so the last key leads back into the first without a
    // jump. Each piece runs 0.17 of a wave ahead of the one before, or they would all swing as
    // one.
    const float phase = 2 * kPi * (static_cast<float>(key) / keys + 0.17f * index++);
    // The upper half swings a little, and the lower half after it.
    const float upper = drop * (0.16f + 0.1f * std::sin(phase)),
                lower = drop * (0.2f + 0.2f * std::sin(phase - 1));
    // The lower half is given the upper half's swing as its start, which keeps the cloth joined at
    // the fold. The swing is never negative, so the washing blows to one side only.
    const auto half = [&](float top, float from, float swing) {
      Piece piece =
          Box({from + swing, top - drop / 4, z + width / 2}, {0.06f, drop / 2, width}, color);
      return piece.Lean(-swing, 0);
    };
    line.push_back(half(kLine, 0, upper));
    line.push_back(half(kLine - drop / 2, upper, lower));
    z += width + 0.6f;
  }
  return line;
}

void AddWheel(Life& life) {
  const Json wheel = Node(
      "Wheel", kHub,
      {life.Unshaded("wheel", WaterWheel()), Object{{"type", "TurnHelices"}, {"_xRotation", 24}}});
  life.Add(wheel);
  life.MirrorMoving(wheel);

  // The spray flies up where the paddles leave the stream, and drops fall from those that rise.
  const auto water = [](float rate, Json speed, Json size) {
    // Sets up a steady flow that starts by itself; only rate, speed and size differ between spray
    // and drops.
    Json drops = Droplets(kFoam, 0);
    drops.Set("playOnEnable", true);
    drops.Set("rateOverTime", rate);
    drops.Set("startSpeed", std::move(speed));
    drops.Set("startSize", std::move(size));
    drops.Set("shape", Object{{"kind", "Box"}, {"size", Triple({1.6f, 2.6f, 0})}});
    return Fading(drops);
  };
  // The rim crosses the water about 2.1 from the hub, as 4.8 is the radius and 4.3 the height
  // above the water. An offset of 2.6 puts the spray just outside that point.
  life.Add(With(Node("Spray", {kHub.x, kBrookLevel, kHub.z - 2.6f},
                     {water(45, Range(1.5f, 4.5f), Range(0.3f, 0.8f)),
                      With(With(SourceAt("mill", 12, 75), "loop", true), "playOnEnable", true)}),
                "rotation", Triple({-70, 180, 0})));
  life.Add(With(Node("Drops", kHub - Vector3(0, 0.5f, kWheelRadius - 0.4f),
                     {With(water(22, Range(0, 0.4f), Range(0.15f, 0.3f)), "stretch", 0.06f)}),
                "rotation", Triple({90, 0, 0})));
}

// The light on the stream below the mill, as a picture from above: the shade of the bank, the foam
// behind the paddles, and glints.
Json LightOnWater() {
  constexpr float kUnits = 10;
  // From the world to the picture: x counts from the west edge, and z is flipped because the
  // picture runs downwards from the north. The hub's x of -91.7 with z = 0.8 becomes (12, 3).
  const auto place = [](float x, float z) {
    return Json(Array{(x - kLightCorner.x) * kUnits, (kLightCorner.z - z) * kUnits});
  };
  // Half of white is the light as it is, so that there can be more of it.
  const auto light = [](float share) { return Color(share / 2, share / 2, share / 2); };
  const float side = kLightSide * kUnits;
  Array shapes{Object{{"box", Array{0, 0, side, side}}, {"fill", light(1)}}};
  const auto streak = [&](Json from, Json to, float width, float share) {
    shapes.push_back(Object{{"line", Array{std::move(from), std::move(to)}},
                            {"stroke", light(share)},
                            {"width", width * kUnits},
                            {"blur", width * kUnits * 0.6f}});
  };
  // Streaks begin 0.3 inside the picture's northern edge, beside the wheel. The four lanes of foam
  // start 0.7 apart and end 1.4 apart, so they fan out downstream.
  const float x = kHub.x, z = kLightCorner.z - 0.3f;
  streak(place(x, z), place(x, z - 9), 1.4f, 0.75f);
  for (int lane = 0; lane < 4; ++lane)
    streak(place(x - 0.6f + 0.7f * lane, z), place(x + 1.4f * lane, z - 8 + lane), 0.35f, 1.8f);
  for (int glint = 0; glint < 9; ++glint) {
    // The remainder scatters the glints over 0, 4, 1, 5, 2, 6, 3 and so on, which keeps them
    // between x = -81.2 and -87.4.
    const float along = z - 0.2f - 1.1f * glint, aside = -kNearBank - 1.2f - glint * 4 % 7;
    streak(place(aside, along), place(aside - 0.2f, along - 1), 0.2f, 1.5f);
  }
  return Object{{"size", Array{side, side}}, {"shapes", shapes}};
}

void AddLight(Life& life) {
  life.Write("light", LightOnWater());
  // The middle of the square, 20 up and looking straight down. An orthographic size is half the
  // height of the view, so half the side makes the view match the picture exactly. The modulation
  // of 2 undoes the halving in LightOnWater().
  constexpr Vector3 kAbove(kLightSide / 2, 20, -kLightSide / 2);
  life.Add(With(
      Node("Light", kLightCorner + kAbove,
           {Object{{"type", "Camera"}, {"enabled", false}, {"orthographicSize", kLightSide / 2}},
            Object{{"type", "PlanarProbe"},
                   {"_planarMap", life.PathOf("light")},
                   {"_probeCam", "."},
                   {"_modulation", Color(2, 2, 2)}}}),
      "rotation", Triple({90, 0, 0})));
}

void AddTrees(Life& life) {
  // In the water, trees are no more than their crowns.
  const Json wood = life.Unshaded("wood", Wood().model),
             crowns = life.Unshaded("crowns", {Ball({0, 8, 0}, {8, 7.4f, 8}, kLeaf).Sides(6),
                                               Ball({5, 6.2f, 3}, {6, 5.6f, 6}, kLeaf).Sides(6)});
  // West of the far bank, and along it.
  constexpr Vector2 kPlaces[] = {{10, -76}, {14, -61}, {11, -47}, {15, -34}, {18, -20}, {19, -4},
                                 {20, 16},  {12, 26},  {15, 39},  {11, 52},  {15, 64},  {10, 77}};
  // x is the distance behind the far bank and y is the position along it. The meshes above are
  // made once and shared; the turn, taken from the position, keeps the clumps from looking alike.
  for (const Vector2& place : kPlaces) {
    const auto grown = [&](const Json& mesh) {
      return With(Node("Wood", {-kFarBank - place.x, 0, place.y}, {mesh}), "rotation",
                  Triple({0, 7 * place.y, 0}));
    };
    life.AddStill(grown(wood));
    life.Mirror(grown(crowns));
  }
}

}  // namespace

Water Brook() {
  // The fence is modelled about its own middle and runs along x.
  return {
      .from = kNearBank,
      .to = kFarBank,
      .level = kBrookLevel,
      .color = Rgb(0x6FB3C9).WithAlpha(0.55f),
      .fence = {Box({0, 0.4f, 0}, {2 * kMapReach, 0.8f, 0.9f}, kRubble),
                Box({-kMapReach, 1.4f, 0}, {1.1f, 2.8f, 1.1f}, Darker(kRubble, 0.12f))
                    .Bevel(0.12f)
                    .Row(20, {8, 0, 0}),
                Box({0, 1.35f, 0}, {2 * kMapReach, 0.2f, 0.14f}, kOakWood).Row(2, {0, 0.75f, 0})}};
}

void AddMill(Life& life) {
  const Model house = MillHouse();
  // The mill is 9 wide, so its wall stands at x = -93.5, half a unit behind the bank.
  const Vector3 place(-kFarBank - 5, 0, kMillZ);
  life.Add(Node("House", place, {life.Unshaded("mill", house)}));
  // Walls and roof come first, and the water shows no more of it.
  const Model outline(house.begin(), house.begin() + 5);
  life.MirrorMoving(Node("House", place, {life.Unshaded("mill_outline", outline)}));
  AddWheel(life);
  AddLight(life);
  life.Add(
      Node("Bridge", {-(kNearBank + kFarBank) / 2, 0, -24}, {life.Unshaded("bridge", Bridge())}));
  life.Add(Node("Banks", {}, {life.Unshaded("banks", Banks())}));
  AddTrees(life);

  // Posts and washing share this origin. The posts stand 13 apart, which must equal kLength in
  // Washing() for the line to reach both; the nearer one, at z = -1.5, just clears the mill's end
  // wall at -0.5.
  const Vector3 garden(-kFarBank - 2.5f, 0, kMillZ - 14);
  const Model posts{Box({0, 2.1f, -6.5f}, {0.2f, 4.4f, 0.2f}, kOakWood).Row(2, {0, 0, 13})};
  life.AddStill(Node("Posts", garden, {life.Unshaded("posts", posts)}));
  life.Add(Node("Washing", garden, life.Swaying("washing", Washing, 4)));
}

}  // namespace ContentGenerator
