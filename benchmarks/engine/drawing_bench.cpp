// A whole frame of a battlefield at 960 x 540, on whatever driver the machine has.
#include <benchmark/benchmark.h>

#include "engine/base/enum_names.h"
#include "engine/display/display.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/camera_effects.h"
#include "engine/graphics/lighting.h"
#include "engine/graphics/particle_system.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/shapes.h"
#include "engine/storage/files.h"

namespace engine {
namespace {

using enum Primitive;

// The 180 warm-up steps in DrawFrame add up to three seconds at this length.
constexpr double kFrame = 1.0 / 60;

// Sizes are full extents around the centre, so parts meet by arithmetic. The hull at y = 1 with
// height 0.7 ends at 1.35, just where the turret at 1.7 begins. Five wheels from z = -1.7 in steps
// of 0.85 end at 1.7, which centres the row. Move one part and its neighbours need new numbers.
std::shared_ptr<Mesh> Tank(Color paint) {
  const Color steel = Color::Rgb(0x3A3D40);
  return BuildMesh({
      {.position = {0, 1, 0},
       .size = {2.9, 0.7, 5},
       .color = paint,
       .taper = {0.88, 0.8},
       .bevel = 0.08},
      {.position = {1.35, 0.45, 0},
       .size = {0.6, 0.9, 4.4},
       .color = steel,
       .taper = {1, 1.15},
       .bevel = 0.12,
       .mirror = true},
      {.shape = Cylinder,
       .position = {1.55, 0.42, -1.7},
       .rotation = {0, 0, 90},
       .size = {0.72, 0.3, 0.72},
       .color = paint,
       .sides = 12,
       .count = 5,
       .step = {0, 0, 0.85},
       .mirror = true},
      {.shape = Cylinder,
       .position = {0, 1.7, -0.2},
       .size = {2.1, 0.7, 2.6},
       .color = paint,
       .taper = {0.8, 0.8},
       .bevel = 0.1},
      {.shape = Sphere, .position = {0.3, 2.05, -0.4}, .size = {0.7, 0.4, 0.7}, .color = paint},
      {.shape = Cylinder,
       .position = {0, 1.7, 2.4},
       .rotation = {90, 0, 0},
       .size = {0.26, 3.2, 0.26},
       .color = steel},
  });
}

// Kind 0 is a house, any other kind below 3 a rock, the rest trees, so trees are the most
// frequent. A tree's three cones stand at y = 3, 4.3 and 5.6, each 3 high, and so overlap without
// gaps.
std::shared_ptr<Mesh> Scenery(int kind) {
  if (kind == 0) {
    return BuildMesh({{.position = {0, 2, 0}, .size = {6, 4, 8}, .color = Color::Rgb(0xD8C7A5)},
                      {.position = {0, 5, 0},
                       .size = {7, 2, 9},
                       .color = Color::Rgb(0xA5503A),
                       .taper = {0, 1}}});
  }
  if (kind < 3)
    return BuildMesh(
        {{.shape = Sphere, .size = {4, 3, 3}, .color = Color::Rgb(0x8D8F8C), .sides = 7}});
  return BuildMesh({{.shape = Cylinder,
                     .position = {0, 1, 0},
                     .size = {0.5, 2, 0.5},
                     .color = Color::Rgb(0x6B4A2F),
                     .sides = 5},
                    {.shape = Cone,
                     .position = {0, 3, 0},
                     .size = {3.5, 3, 3.5},
                     .color = Color::Rgb(0x3F7445),
                     .sides = 7,
                     .count = 3,
                     .step = {0, 1.3, 0}}});
}

// Takes over the mesh. BuildBattlefield builds a new one for each call, so even equal trees share
// none.
SceneObject& Put(SceneObject& parent, std::shared_ptr<Mesh> mesh, Vector3 position = Vector3(0),
                 float yaw = 0) {
  SceneObject& object = parent.AddChild("Part");
  object.SetPosition(position);
  object.SetEulerAngles({0, yaw, 0});
  object.AddComponent<MeshRenderer>().SetMesh(std::move(mesh));
  return object;
}

// Smoke comes first, then the flame, which is additive. At 20 particles a second, smoke that lives
// 3 seconds levels off at about 60 particles and flame at about 16.
void SetOnFire(SceneObject& wreck) {
  for (bool flame : {false, true}) {
    auto& particles = wreck.AddChild("Fire").AddComponent<ParticleSystem>();
    particles.Object().SetLocalPosition({0, 2, 0});
    // A positive pitch looks down, as with the camera in DrawFrame, so -90 turns the forward axis
    // straight up.
    particles.Object().SetEulerAngles({-90, 0, 0});
    particles.additive = flame;
    particles.rateOverTime = 20;
    particles.startLifetime = flame ? 0.8f : 3;
    particles.sizeOverLifetime = Curve::Linear(0, 2, 1, flame ? 1 : 5);
    const Color color = Color::Rgb(flame ? 0xFF7A1E : 0x303030, 0.7f);
    // Fading to an alpha of 0 at the end of life keeps particles from vanishing abruptly.
    particles.colorOverLifetime = Gradient{{0, color}, {1, color.WithAlpha(0)}};
  }
}

// The fixed seed lets every run of one build draw the same scenery, so its times can be compared.
void BuildBattlefield(World& world) {
  Random random(3);
  SceneObject& map = world.Create("Map");
  auto& lighting = map.AddComponent<Lighting>();
  lighting.fogStart = 40;
  // The ground ends at z = 250, 261 ahead of the camera at z = -11, so the fog covers its edge.
  // The scenery, at most about 178 away, stays at least partly visible.
  lighting.fogEnd = 220;
  // The road lies 0.02 above the ground, as two planes at one height would flicker through each
  // other. It reaches 4.5 to each side, clear of the scenery, whose centres start at 12.
  Put(map, BuildMesh({{.shape = Plane, .size = {500, 0, 500}, .color = Color::Rgb(0x7C9552)},
                      {.shape = Plane,
                       .position = {0, 0.02, 0},
                       .size = {9, 0, 500},
                       .color = Color::Rgb(0xB5A27A)}}));
  for (int i = 0; i < 400; ++i) {
    const float side = i % 2 ? 1 : -1;
    Put(map, Scenery(random.Range(0, 8)),
        {side * random.Range(12.f, 120.f), 0, random.Range(-120.f, 120.f)}, random.Range(0, 360));
  }
  // Comes after the last piece of scenery. The tanks get a root of their own below and stay out of
  // it.
  CombineStatic(map);

  SceneObject& tanks = world.Create("Tanks");
  Put(tanks, Tank(Color::Rgb(0x5F7A48)), Vector3(0), -25);
  // Odd tanks stand to the right and even ones to the left, each 8 further away: the first at x =
  // 7, z = 8, the last at x = 7, z = 56.
  for (int i = 1; i < 8; ++i)
    Put(tanks, Tank(Color::Rgb(0xB08A4E)), {i % 2 ? 7 : -7, 0, i * 8}, 100 + i * 35);
  SetOnFire(tanks.Child(2));
}

// The names also become the file names of the pictures.
enum class Load { Sky, Battlefield, Smooth, Blurred };

// The library may call this several times while it looks for a good number of iterations, and each
// call builds its world anew. All of that stays outside the timed loop.
void DrawFrame(benchmark::State& state, Load load) {
  World world;
  world.Service<Screen>().SetSize(960, 540);
  SceneObject& eye = world.Create("Camera");
  eye.AddComponent<Camera>().fieldOfView = 50;
  eye.SetPosition({0, 5, -11});
  eye.SetEulerAngles({10, 0, 0});
  if (load != Load::Sky) BuildBattlefield(world);
  if (load == Load::Blurred) eye.AddComponent<BlurEffect>();
  // Three seconds is as long as smoke lives, so the fire has its full number of particles when
  // timing starts. No display is open yet.
  for (int frame = 0; frame < 180; ++frame) world.Step(kFrame);

  const auto display =
      Display::Open(world, {.offscreen = true, .smoothEdges = load == Load::Smooth});
  if (!display) return state.SkipWithError(display.error().c_str());
  const Texture picture = (*display)->TakePicture();
  if (const char* folder = std::getenv("BRAKMOR_PICTURES")) {
    WriteFile(fmt::format("{}/{}.png", folder, EnumName(load)), picture.EncodePng()).value();
  }
  for (auto _ : state) world.Step(kFrame);
}

// Registration has to happen before main runs the benchmarks, so it hangs on the initialiser of a
// constant that nothing reads.
[[maybe_unused]] const bool kRegistered = [] {
  // The list's type is deduced from the first entry alone, which is why only that one spells out
  // std::pair.
  for (auto [name, load] : {std::pair{"DrawFrame", Load::Battlefield},
                            {"DrawFrame/Smooth", Load::Smooth},
                            {"DrawFrame/Blurred", Load::Blurred},
                            {"DrawFrame/Bare", Load::Sky}}) {
    // Wall time counts because a frame may wait for the driver. The processor time is that of all
    // threads, not just of this one.
    benchmark::RegisterBenchmark(name, DrawFrame, load)
        ->UseRealTime()
        ->MeasureProcessCPUTime()
        ->Unit(benchmark::kMillisecond);
  }
  return true;
}();

}  // namespace
}  // namespace engine
