/*
 * Describes a snowy dock map as data. Small functions build models from coloured boxes, posts and
 * cones, and Frostdock() puts them with their counts, the ground colours and the light into one
 * Theme. What moves or sounds is not in those lists: the Theme carries EnlivenFrostdock as a
 * function, which is handed a Life and adds the harbour, the railway, the skittles, the birds and
 * the sounds to it.
 */
#include "content_generator/maps/frostdock.h"

#include "content_generator/maps/life.h"

namespace ContentGenerator {
namespace {

constexpr Color kSnow = Rgb(0xF2F6FA), kConcrete = Rgb(0x8E969F), kIron = Rgb(0x414953),
                kWarning = Rgb(0xE8B22E), kRed = Rgb(0xB8452F), kBlue = Rgb(0x2F6FA8),
                kGreen = Rgb(0x3E8A6E);

// Two side by side, and one on top.
Prop Stack(std::string name, int count, Color left, Color right, Color top) {
  // The ribs make a container 2.94 wide, so centres 3 apart leave a gap of 0.06 and fill 5.94 of
  // the 6 in the size. The upper foot at 2.9 sinks slightly into the snow, which ends at 2.94, and
  // the upper body ends at 2.9 + 2.8 = 5.7.
  Model stack = Container({-1.5f, 0, 0}, left);
  Append(stack, Container({1.5f, 0, 0}, right));
  Append(stack, Container({0.9f, 2.9f, 0}, top));
  return {std::move(name), count, {6, 5.7f, 9}, stack};
}

Prop Warehouse() {
  constexpr Color kCladding = Rgb(0x6C8296);
  // The gate is two boxes pushed through the whole length, so it shows at both ends. The iron one
  // is 0.1 longer than the yellow one but 0.8 narrower and 0.4 lower, which leaves a yellow frame
  // around it. With equal lengths the two faces would flicker.
  return {
      "warehouse",
      4,
      {11, 6, 15},
      {Box({0, 3, 0}, {11, 6, 15}, kCladding), Box({0, 0.6f, 0}, {11.2f, 1.2f, 15.2f}, kConcrete),
       Box({0, 6.8f, 0}, {11.8f, 1.6f, 15.8f}, kSnow).Taper(0.2f, 1),
       Box({0, 3, -7.3f}, {11.3f, 6, 0.5f}, Darker(kCladding, 0.3f)).Row(5, {0, 0, 3.65f}),
       Box({0, 4.4f, -5.5f}, {11.1f, 1, 2.2f}, Rgb(0xFFE6A0)).Row(4, {0, 0, 3.65f}),
       Box({0, 2.3f, 0}, {5.8f, 4.6f, 15.25f}, kWarning),
       Box({0, 2.1f, 0}, {5, 4.2f, 15.35f}, kIron)}};
}

Prop FuelTank() {
  return {"fuelTank",
          4,
          {8, 7, 8},
          {Box({0, 1, 0}, {8, 2, 8}, kConcrete).Bevel(0.15f),
           Post({0, 4.5f, 0}, 7.2f, 5, Rgb(0xCFD6DC)).Sides(20),
           Post({0, 5.4f, 0}, 7.3f, 0.9f, kRed).Sides(20),
           Cone({0, 7.6f, 0}, 7.5f, 1.2f, kSnow).Sides(20),
           Box({0, 2.4f, 3.7f}, {0.8f, 0.1f, 0.2f}, kIron).Row(9, {0, 0.55f, 0})}};
}

Prop Freight() {
  // The crates cover z -2.3 to 0.1 and 0.25 to 2.35, which stays within the 4.7 of the size. The
  // barrel's foot is the height of the smaller crate, 2.1, so the two numbers change together.
  Model freight = Crate({0, 0, -1.1f}, 2.4f, Rgb(0xA57C4C));
  Append(freight, Crate({0, 0, 1.3f}, 2.1f, Rgb(0x8F6A42)));
  Append(freight, Barrel({0.2f, 2.1f, 1.3f}, kRed));
  freight.push_back(Box({0, 2.46f, -1.1f}, {2.3f, 0.2f, 2.3f}, kSnow).Bevel(0.08f));
  return {"freight", 10, {2.4f, 2.4f, 4.7f}, freight};
}

Model Fir() {
  Model fir{Post({0, 1, 0}, 0.7f, 2, Rgb(0x4E3A2C)).Sides(6)};
  for (const float tier : {0, 1, 2}) {
    // Green cones get narrower as they rise: 6, 4.5 and 3 wide at heights 4, 6.6 and 9.2. The snow
    // cone of each tier ends 0.15 above the green tip, so the tip stays hidden.
    Append(fir, {Cone({0, 4 + 2.6f * tier, 0}, 6 - 1.5f * tier, 5, Rgb(0x2F5A4C)).Sides(7),
                 Cone({0, 5.2f + 2.6f * tier, 0}, 3.7f - 0.9f * tier, 2.9f, kSnow).Sides(7)});
  }
  return fir;
}

Model Crane() {
  return {Box({6, 10, 4}, {1, 20, 1}, kWarning).Row(2, {0, 0, 7}).Mirror(),
          Box({0, 10, 4}, {12, 0.8f, 0.8f}, kWarning).Row(2, {0, 0, 7}),
          Box({0, 20, 7.5f}, {13, 1.2f, 8}, kWarning),
          Box({0, 21.4f, 2}, {2, 1.6f, 32}, kRed),
          Box({0, 23, 10}, {5, 3.4f, 6}, kSnow),
          Box({0, 17, -11}, {0.15f, 8, 0.15f}, kIron)};
}

// It runs along z.
Model Train() {
  Model train{Box({0, 1.6f, 0}, {2.8f, 2.4f, 9}, kRed).Bevel(0.3f),
              Box({0, 3.2f, -2.5f}, {2.6f, 1.2f, 3}, kWarning).Bevel(0.2f),
              Box({0, 0.3f, -40}, {2.4f, 0.6f, 9.6f}, kIron).Row(5, {0, 0, 10})};
  // `z` moves before each wagon is placed, so the containers stand at -10, -20, -30 and -40,
  // behind the engine at 0. The five iron beds above use the same step of 10, and their tops at
  // 0.6 are the containers' feet.
  for (float z = 0; const Color color : {kBlue, kGreen, kWarning, kBlue})
    Append(train, Container({0, 0.6f, z -= 10}, color));
  return train;
}

void EnlivenFrostdock(Life& life) {
  AddHarbour(life);
  life.AddRailway(Train(), kConcrete);
  life.AddSkittles(Barrel({}, kWarning), "drum", kSnow);
  life.AddFlock(kSnow);
  life.AddSounds("wind", {"gulls", "gust"});
}

}  // namespace

Model Container(Vector3 foot, Color color) {
  // Boxes are placed by their centre, so the foot is raised by half the height of 2.8. Ribs and
  // stripes reach a few centimetres beyond the body, as faces in one plane would flicker.
  const Vector3 middle = foot + Vector3(0, 1.4f, 0);
  return {Box(middle, {2.8f, 2.8f, 9}, color),
          Box(middle - Vector3(0, 0, 4), {2.94f, 2.5f, 0.35f}, Darker(color, 0.18f))
              .Row(11, {0, 0, 0.8f}),
          Box(middle - Vector3(0.5f, 0, 0), {0.08f, 2.6f, 9.12f}, Lighter(color, 0.5f))
              .Row(2, {1, 0, 0}),
          Box(foot + Vector3(0, 2.82f, 0), {2.6f, 0.24f, 8.6f}, kSnow).Bevel(0.1f)};
}

Theme Frostdock() {
  // The border's lengths follow kMapReach, but its counts are written out for a side of 152: 38
  // marks 4 apart and 19 posts 8 apart. Another reach needs other counts. The posts begin at one
  // corner and stop 8 short of the next.
  return {
      .name = "frostdock",
      .air = {.sunAngles = {32, -130},
              .sunColor = {0.74f, 0.64f, 0.48f},
              .ambientSky = {0.6f, 0.67f, 0.8f},
              .ambientGround = {0.54f, 0.57f, 0.64f},
              .skyTop = Rgb(0x56759F),
              .skyHorizon = Rgb(0xDCDFE8),
              .fogStart = 50,
              .fogEnd = 240,
              .shadowStrength = 0.3f},
      .ground = Rgb(0xE4EBF2),
      .patch = Rgb(0xC5D9E8),
      .road = Rgb(0x737B86),
      .marking = Rgb(0xD9C06A),
      .skew = 0,
      .cover = {Warehouse(),
                FuelTank(),
                Stack("redStack", 6, kRed, kBlue, kWarning),
                Stack("greenStack", 6, kGreen, kConcrete, kRed),
                {"blueContainer", 8, {3, 2.8f, 9}, Container({}, kBlue)},
                {"orangeContainer", 6, {3, 2.8f, 9}, Container({}, Rgb(0xD9782E))},
                Freight(),
                {"barrier",
                 8,
                 {1, 0.9f, 6},
                 {Box({0, 0.45f, -2}, {1, 0.9f, 1.9f}, kConcrete).Taper(0.4f, 1).Row(3, {0, 0, 2}),
                  Box({0, 0.62f, -2}, {0.7f, 0.25f, 1.2f}, kWarning)
                      .Taper(0.78f, 1)
                      .Row(3, {0, 0, 2})}}},
      .litter = {{"drift", 90, {}, {Ball({0, 0, 0}, {2.6f, 0.5f, 1.3f}, kSnow).Sides(8)}}},
      .backdrop = {{"fir", 80, {}, Fir()},
                   {"crane", 5, {}, Crane()},
                   {"peak",
                    12,
                    {},
                    {Cone({0, 23, 68}, 90, 46, Rgb(0x8496AC)).Sides(6),
                     Cone({0, 34.7f, 68}, 47, 23.5f, kSnow).Sides(6)}}},
      .border = {Box({0, 1.5f, 0}, {2 * kMapReach, 3, 1}, kConcrete),
                 Box({0, 3.1f, 0}, {2 * kMapReach, 0.3f, 1.2f}, kSnow),
                 Box({2 - kMapReach, 0.9f, 0}, {2, 0.5f, 1.1f}, kWarning).Row(38, {4, 0, 0}),
                 Box({-kMapReach, 1.8f, 0}, {0.8f, 3.6f, 1.4f}, kIron).Row(19, {8, 0, 0})},
      .enliven = EnlivenFrostdock,
      .water = Fjord()};
}

}  // namespace ContentGenerator
