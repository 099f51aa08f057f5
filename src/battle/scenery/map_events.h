// What a `MapEventTrigger` can set off.
#pragma once

#include "core/fwd.h"
#include "engine/audio/audio_source.h"
#include "engine/graphics/particle_system.h"
#include "engine/physics/rigidbody.h"

class MapEvent : public Component {
 public:
  // Runs the event after `_delay`, unless this object is destroyed before.
  void RunEvent(SceneObject& obj, float speed) { Start(RunEventRoutine(&obj, speed)); }

 private:
  Routine RunEventRoutine(Ref<SceneObject> obj, float speed);
  // `obj` is the tank; null if it was destroyed during the delay.
  virtual void RunMapEvent(SceneObject* obj, float speed) = 0;

  float _delay = 0;
  FIELDS(_delay)
};

class SetActiveMapEvent final : public MapEvent {
  void RunMapEvent(SceneObject*, float) override;

  Ref<SceneObject> _target;
  bool _active = false;
  FIELDS_AND(MapEvent, _target, _active)
};

class DestroySelfMapEvent final : public MapEvent {
  void RunMapEvent(SceneObject*, float) override { Object().Destroy(); }
};

// Pushes a body the way the tank drives; the faster it is, the harder.
class ApplyForceMapEvent final : public MapEvent {
  void RunMapEvent(SceneObject* obj, float speed) override;

  Ref<Rigidbody> _object;
  Vector3 _forcePosition{0};  // In the world.
  Vector3 _force{0};          // Only its length counts.
  FIELDS_AND(MapEvent, _object, _forcePosition, _force)
};

class ParticleMapEvent final : public MapEvent {
  void RunMapEvent(SceneObject*, float) override;

  Ref<ParticleSystem> _particle;
  FIELDS_AND(MapEvent, _particle)
};

// Effects that a map's animations can start. The sound follows a moment after the particles.
class ParticlePlayOnAnimation final : public Component {
 public:
  void PlayByID(int id);
  void PlayByName(std::string_view name);
  void PlayShockParticleWithSound();
  void PlayShockParticleWithoutSound();

  std::vector<Ref<ParticleSystem>> Particles;
  Ref<engine::AudioSource> AudioSource;
  bool shouldPlayAudio = false;

 private:
  void PlayWithSound(ParticleSystem& particle);

  FIELDS(Particles, AudioSource, shouldPlayAudio)
};
