// A sound, from a WAV file or from a JSON recipe of tones that are added up:
//
//   {"tones": [{"wave": "Sine", "start": 0, "length": 0.2, "frequency": 440, "endFrequency": 880,
//               "volume": 0.5, "attack": 0.005, "decay": 2}]}
//
// Waves are Sine, Triangle, Square, Saw and Noise, whose frequency is its brightness. A tone fades
// with (1 - t)^decay, so a decay and an attack of 0 make one that can loop.
#pragma once

#include <vector>

#include "engine/storage/resources.h"

namespace engine {

class AudioClip : public Resource {
 public:
  static constexpr int kSampleRate = 44'100;
  static constexpr std::array kExtensions{".wav", ".json"};
  static Expected<std::shared_ptr<AudioClip>> Decode(std::string_view bytes, std::string_view file);

  explicit AudioClip(std::vector<float> samples) : samples(std::move(samples)) {}

  // In seconds.
  float Length() const { return static_cast<float>(samples.size()) / kSampleRate; }

  const std::vector<float> samples;  // One channel, -1 to 1.

  // A discarded clip is not started again. Its samples stay, since the mixer may be reading them.
  void Discard() override { _discarded = true; }
  bool IsDiscarded() const { return _discarded; }

 private:
  bool _discarded = false;
};

}  // namespace engine
