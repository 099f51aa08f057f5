// A camera may circle the stand at up to 16 m. The gate is behind a tank that looks along +z.
#include "content_generator/maps/scenes.h"

namespace ContentGenerator {
namespace {

// A wall is 2 * kReach = 40 long, which makes five bays of 8. The row counts of 4 and 5 below are
// written out for that, so a new reach or bay needs new counts.
constexpr float kReach = 20, kHeight = 12, kBay = 8;
constexpr Color kFloor = Rgb(0x646B75), kWall = Rgb(0x6A7C94), kGirder = Rgb(0x2E3744),
                kYellow = Rgb(0xE8B22E), kToolRed = Rgb(0xB8452F), kWood = Rgb(0xA57C4C),
                kOlive = Rgb(0x5E7048);

Model Floor() {
  Model floor{Sheet({}, 2 * kReach, 2 * kReach, Darker(kFloor, 0.25f))};
  // Each pass lays every second tile of a row, and `odd` fills the places between, ten tiles to a
  // row in two shades like a chessboard. Tiles of 3.92 on a grid of 4 leave joints of 0.08, where
  // the darker sheet below shows.
  for (int row = 0; row < 10; ++row) {
    for (const int odd : {0, 1}) {
      const Color color = Lighter(kFloor, 0.03f * ((row + odd) % 2));
      floor.push_back(
          Sheet({-18 + 4 * odd, 0.005f, -18 + 4 * row}, 3.92f, 3.92f, color).Row(5, {8, 0, 0}));
    }
  }
  // The discs are stacked, each a little higher and narrower than the one before, so what stays
  // visible of the lower ones is a ring. The yellow ring lies between the radii 5.2 and 5.8. If
  // the heights were equal, the discs would flicker.
  Append(floor, {Sheet({3.6f, 0.01f, -12}, 0.25f, 16, kYellow).Mirror(),
                 Post({0, 0.01f, 0}, 11.6f, 0.01f, kYellow).Sides(48),
                 Post({0, 0.02f, 0}, 10.4f, 0.01f, kGirder).Sides(48),
                 Post({0, 0.025f, 0}, 9.8f, 0.01f, Lighter(kFloor, 0.2f)).Sides(48)});
  // 24 dark marks, 15 degrees apart, are centred at 5.5 in the yellow ring and turned to follow
  // it. They lie at 0.02, above the yellow disc, whose top is at 0.015.
  for (float yaw = 0; yaw < 360; yaw += 15)
    floor.push_back(
        Sheet(Euler({0, yaw, 0}) * Vector3(0, 0.02f, 5.5f), 0.7f, 0.56f, kGirder).Turn(0, yaw, 0));
  return floor;
}

// Along x, with the hall towards -z; all four are alike.
Model Wall() {
  // Girders stand at x = -20, -12, -4, 4 and 12. The one missing at 20 is the first girder of the
  // next wall, so a corner gets one and not two. Windows sit in the middle of the bays, from -16
  // to 16.
  return {Box({0, kHeight / 2, 0.5f}, {2 * kReach, kHeight, 1}, kWall),
          Box({0, 1.2f, 0}, {2 * kReach, 2.4f, 0.2f}, Darker(kWall, 0.3f)),
          Box({0, 2.55f, 0}, {2 * kReach, 0.3f, 0.24f}, kYellow),
          Box({-kReach, kHeight / 2, -0.2f}, {0.8f, kHeight, 0.8f}, kGirder).Row(5, {kBay, 0, 0}),
          Box({-16, 7.6f, 0}, {5.8f, 2.8f, 0.2f}, kGirder).Row(5, {kBay, 0, 0}),
          Wheel({0, 5.2f, -0.3f}, 0.3f, 2 * kReach, kToolRed),
          Wheel({0, 4.8f, -0.3f}, 0.2f, 2 * kReach, kFloor)};
}

Model Panes() {
  Model panes;
  // Three panes fill 5.25 of the 5.8 of a window frame and stand out 0.05 from it. The lamps below
  // are on the girders, at x = -12, -4, 4 and 12, and the corners have none.
  for (const float x : {-17.8f, -16.f, -14.2f})
    panes.push_back(Box({x, 7.6f, -0.1f}, {1.65f, 2.4f, 0.1f}, Rgb(0xBFE0F5)).Row(5, {kBay, 0, 0}));
  panes.push_back(Box({-12, 3.8f, -0.65f}, {0.3f, 1.2f, 0.1f}, Rgb(0xFFE2A0)).Row(4, {kBay, 0, 0}));
  return panes;
}

Model RoofAndGate() {
  // The walls are all alike, so the gate is a part of its own in front of the one at z = -kReach.
  // It is 6 high and ends below that wall's middle window, whose frame begins at 6.2.
  return {Box({0, kHeight + 0.5f, 0}, {2 * kReach, 1, 2 * kReach}, kGirder),
          Box({0, kHeight - 0.6f, -12}, {2 * kReach, 1.2f, 0.6f}, kWall).Row(4, {0, 0, kBay}),
          Box({0, 9.4f, -12}, {2 * kReach, 0.9f, 1}, kYellow),
          Box({3, 8.6f, -12}, {1.8f, 0.9f, 1.3f}, kGirder),
          Box({3, 6.9f, -12}, {0.08f, 2.6f, 0.08f}, kGirder),
          Box({0, 3, 0.4f - kReach}, {8.8f, 6, 0.6f}, kYellow),
          Box({0, 0.35f, 0.6f - kReach}, {7.8f, 0.64f, 0.4f}, Rgb(0x8792A0))
              .Bevel(0.08f)
              .Row(8, {0, 0.7f, 0})};
}

Model Stores() {
  Model stores{// A rack of shells.
               Box({-11, 0.2f, -18.4f}, {5.4f, 0.14f, 1.4f}, kGirder).Row(3, {0, 1.6f, 0}),
               Box({-13.7f, 1.8f, -18.4f}, {0.16f, 3.6f, 1.4f}, kToolRed).Row(2, {5.4f, 0, 0}),
               // Benches with tool chests, and spare wheels.
               Box({18, 1.2f, -4}, {1.8f, 0.16f, 5}, kWood).Mirror(),
               Box({18, 0.56f, -5.7f}, {1.6f, 1.12f, 1.3f}, kToolRed)
                   .Bevel(0.05f)
                   .Row(2, {0, 0, 3.4f})
                   .Mirror(),
               Box({18, 1.6f, -4.4f}, {0.9f, 0.64f, 1.5f}, kFloor).Bevel(0.1f).Mirror(),
               Post({17.5f, 0.22f, 3}, 1.5f, 0.4f, Rgb(0x2B2D30))
                   .Bevel(0.1f)
                   .Row(4, {0.03f, 0.42f, 0})
                   .Mirror()};
  // These are the tops of the two lower boards: 0.2 and 1.8 plus half the thickness of 0.14. A
  // shell is a case of 0.8 with a tip of 0.46, 1.26 in all, and fits the 1.46 up to the next
  // board.
  for (const float shelf : {0.27f, 1.87f}) {
    Append(stores,
           {Post({-13.1f, shelf + 0.4f, -18.2f}, 0.3f, 0.8f, Rgb(0xD9AE4E)).Row(8, {0.6f, 0, 0}),
            Cone({-13.1f, shelf + 1.03f, -18.2f}, 0.3f, 0.46f, kOlive).Row(8, {0.6f, 0, 0})});
  }
  for (const Vector3& corner :
       {Vector3(9, 0, -17.6f), {-17, 0, 9}, {12, 0, 17.4f}, {-17, 0, -13}}) {
    Append(stores, Crate(corner, 2.2f, kWood));
    Append(stores, Crate(corner + Vector3(0.1f, 2.2f, 0), 1.4f, kOlive));
    Append(stores, Crate(corner + Vector3(2.1f, 0, 0.3f), 1.6f, kOlive));
  }
  for (const Vector3& group : {Vector3(15, 0, -16), {-7, 0, -18}, {17, 0, 10}, {-8, 0, 17.6f}}) {
    Append(stores, Barrel(group, kToolRed));
    Append(stores, Barrel(group + Vector3(1, 0, 0.2f), Rgb(0x2F6FA8)));
    Append(stores, Barrel(group + Vector3(0.4f, 0, 1), kOlive));
  }
  return stores;
}

}  // namespace

void AddGarageHall(Output& output) {
  // Floor, roof, walls and panes enclose the hall, so if they cast shadows, they would keep the
  // sun off all that stands inside. The stores are added without this helper.
  const auto shell = [&](const std::string& name, const Model& model) {
    Json renderer = AddMesh(output, "maps/hall/" + name, model);
    renderer.Set("castShadows", false);
    return renderer;
  };
  output.Add("maps/hall/glow", Json::Object{{"shader", "Unlit"}});
  Json panes = shell("panes", Panes());
  panes.Set("_material", "maps/hall/glow");

  Json::Array parts{Node("Floor", {}, {shell("floor", Floor())}),
                    Node("Roof", {}, {shell("roof", RoofAndGate())}),
                    Node("Stores", {}, {AddMesh(output, "maps/hall/stores", Stores())})};
  // The rotation that turns a wall also carries its place: yaw 0 puts it at z = 20, yaw 180 at z =
  // -20, each with its hall side inwards. All four go in under the one name "wall", so Wall() must
  // not differ by yaw.
  for (const float yaw : {0, 90, 180, 270}) {
    parts.push_back(Node(fmt::format("Wall{}", yaw), Euler({0, yaw, 0}) * Vector3(0, 0, kReach),
                         {shell("wall", Wall())}, {Node("Panes", {}, {panes})}));
    parts.back().Set("rotation", Triple({0, yaw, 0}));
  }
  const Atmosphere air{.sunAngles = {50, 150},
                       .sunColor = {0.6f, 0.54f, 0.42f},
                       .ambientSky = {0.68f, 0.72f, 0.8f},
                       .ambientGround = {0.62f, 0.6f, 0.58f},
                       .skyTop = Rgb(0x141B26),
                       .skyHorizon = Rgb(0x1E2836),
                       .fogStart = 14,
                       .fogEnd = 75,
                       .shadowStrength = 0.5f};
  output.Add(
      "scenes/garage_hall",
      Node("garage_hall", {}, {},
           {LightingNode(air), Node("Hall", {}, {Json::Object{{"type", "StaticBatch"}}}, parts),
            Node("TankStand", {})}));
}

}  // namespace ContentGenerator
