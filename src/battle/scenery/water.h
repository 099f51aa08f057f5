#pragma once

#include "core/fwd.h"
#include "engine/audio/audio_source.h"
#include "engine/graphics/particle_system.h"
#include "engine/physics/collider.h"

// A surface of waves for its object's `MeshRenderer`: a grid of cells one unit apart, each pulled
// towards its neighbours.
class WaveWater final : public Component {
 public:
  int waterLength = 100, waterWidth = 100;  // Cells in x and z.
  float damping = 0.1f, waveSpeed = 10;
  // How much darker a trough of one unit is than the level; crests are lighter by as much.
  float shading = 0;

  // Raises a cell; one outside the grid is passed over.
  void MoveVertix(int x, int z, float amount);
  float HeightAt(int x, int z) const { return _vertices.at(IndexOf(x, z)).position.y; }

 private:
  void OnStart() override;
  void OnFrame() override;

  uint32_t IndexOf(int x, int z) const { return x * waterWidth + z; }
  void Pull(float seconds);

  std::vector<Vertex> _vertices;
  std::vector<float> _speeds;
  std::vector<uint32_t> _triangles;
  std::shared_ptr<Mesh> _waterMesh;
  FIELDS(waterLength, waterWidth, damping, waveSpeed, shading)
};

// Drops ripples into the `WaveWater` of its object.
class FakeWater final : public Component {
 public:
  float period = 1, magnitude = 5;

 private:
  void OnStart() override { Start(Wave()); }
  Routine Wave();

  FIELDS(period, magnitude)
};

// Now and then a wave breaks along a shore: one splash after the other, the last without a sound.
class WaveSplashParticle final : public Component {
  void OnCreated() override { _lastSplash = Time::Real(); }
  void OnFrame() override;
  Routine PlayEffect(float timeDelay, Ref<AudioSource> audioSource, Ref<ParticleSystem> particle);

  float _secondsToTrigger = 0, _delayToPlayParticles = 0;
  std::vector<Asset<AudioClip>> _waveSplashSounds;
  std::vector<Ref<AudioSource>> _waveSplashAudioSources;
  std::vector<Ref<ParticleSystem>> _waveSplashParticles;
  RealTime _lastSplash;
  FIELDS(_secondsToTrigger, _delayToPlayParticles, _waveSplashSounds, _waveSplashAudioSources,
         _waveSplashParticles)
};

// Plays its object's particles while a tank drives through its trigger.
class WaterParticlesController final : public Component, public IContactListener {
 public:
  float defaultSpeed = 1;  // The spray's speed for a tank at full speed.

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

  FIELDS(defaultSpeed)
};
