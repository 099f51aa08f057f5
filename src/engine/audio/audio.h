#pragma once

#include <span>

#include "engine/audio/audio_source.h"

namespace engine {

// All that sounds in a world; a service. Sources run by the world's real time whether or not
// anybody hears them: only an `AudioDevice` makes them audible.
class Audio : public Tracked {
 public:
  Audio();

  // The audio clock, in seconds.
  static double Now() { return Time::Real().seconds; }

  float volume = 1;
  // Raised with the source, the clip and its volume whenever a sound begins or is scheduled.
  Event<const AudioSource&, const AudioClip&, float> Played;

  // Fills the next stretch of sound, left and right by turns.
  void Mix(std::span<float> stereo);

 private:
  friend class AudioSource;
  friend class AudioListener;

  void Advance();
  // Left and right.
  Vector2 GainOf(const AudioSource& source) const;
  static void MixVoice(const AudioSource& source, AudioSource::Voice& voice, Vector2 gain,
                       std::span<float> stereo);

  std::vector<AudioSource*> _sources;
  std::vector<AudioListener*> _listeners;
};

// Sends the current world's sound to the system. Without a sound device it says so and does
// nothing.
class AudioDevice : public Tracked {
 public:
  AudioDevice();
  AudioDevice(const AudioDevice&) = delete;
  ~AudioDevice() override;

 private:
  void Feed();

  uint32_t _device = 0;
  std::vector<float> _buffer;
};

}  // namespace engine
