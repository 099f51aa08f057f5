/*
 * Carries out what a map object does when a tank sets it off, and starts particle effects by named
 * operations. `RunEvent` starts a routine that waits out the delay and then calls the virtual
 * `RunMapEvent`, so an event class supplies just its effect. The tank is held as a `Ref` during
 * the wait and looked up afterwards. `ParticlePlayOnAnimation` works without that delay and
 * schedules its sounds on one shared source.
 */
#include "battle/scenery/map_events.h"

#include "engine/audio/audio.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(MapEvent);
REGISTER_COMPONENT(SetActiveMapEvent);
REGISTER_COMPONENT(DestroySelfMapEvent);
REGISTER_COMPONENT(ApplyForceMapEvent);
REGISTER_COMPONENT(ParticleMapEvent);
REGISTER_COMPONENT(ParticlePlayOnAnimation)
    .Operation("PlayByID", &ParticlePlayOnAnimation::PlayByID)
    .Operation("PlayByName", &ParticlePlayOnAnimation::PlayByName)
    .Operation("PlayShockParticleWithSound", &ParticlePlayOnAnimation::PlayShockParticleWithSound)
    .Operation("PlayShockParticleWithoutSound",
               &ParticlePlayOnAnimation::PlayShockParticleWithoutSound);

Routine MapEvent::RunEventRoutine(Ref<SceneObject> obj, float speed) {
  co_await Seconds{_delay};
  RunMapEvent(obj.Get(), speed);
}

void SetActiveMapEvent::RunMapEvent(SceneObject*, float) {
  if (_target) _target->SetActive(_active);
}

void ApplyForceMapEvent::RunMapEvent(SceneObject* obj, float speed) {
  if (!obj || !_object) return;
  // A kinematic body ignores forces, so it has to be released before the push.
  _object->isKinematic = false;
  // The added 1 gives a push even at speed 0: with a `_force` of length 3, speed 0 gives 3 and
  // speed 2 gives 63.
  _object->AddForceAtPosition(obj->Forward() * (speed * 10 + 1) * glm::length(_force),
                              _forcePosition);
}

void ParticleMapEvent::RunMapEvent(SceneObject*, float) {
  if (_particle) _particle->Play();
}

// `at` throws for an index outside the list.
void ParticlePlayOnAnimation::PlayByID(int id) { PlayWithSound(*Particles.at(id)); }

void ParticlePlayOnAnimation::PlayByName(std::string_view name) {
  for (const Ref<ParticleSystem>& particle : Particles) {
    if (particle->Object().name == name) PlayWithSound(*particle);
  }
}

void ParticlePlayOnAnimation::PlayShockParticleWithSound() {
  for (const Ref<ParticleSystem>& particle : Particles) PlayWithSound(*particle);
}

void ParticlePlayOnAnimation::PlayShockParticleWithoutSound() {
  for (const Ref<ParticleSystem>& particle : Particles) particle->Play();
}

void ParticlePlayOnAnimation::PlayWithSound(ParticleSystem& particle) {
  constexpr double kSoundDelay = 0.3;
  particle.Play();
  if (shouldPlayAudio) AudioSource->PlayScheduled(Audio::Now() + kSoundDelay);
}
