#pragma once

#include <limits>
#include <vector>

#include "engine/audio/audio_clip.h"
#include "engine/storage/asset.h"

namespace engine {

// Plays one clip, and any number of one-shots over it. It falls silent when it is disabled.
class AudioSource final : public Component {
 public:
  Asset<AudioClip> clip;
  float volume = 1, pitch = 1;
  bool mute = false, loop = false, playOnEnable = false;
  // When too many sound at once, the higher numbers are left out.
  int priority = 128;
  // 0 sounds the same everywhere; 1 comes from the object, fading between the two distances.
  float spatialBlend = 0, minDistance = 10, maxDistance = 500;
  // See audio_mixer.h.
  std::string mixerGroup;

  // From the start, or from where it was paused.
  void Play();
  // Both take a time of `Audio::Now`.
  void PlayScheduled(double time);
  void SetScheduledEndTime(double time);
  void Pause();
  // Ends the one-shots too.
  void Stop();
  // Also while it waits for its scheduled start.
  bool IsPlaying() const { return !_paused && !_voices.empty(); }

  void PlayOneShot(const Asset<AudioClip>& oneShot, float volumeScale = 1);

 private:
  friend class Audio;

  struct Voice {
    std::shared_ptr<AudioClip> clip;
    bool oneShot = false;
    float volume = 1;
    double start = 0, end = std::numeric_limits<double>::infinity();
    // In seconds of the clip: how far the clock has come, and how far the mix, which runs ahead.
    double played = 0, mixed = 0;
  };

  void OnEnabled() override;
  void OnDisabled() override;
  void Begin(Voice voice);
  void Advance(double now, double seconds);

  std::vector<Voice> _voices;
  bool _paused = false;
  FIELDS(clip, volume, pitch, mute, loop, playOnEnable, priority, spatialBlend, minDistance,
         maxDistance, mixerGroup)
};

// Where positioned sounds are heard from; the one enabled last counts.
class AudioListener final : public Component {
  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace engine
