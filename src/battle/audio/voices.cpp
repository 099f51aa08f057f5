/*
 * Plays sounds at their places on 24 sources taken in turn: the 25th sound gets the first source
 * again and cuts off whatever still plays there.
 */
#include "battle/audio/voices.h"

#include "engine/math/random.h"

void Voices::Prepare() {
  // The camera, which listens, stands well behind its tank.
  constexpr float kEarshot = 18;
  constexpr size_t kLongestGroup = 63;
  // The first source stands for all, as they are created together. Once they are gone with their
  // scene, the next call makes a new set.
  if (_sources.front()) return;
  SceneObject& all = World::Current().Create("Voices");
  for (Ref<AudioSource>& source : _sources) {
    source = &all.AddChild("Voice").AddComponent<AudioSource>();
    source->spatialBlend = 1;
    source->minDistance = kEarshot;
    // Group names of up to 63 characters then fit without an allocation in `Play`.
    source->mixerGroup.reserve(kLongestGroup);
  }
}

void Voices::Play(const Framework::AudioClipInfo& clip, Vector3 position) {
  Prepare();
  AudioSource& source = *_sources[_next++ % _sources.size()];
  source.Stop();
  source.Object().SetPosition(position);
  source.mixerGroup = clip.OutputAudioMixerGroup();
  source.pitch = Random::Shared().Range(0.93f, 1.07f);  // No two shots sound quite the same.
  source.PlayOneShot(clip.Clip(), clip.Volume());
}
