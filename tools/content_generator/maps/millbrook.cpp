/*
 * Assembles the village map as one Theme value: Millbrook() fills it with colours, counted props,
 * a backdrop, a border and a stream, modelled from simple solids. Sails, flags, sounds and the
 * mill are not in those models; the theme carries a pointer to EnlivenMillbrook, which adds them
 * to a Life. The two halves meet through prop names and repeated measurements, such as the height
 * of the windmill's axle, so these must change together. House and Wood also serve the mill by the
 * stream, and a change to them shows there too.
 */
#include "content_generator/maps/millbrook.h"

#include "content_generator/maps/life.h"

namespace ContentGenerator {
namespace {

constexpr Color kStone = Rgb(0x9C9A90), kTimber = Rgb(0x5E4330), kLeaves = Rgb(0x4E8A3C),
                kHay = Rgb(0xDDB955), kPane = Rgb(0x3C5670);

// The parts stack up: the base ends at 2.4, the tower runs from there to 10.4, and the cap begins
// at 10.3 so that no gap shows.
Prop Windmill() {
  Model mill{Box({0, 1.2f, 0}, {7, 2.4f, 7}, kStone).Bevel(0.2f),
             Post({0, 6.4f, 0}, 6, 8, Rgb(0xEFE6D0)).Sides(8).Taper(0.65f, 0.65f),
             Cone({0, 11.7f, 0}, 5, 2.8f, Rgb(0xA8452F)).Sides(8),
             Tube({0, 9.6f, 2.4f}, 0.7f, 1.8f, kTimber)};
  return {"windmill", 2, {7, 10, 7}, mill};
}

// A tree among the tanks, with a trunk so long that the camera passes below its crown.
Model Elm(Vector3 foot, float across, Color leaves) {
  // Both balls end exactly at camera height: the crown's middle lies half its depth above it, and
  // the smaller ball's middle lies its own radius, 0.3 * across, above it. With across = 6.4 the
  // crown is 5.12 deep and its middle is 2.56 above the camera.
  const float depth = across * 0.8f, middle = kCameraHeight + depth / 2;
  return {Post(foot + Vector3(0, middle / 2, 0), across * 0.13f, middle, kTimber)
              .Sides(6)
              .Taper(0.7f, 0.7f),
          Ball(foot + Vector3(0, middle, 0), {across, depth, across}, leaves).Sides(7),
          Ball(foot + Vector3(0.3f * across, kCameraHeight + 0.3f * across, 0.2f * across),
               Vector3(0.6f * across), Lighter(leaves, 0.1f))
              .Sides(6)};
}

Prop Grove() {
  Model grove{
      Box({0, 1.1f, 0}, {4.4f, 2.2f, 9.4f}, Darker(kLeaves, 0.2f)).Taper(0.85f, 0.93f).Bevel(0.5f)};
  Append(grove, Elm({0, 0, -2.4f}, 6.4f, kLeaves));
  Append(grove, Elm({0, 0, 2.5f}, 5.2f, Rgb(0x7BA23F)));
  // The size covers little more than the hedge; the crowns, up to 6.4 across, hang out beyond it.
  return {"grove", 10, {4, 2.2f, 9}, grove};
}

Model Sails() {
  Model sails;
  // Each bar runs through the hub and makes two arms, so two bars a quarter turn apart give four.
  for (const float angle : {35, 125}) {
    Append(sails, {Box({0, 0, 0.1f}, {13, 0.25f, 0.2f}, kTimber).Turn(0, 0, angle),
                   Box({}, {12.4f, 1.3f, 0.08f}, Rgb(0xF6F0DE)).Turn(0, 0, angle)});
  }
  return sails;
}

void EnlivenMillbrook(Life& life) {
  AddMill(life);
  // The height is that of the axle in Windmill(). The arms reach 6.5 from it, so their tips come
  // down to 3.1 and clear the base, which ends at 2.4 but juts out to z = 3.5, beneath the sails.
  life.AddRotors("windmill", {0, 9.6f, 3.1f}, Sails());
  life.AddPools(Rgb(0x5AA9D6), kStone);
  life.AddSkittles(Barrel({}, Rgb(0x9A6A3C)), "wood", kHay);
  AddGardens(life);
  AddFlags(life);
  life.AddFlock(Rgb(0x2B2F38));
  life.AddSounds("wind", {"lark", "cuckoo"});
}

}  // namespace

Prop House(std::string name, int count, Vector3 size, Color wall, Color roof) {
  const float rise = size.x * 0.42f, x = size.x / 2, z = size.z / 2;
  // The rise is a fixed share of the width, so the pitch is about 40 degrees for any size. The
  // rafter is one sloping side of the roof: about 5.9 for a barn 9 wide.
  const float pitch = glm::degrees(std::atan2(rise, x)), rafter = std::hypot(rise, x);
  // One window for each whole 2.8 of length, in a row centred on the house: a length of 13 gives
  // 4, from z = -4.2 to 4.2.
  const int windows = static_cast<int>(size.z / 2.8f);
  const Vector3 window(0, size.y * 0.58f, -1.4f * (windows - 1)), next(0, 0, 2.8f);
  // AddMill takes the first five pieces, down to the ridge cap, as the mill's outline, so new
  // details belong after them. Windows and doors are single boxes that run right through the house
  // and show on both sides; a pane must be wider than its frame or it would vanish inside it.
  return {
      std::move(name),
      count,
      size,
      {Box({0, size.y / 2, 0}, size, wall),
       Box({0, 0.4f, 0}, {size.x + 0.2f, 0.8f, size.z + 0.2f}, kStone),
       Box({0, size.y + rise / 2, 0}, {size.x, rise, size.z}, wall).Taper(0.01f, 1),
       Box({x * 0.54f, size.y + rise * 0.46f + 0.1f, 0}, {rafter * 1.1f, 0.3f, size.z + 0.9f}, roof)
           .Turn(0, 0, -pitch)
           .Mirror(),
       Box({0, size.y + rise + 0.15f, 0}, {0.5f, 0.3f, size.z + 1}, Darker(roof, 0.25f)),
       Box({x * 0.4f, size.y + rise, z * 0.4f}, {0.8f, 2, 0.8f}, kStone),
       Box({x - 0.1f, size.y / 2, 0.1f - z}, {0.35f, size.y, 0.35f}, kTimber)
           .Row(2, {0, 0, size.z - 0.2f})
           .Mirror(),
       Box({0, size.y - 0.1f, 0}, {size.x + 0.1f, 0.3f, size.z + 0.1f}, kTimber),
       Box(window, {size.x + 0.08f, 1.3f, 1.7f}, Darker(roof, 0.1f)).Row(windows, next),
       Box(window, {size.x + 0.16f, 1.1f, 0.9f}, kPane).Row(windows, next),
       Box({0, 1.25f, 0}, {size.x * 0.22f, 2.5f, size.z + 0.3f}, kTimber),
       Box({0, size.y + rise * 0.35f, 0}, {0.9f, 0.9f, size.z + 0.1f}, kPane)}};
}

Model Oak(Vector3 foot, float height, Color leaves) {
  // Each measure is a share of the height. The crown spans 0.37 to 0.99 of it, so the trunk's top,
  // at 0.5, stays hidden.
  return {
      Post(foot + Vector3(0, height * 0.25f, 0), height * 0.09f, height * 0.5f, kTimber).Sides(6),
      Ball(foot + Vector3(0, height * 0.68f, 0), Vector3(0.68f, 0.62f, 0.68f) * height, leaves)
          .Sides(7),
      Ball(foot + Vector3(0.2f, 0.56f, 0.12f) * height, Vector3(0.42f * height),
           Lighter(leaves, 0.1f))
          .Sides(6)};
}

Prop Wood() {
  Model wood = Oak({0, 0, 0}, 12, kLeaves);
  Append(wood, Oak({6, 0, 3}, 9, Rgb(0x7BA23F)));
  Append(wood, Oak({-4, 0, 5}, 10, Rgb(0x3F7540)));
  return {"wood", 60, {}, wood};
}

Theme Millbrook() {
  // Sizes are kept in step with the models by hand: the upper bales lie across the joints of the
  // lower three and end at 2.4, the height given. The border's posts step by 8 from -kMapReach, so
  // another reach needs another count.
  return {
      .name = "millbrook",
      .air = {.fogStart = 70, .fogEnd = 300},
      .ground = Rgb(0x76994A),
      .patch = Rgb(0x8AA650),
      .road = Rgb(0xB49C70),
      .marking = Rgb(0x9A8560),
      .skew = 8,
      .cover =
          {Windmill(),
           House("barn", 4, {9, 5, 13}, Rgb(0xA5483A), Rgb(0x5A5F68)),
           House("farmhouse", 8, {7, 4.6f, 10}, Rgb(0xEFE3C6), Rgb(0xB8573A)),
           House("cottage", 10, {6, 3.4f, 7}, Rgb(0xE6CF9C), Rgb(0x4F6F8A)),
           Grove(),
           {"bales",
            10,
            {2.4f, 2.4f, 4.8f},
            {Box({0, 0.6f, -1.6f}, {2.4f, 1.2f, 1.55f}, kHay).Bevel(0.18f).Row(3, {0, 0, 1.6f}),
             Box({0, 1.8f, -0.8f}, {2.3f, 1.2f, 1.55f}, Lighter(kHay, 0.12f))
                 .Bevel(0.18f)
                 .Row(2, {0, 0, 1.6f})}},
           {"wall",
            8,
            {1, 0.9f, 6},
            {Box({0, 0.35f, 0}, {0.9f, 0.7f, 6}, kStone),
             Box({0, 0.78f, -2.5f}, {1.05f, 0.24f, 0.94f}, Lighter(kStone, 0.2f))
                 .Bevel(0.08f)
                 .Row(6, {0, 0, 1})}}},
      .litter =
          {{"grass",
            150,
            {},
            {Cone({0, 0.22f, 0}, 0.3f, 0.45f, Rgb(0x5F8A3A))
                 .Sides(4)
                 .Row(3, {0.22f, -0.03f, 0.12f})}},
           {"flowers",
            60,
            {},
            {Cone({0, 0.1f, 0}, 0.22f, 0.2f, Rgb(0xFFF4C8)).Sides(4).Row(3, {0.6f, 0, 0.25f})}}},
      .backdrop = {Wood(),
                   {"hill", 12, {}, {Ball({0, 0, 54}, {100, 44, 50}, Rgb(0x668F48)).Sides(12)}}},
      .border = {Box({0, 1.2f, 0}, {2 * kMapReach, 2.4f, 1}, kStone),
                 Box({0, 2.5f, 0}, {2 * kMapReach, 0.25f, 1.3f}, Rgb(0xA8573F)),
                 Box({-kMapReach, 1.5f, 0}, {1.5f, 3, 1.5f}, Darker(kStone, 0.12f))
                     .Bevel(0.15f)
                     .Row(19, {8, 0, 0})},
      .enliven = EnlivenMillbrook,
      .water = Brook()};
}

}  // namespace ContentGenerator
