#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/audio/audio_clip.h"
#include "engine/math/vectors.h"

namespace engine {

// What is to be heard, as the last frame has left it. It needs no world, so the sound device's own
// thread can play on from it however long the next frame takes.
class Mixdown {
 public:
  // No sample is louder than this.
  static constexpr float kCeiling = 0.9f;

  struct Track {
    // With the clip, these tell which voice it plays. The source is only compared.
    const void* source = nullptr;
    double start = 0;

    std::shared_ptr<const AudioClip> clip;
    double from = 0, pitch = 1;     // `from` is in seconds of the clip.
    Vector2 gain{0}, heardGain{0};  // The heard one glides to the other, since a jump crackles.
    bool loops = false;
  };

  // Fills the next stretch of sound, left and right by turns.
  void Render(std::span<float> stereo);

  std::vector<Track> tracks;
  // The seconds that have been rendered of these tracks.
  double rendered = 0;

 private:
  void Add(Track& track, std::span<float> stereo) const;
  void Limit(std::span<float> stereo);

  float _limiterGain = 1;
  std::vector<float> _allowedGains;
};

}  // namespace engine
