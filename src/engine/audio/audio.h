#pragma once

#include <span>

#include "engine/audio/audio_source.h"
#include "engine/audio/mixdown.h"

namespace engine {

// All that sounds in a world; a service. Sources run whether or not anybody hears them: only an
// `AudioDevice` makes them audible.
class Audio : public Tracked {
 public:
  Audio();

  // The audio clock, in seconds.
  static double Now() { return Time::Real().seconds; }

  float volume = 1;
  // While the listener is paused nothing is mixed. Loops go on from where they were afterwards.
  bool listenerPaused = false;
  // Raised with the source, the clip and its volume whenever a sound begins or is scheduled.
  Event<const AudioSource&, const AudioClip&, float> Played;

  // Takes note of how far the mixdown has played, and gives it what is to be heard from now on.
  void Update(Mixdown& mixdown);
  // If so, a sound ends when the mixdown has played it, however slow the frames are. If not, the
  // world's real time decides.
  bool IsHeard() const { return _isMixed && !listenerPaused; }

 private:
  friend class AudioSource;
  friend class AudioListener;

  void Advance();
  // Left and right.
  Vector2 GainOf(const AudioSource& source) const;

  std::vector<AudioSource*> _sources;
  std::vector<AudioListener*> _listeners;
  std::vector<Mixdown::Track> _nextTracks;
  bool _isMixed = false;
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
  void Pause(bool paused);

  uint32_t _device = 0;
  // The device's thread renders it, so the world touches it only under the device's lock.
  Mixdown _mixdown;
};

}  // namespace engine
