#pragma once

#include <array>

#include "core/audio/audio_clip_info.h"

// Plays a battle's sounds at their places; a service. It reuses a fixed set of audio sources, since
// a step that fires a shot must not allocate. The sources are destroyed with the scene.
class Voices {
 public:
  void Prepare();
  void Play(const Framework::AudioClipInfo& clip, Vector3 position);

 private:
  std::array<Ref<AudioSource>, 24> _sources;
  size_t _next = 0;
};
