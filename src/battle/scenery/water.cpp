/*
 * Simulates a water surface and adds splashes and spray to a map. `WaveWater` keeps a height and a
 * vertical speed for each grid cell; every frame `Pull` changes the speeds from the heights, and
 * then the heights follow and the mesh is uploaded again. `FakeWater` disturbs that grid through
 * `MoveVertix`. Shore waves and tank spray are independent of it and just time or trigger particle
 * systems and sounds.
 */
#include "battle/scenery/water.h"

#include "battle/tank/tank_controller.h"
#include "core/random/random_picks.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(WaveWater);
REGISTER_COMPONENT(FakeWater);
REGISTER_COMPONENT(WaveSplashParticle);
REGISTER_COMPONENT(WaterParticlesController);

void WaveWater::OnStart() {
  for (int x = 0; x < waterLength; ++x) {
    for (int z = 0; z < waterWidth; ++z) {
      // This order, z running fastest, has to match `IndexOf`.
      _vertices.push_back({.position = {x, 0, z}});
      if (x == 0 || z == 0) continue;
      // Two triangles join this vertex to the row and column before it. With a width of 100, the
      // vertex at (1, 1) adds 0, 1, 100 and 101, 100, 1.
      _triangles.insert(_triangles.end(),
                        {IndexOf(x - 1, z - 1), IndexOf(x - 1, z), IndexOf(x, z - 1), IndexOf(x, z),
                         IndexOf(x, z - 1), IndexOf(x - 1, z)});
    }
  }
  _speeds.resize(_vertices.size());
  _waterMesh = std::make_shared<Mesh>();
  _waterMesh->name = "Water Mesh";
  _waterMesh->Set(_vertices, _triangles);
  Object().GetOrAddComponent<MeshRenderer>().SetMesh(_waterMesh);
}

void WaveWater::MoveVertix(int x, int z, float amount) {
  // The vertices are empty until `OnStart` has built the grid, and a call before that is ignored.
  if (x >= 0 && x < waterLength && z >= 0 && z < waterWidth && !_vertices.empty())
    _vertices[IndexOf(x, z)].position.y += amount;
}

void WaveWater::OnFrame() {
  // In longer steps the waves would grow without end.
  const float seconds = std::min(Time::DeltaTime(), 0.1f);
  // All speeds are updated before any height moves, so that each cell sees its neighbours as they
  // were at the same moment.
  Pull(seconds);
  // The power makes damping independent of the frame rate: at 0.1, 90% of the speed is left after
  // a second. The level of 0.8 leaves room for lighter crests: with `shading` 0.1, a height of 2
  // gives 1 and -2 gives 0.6.
  const float kept = std::pow(1 - damping, seconds), level = shading > 0 ? 0.8f : 1;
  for (size_t cell = 0; cell < _vertices.size(); ++cell) {
    float& height = _vertices[cell].position.y;
    height += (_speeds[cell] *= kept) * seconds;
    const float light = Clamp01(level + shading * height);
    _vertices[cell].color = Color{light, light, light};
  }
  _waterMesh->Set(_vertices, _triangles);
}

void WaveWater::Pull(float seconds) {
  // Border cells lack a neighbour and are skipped. Their speed stays 0, so they hold their height.
  for (int x = 1; x < waterLength - 1; ++x) {
    for (int z = 1; z < waterWidth - 1; ++z) {
      const float around =
          HeightAt(x - 1, z) + HeightAt(x + 1, z) + HeightAt(x, z - 1) + HeightAt(x, z + 1);
      // A cell at height 1 among level ones is pulled by 4: with `waveSpeed` 10 and 0.1 seconds
      // its speed drops by 4, while each inner neighbour beside it gains 1.
      _speeds[IndexOf(x, z)] -= waveSpeed * seconds * (4 * HeightAt(x, z) - around);
    }
  }
}

Routine FakeWater::Wave() {
  const Ref<WaveWater> water = GetComponent<WaveWater>();
  while (true) {
    co_await Seconds{period};
    if (!water) co_return;
    // Keeps the whole cross within the cells that `Pull` moves: for a length of 100, x is 2 to 97
    // and the cross reaches 1 to 98. A raised border cell would never sink back.
    const int x = Random::Shared().Range(2, water->waterLength - 2);
    const int z = Random::Shared().Range(2, water->waterWidth - 2);
    for (const auto& [dx, dz] : {std::pair(0, 0), {-1, 0}, {1, 0}, {0, -1}, {0, 1}})
      water->MoveVertix(x + dx, z + dz, magnitude);
  }
}

void WaveSplashParticle::OnFrame() {
  constexpr float kWaveSeconds = 2.4f, kBetweenSplashes = 0.6f;
  if (Time::Real().seconds - _lastSplash.seconds <= _secondsToTrigger + kWaveSeconds) return;
  _lastSplash = Time::Real();
  for (size_t index = 0; index < _waveSplashParticles.size(); ++index) {
    // A splash without a matching source gets null and plays its particles silently.
    const Ref<AudioSource> source =
        index < _waveSplashAudioSources.size() ? _waveSplashAudioSources[index] : nullptr;
    if (source) source->clip = RandomElementUsing(_waveSplashSounds, Random::Shared());
    // The starts are staggered by index, the third coming after 1.2 seconds; `PlayEffect` then
    // delays the particles further behind the sound.
    Start(PlayEffect(kBetweenSplashes * static_cast<float>(index), source,
                     _waveSplashParticles[index]));
  }
}

Routine WaveSplashParticle::PlayEffect(float timeDelay, Ref<AudioSource> audioSource,
                                       Ref<ParticleSystem> particle) {
  co_await Seconds{timeDelay};
  if (audioSource) audioSource->Play();
  co_await Seconds{_delayToPlayParticles};
  if (particle) particle->Play();
}

void WaterParticlesController::OnTriggerEnter(Collider& other) {
  constexpr float kFullSpeed = 20;
  const auto* tank = other.Object().Root().GetComponent<TankController>();
  if (!tank) return;
  ParticleSystem& spray = *GetComponent<ParticleSystem>();
  // The absolute value lets a reversing tank spray too. A velocity of 5 gives a quarter of
  // `defaultSpeed`, and 20 or more gives all of it.
  spray.startSpeed = defaultSpeed * std::min(1.f, std::abs(tank->Motion().velocity) / kFullSpeed);
  spray.Play();
}

void WaterParticlesController::OnTriggerExit(Collider&) { GetComponent<ParticleSystem>()->Stop(); }
