/*
 * Builds the props, the air and the border of one desert theme, and hands them out as a plain
 * Theme value through Saltpan(). Helpers return a Model or a whole Prop, and Saltpan() puts them
 * into the lists for cover, litter and backdrop. The size in a Prop is the collider's and is set
 * apart from the model, so whoever changes one has to keep the other in step. Enliven is stored as
 * a function pointer and runs when the holder of the theme calls it with a Life. It needs the full
 * type from life.h, as theme.h merely declares Life.
 */
#include "content_generator/maps/life.h"

namespace ContentGenerator {
namespace {

constexpr Color kRock = Rgb(0xB9704A), kClay = Rgb(0xE2C396), kShade = Rgb(0x4A3528),
                kPalm = Rgb(0x5F8F45);

// Strata that narrow towards the top.
Model Butte(Vector3 foot, Vector3 size) {
  Model butte;
  // Each layer is 0.3 of the height thick but starts 0.25 above the one below, so they overlap and
  // leave no gaps. The lowest spans -0.045 to 0.255 of size.y, which sinks its foot into the
  // ground, and the top one ends at 1.005.
  for (int layer = 0; layer < 4; ++layer) {
    const float width = 1.06f - 0.11f * layer, odd = layer % 2;
    // Odd layers are lighter, shifted along x and turned the other way. The yaws come out as 0, 5,
    // -6 and 15 degrees, the widths as 1.06, 0.95, 0.84 and 0.73 of the size.
    butte.push_back(Box(foot + Vector3(0.03f * size.x * odd, size.y * (layer + 0.42f) / 4, 0),
                        size * Vector3(width, 0.3f, width),
                        Lighter(kRock, 0.14f * odd + 0.03f * layer))
                        .Taper(0.92f, 0.94f)
                        .Turn(0, layer * (odd ? 5 : -3), 0)
                        .Bevel(size.y * 0.06f));
  }
  return butte;
}

// One size serves collider and model, so the two stay in step. The foot is at the origin, as a
// Prop demands.
Prop Rock(std::string name, int count, Vector3 size) {
  return {std::move(name), count, size, Butte({}, size)};
}

Model Palm(Vector3 foot) {
  // Tied to the camera's limit, because the leaves have no collider. They hang at 7.2 and droop by
  // about 0.54 at their tips, which leaves them at 6.66, just above 6.5.
  constexpr float kHeight = kCameraHeight + 1;
  Model palm{Post(foot + Vector3(0, kHeight / 2, 0), 0.55f, kHeight, Rgb(0x86623F))
                 .Sides(6)
                 .Taper(0.6f, 0.6f)
                 .Lean(0.8f, 0)};
  for (float yaw = 0; yaw < 360; yaw += 60) {
    // Moves the middle of a leaf away from the stem. The 0.8 added to x below follows the lean of
    // the trunk, so a change to one needs the other.
    const Vector3 out = Euler({0, yaw, 0}) * Vector3(0, 0, 1.4f);
    palm.push_back(Ball(foot + out + Vector3(0.8f, kHeight - 0.3f, 0), {1, 0.25f, 3.4f}, kPalm)
                       .Sides(6)
                       .Turn(18, yaw, 0));
  }
  return palm;
}

// The collider covers the ground floor alone; upper room and dome rise above it to 7.8. The dark
// boxes run right through the house and stick out a little, so one box makes a door or a window on
// two opposite walls.
Prop Dwelling() {
  return {"dwelling",
          8,
          {8, 4, 8},
          {Box({0, 2, 0}, {8, 4, 8}, kClay).Taper(0.96f, 0.96f).Bevel(0.15f),
           Box({-1.4f, 5, -1.4f}, {4.4f, 2.4f, 4.4f}, Lighter(kClay, 0.2f)).Bevel(0.15f),
           Ball({-1.4f, 6.2f, -1.4f}, {3.6f, 3.2f, 3.6f}, Rgb(0x3FA3A8)).Sides(12),
           Tube({-3, 3.4f, 0}, 0.25f, 8.7f, kShade).Sides(6).Row(5, {1.5f, 0, 0}),
           Box({0, 1.2f, 0}, {1.5f, 2.4f, 8.05f}, kShade),
           Box({0, 2.3f, -2}, {8, 1.1f, 0.8f}, kShade).Row(3, {0, 0, 2}),
           Box({0, 2.8f, 4.3f}, {3.4f, 0.08f, 0.9f}, Rgb(0xC9483A)).Turn(16, 0, 0)}};
}

// Three columns carry the lintel. The fourth, 2.5 further on, is a stump that ends at 3.75, and
// the lintel stops short of it. At 2.4 the collider is neither low nor high enough to hide tanks.
Prop Colonnade() {
  return {"colonnade",
          8,
          {2.4f, 2.4f, 10},
          {Box({0, 1.1f, 0}, {2.4f, 2.4f, 10}, kClay).Bevel(0.15f),
           Post({0, 4.3f, -3.8f}, 1.1f, 4, Lighter(kClay, 0.3f)).Sides(8).Row(3, {0, 0, 2.5f}),
           Post({0, 3, 3.7f}, 1.1f, 1.5f, Lighter(kClay, 0.3f)).Sides(8),
           Box({0, 6.7f, -1.5f}, {1.6f, 0.8f, 6.6f}, kClay).Bevel(0.12f)}};
}

// The trunk starts at the ground inside the box, so no gap can show at the rim.
Prop Well() {
  Model well{Box({0, 1, 0}, {4, 2.2f, 4}, Darker(kClay, 0.1f)).Bevel(0.25f)};
  Append(well, Palm({}));
  return {"palmBed", 8, {4, 2.1f, 4}, well};
}

Model Jar() {
  constexpr Color kTerracotta = Rgb(0xC4673C);
  return {Ball({0, 0.55f, 0}, {0.95f, 1.1f, 0.95f}, kTerracotta).Sides(8),
          Post({0, 1.15f, 0}, 0.4f, 0.3f, Darker(kTerracotta, 0.2f)).Sides(8).Taper(1.3f, 1.3f)};
}

void Enliven(Life& life) {
  life.AddPools(Rgb(0x6FD6CF), Rgb(0xF4EEDF));
  life.AddSkittles(Jar(), "clay", kClay);
  life.AddFlock(kShade);
  life.AddSounds("wind", {"gust", "hawk"});
  life.AddEffect("crags");
  life.AddEffect("storm");
}

}  // namespace

Theme Saltpan() {
  constexpr Color kSack = Rgb(0xB5A074);
  // Designated initialisers have to keep the order of the fields in Theme. Water is left out, so
  // the optional stays empty. The border's battlements run from -75 to 75 in 51 steps of 3, and
  // its towers from -76 to 57, so none stands at the far corner. Mesa and dune are modelled 35
  // away from their own origin.
  return {.name = "saltpan",
          .air = {.sunAngles = {34, 50},
                  .sunColor = {0.72f, 0.6f, 0.42f},
                  .ambientSky = {0.58f, 0.58f, 0.64f},
                  .ambientGround = {0.54f, 0.46f, 0.4f},
                  .skyTop = Rgb(0x4F93C9),
                  .skyHorizon = Rgb(0xF3DDB8),
                  .fogStart = 60,
                  .fogEnd = 280},
          .ground = Rgb(0xD9B97F),
          .patch = Rgb(0xE8D8B4),
          .road = Rgb(0xC5A06A),
          .marking = Rgb(0xB38C58),
          .skew = 30,
          .cover = {Rock("butte", 6, {11, 9, 13}),
                    Dwelling(),
                    Colonnade(),
                    Rock("crag", 10, {6, 5.5f, 8}),
                    Well(),
                    Rock("boulder", 10, {3.5f, 3, 4.5f}),
                    {"sandbags",
                     8,
                     {1.2f, 0.9f, 5},
                     {Box({0, 0.22f, -2}, {1.2f, 0.48f, 1}, kSack).Bevel(0.16f).Row(5, {0, 0, 1}),
                      Box({0, 0.66f, -1.5f}, {1, 0.46f, 1}, Lighter(kSack, 0.12f))
                          .Bevel(0.16f)
                          .Row(4, {0, 0, 1})}}},
          .litter = {{"stones",
                      110,
                      {},
                      {Ball({0, 0.04f, 0}, {0.6f, 0.35f, 0.45f}, kRock)
                           .Sides(5)
                           .Row(2, {0.6f, -0.08f, 0.3f})}},
                     {"scrub",
                      70,
                      {},
                      {Cone({0, 0.2f, 0}, 0.3f, 0.42f, Rgb(0x94924E))
                           .Sides(4)
                           .Row(3, {0.2f, -0.03f, 0.1f})}}},
          .backdrop = {{"mesa", 16, {}, Butte({0, 0, 35}, {42, 28, 26})},
                       {"palm", 30, {}, Palm({})},
                       {"dune", 14, {}, {Ball({0, 0, 35}, {60, 14, 28}, Rgb(0xDDB878)).Sides(12)}}},
          .border = {Box({0, 1.6f, 0}, {2 * kMapReach, 3.2f, 1}, kClay),
                     Box({1 - kMapReach, 3.5f, 0}, {1.4f, 0.7f, 1}, kClay).Row(51, {3, 0, 0}),
                     Box({-kMapReach, 2.6f, 1}, {4, 5.2f, 3.6f}, Darker(kClay, 0.08f))
                         .Taper(0.85f, 0.85f)
                         .Row(8, {19, 0, 0})},
          .enliven = Enliven};
}

}  // namespace ContentGenerator
