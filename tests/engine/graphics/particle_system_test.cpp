/*
 * Runs a particle system for set times and checks how many particles it holds, where they are and,
 * at the end, how one looks in a picture. The fixture turns the steady rate off, so particles come
 * only from what a test sets up: bursts, rates, distance or a direct Emit. Time passes only
 * through Frames, RunFor or world.Step.
 */
#include "engine/graphics/particle_system.h"

#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/shapes.h"
#include "engine/storage/object_template.h"
#include "engine/world/instantiate.h"
#include "support/engine/photographer.h"
#include "support/engine/world_test.h"

namespace engine {
namespace {

class Particles : public WorldTest {
 public:
  Particles() { system.rateOverTime = 0; }
  size_t Count() const { return system.Particles().size(); }

  ParticleSystem& system = Add<ParticleSystem>();
};

TEST_F(Particles, BurstsComeAtTheirTimesInEveryRound) {
  // Longer than the test runs, so no particle dies and the counts only grow.
  system.startLifetime = 10;
  system.bursts = {{0, 12, 12}, {0.5f, 3, 3}};
  Frames();
  EXPECT_EQ(Count(), 12);
  RunFor(0.6);
  EXPECT_EQ(Count(), 15);
  RunFor(0.5);
  // After 1.1 seconds the second round has begun, and its first burst adds 12 to the 15.
  EXPECT_EQ(Count(), 27);
}

TEST_F(Particles, TheRateHoldsAtAnyFrameRateUpToTheLimit) {
  system.startLifetime = 10;
  system.rateOverTime = 25;
  for (int frames : {7, 240}) {
    system.Clear();
    // Two seconds at 25 per second make 50. In 240 steps each one earns only about 0.2 of a
    // particle, so fractions must be carried over from step to step.
    for (int i = 0; i < frames; ++i) world.Step(2.0 / frames);
    EXPECT_NEAR(Count(), 50, 1) << frames;
  }
  system.maxParticles = 60;
  system.Emit(INT32_MAX);
  EXPECT_EQ(Count(), 60);
}

TEST_F(Particles, AnEffectLivesUntilItsChildrensLastParticleDies) {
  system.loop = false;
  auto& child = system.Object().AddChild("Smoke").AddComponent<ParticleSystem>();
  RunFor(1.5);
  // The parent emits nothing itself; only the child keeps the effect alive.
  EXPECT_FALSE(system.IsAlive(ParticleSystem::Children::Not));

  // Stopping reaches the child too, but particles already in the air live out their time.
  system.Stop();
  EXPECT_TRUE(system.IsAlive());
  RunFor(1.1);
  EXPECT_FALSE(system.IsAlive());

  system.Play();
  EXPECT_TRUE(child.IsEmitting());
  system.SetActive(false);
  EXPECT_FALSE(system.IsAlive());
}

TEST_F(Particles, ATrailIsLaidAlongTheWay) {
  system.rateOverDistance = 1;
  system.startSpeed = 0;
  // Fixes the starting point before the object moves.
  Frames();
  system.Object().SetPosition({10, 0, 0});
  Frames();
  // A jump of 10 in one frame leaves one particle per unit along the way, not ten at the end.
  ASSERT_EQ(Count(), 10);
  EXPECT_NEAR(system.Particles().back().position.x, 1, 0.2);
}

TEST_F(Particles, AMeshEmitsFromItsSurface) {
  auto& hull = Add<MeshRenderer>();
  hull.SetMesh(BuildMesh({{.size = Vector3(2)}}));
  hull.Object().SetPosition({10, 0, 0});
  system.shape = {.kind = EmissionShape::Kind::Mesh, .mesh = &hull};
  system.Emit(50);
  for (const auto& particle : system.Particles()) {
    // Each face is 1 from the centre and particles leave along its normal, so this product is 1
    // wherever on the face they start.
    EXPECT_NEAR(glm::dot(particle.position - Vector3(10, 0, 0), Normalized(particle.velocity)), 1,
                1e-4);
  }
}

TEST_F(Particles, AStoredEffectShowsAsASoftDot) {
  Service<Screen>().SetSize(64, 64);
  Add<Camera>().clear = Camera::Clear::Color;
  const auto flash =
      ObjectTemplate::Decode(R"({"position": [0, 0, 5], "components": [{"type": "ParticleSystem",
    "bursts": [{"minCount": 1, "maxCount": 1}], "startSpeed": 0, "startSize": 4, "startColor": "#FF8000",
    "startRotation": {"min": 0, "max": 360}, "additive": true}]})",
                             "flash.json");
  ASSERT_TRUE(flash) << flash.error();
  Instantiate((*flash)->Root());
  Frames();

  const Texture picture = Photographer(world).Take();
  EXPECT_THAT(picture.GetPixel(32, 32), LooksLike(0xFF8000));
  // Partway to the rim the dot has about half its strength; at x = 60 it has ended.
  EXPECT_THAT(picture.GetPixel(45, 32), LooksLike(0x804000, 30));
  EXPECT_THAT(picture.GetPixel(60, 32), LooksLike(0x000000));
}

}  // namespace
}  // namespace engine
