/*
 * Mixes the tracks into one stereo buffer and then limits the sum. `Add` takes each track's place
 * in its clip from `rendered`, so that moves on only after all tracks are added. The limiter's
 * gain and the heard gains carry over from one call to the next.
 */
#include "engine/audio/mixdown.h"

#include "engine/math/scalar.h"

namespace engine {

void Mixdown::Render(std::span<float> stereo) {
  std::ranges::fill(stereo, 0.f);
  for (Track& track : tracks) {
    // A track turned down to 0 is still added while its heard gain is not 0, so it fades out.
    if (track.gain != Vector2(0) || track.heardGain != Vector2(0)) Add(track, stereo);
  }
  rendered += static_cast<double>(stereo.size() / 2) / AudioClip::kSampleRate;
  Limit(stereo);
}

void Mixdown::Add(Track& track, std::span<float> stereo) const {
  constexpr float kGlide = 0.01f * AudioClip::kSampleRate;
  // Holds copies of both gains, so `heardGain` can be set for the next call before the loop.
  const auto gainAfter = [from = track.heardGain, to = track.gain](size_t count) {
    return Lerp(from, to, count / kGlide);
  };
  track.heardGain = gainAfter(stereo.size() / 2);
  const std::vector<float>& samples = track.clip->samples;
  // From second 1, with 0.5 s rendered at pitch 2, this is second 2 of the clip.
  double at = (track.from + rendered * track.pitch) * AudioClip::kSampleRate;
  for (size_t i = 0; i + 1 < stereo.size(); i += 2, at += track.pitch) {
    const auto index = TruncateToInt<size_t>(at);
    if (index >= samples.size() && !track.loops) break;
    // Position 7.25 takes three quarters of sample 7 and a quarter of sample 8.
    const float sample =
        Lerp(samples[index % samples.size()], samples[(index + 1) % samples.size()], at - index);
    const Vector2 gain = gainAfter(i / 2);
    stereo[i] += sample * gain.x;
    stereo[i + 1] += sample * gain.y;
  }
}

// Turns the whole mix down around a peak instead of cutting the peak off. The gain begins to fall a
// few milliseconds before it, and recovers slowly after it.
void Mixdown::Limit(std::span<float> stereo) {
  constexpr float kFall = 1 / (0.005f * AudioClip::kSampleRate),
                  kRecovery = 1 / (0.4f * AudioClip::kSampleRate);
  _allowedGains.resize(stereo.size() / 2);
  float allowed = 1;
  // Walks backwards, so that the allowed gain already slopes down ahead of a peak. A peak of 1.8
  // allows 0.5; anything up to the ceiling allows 1.
  for (size_t i = _allowedGains.size(); i-- > 0;) {
    const float peak = std::max({std::abs(stereo[2 * i]), std::abs(stereo[2 * i + 1]), kCeiling});
    _allowedGains[i] = allowed = std::min(allowed + kFall, kCeiling / peak);
  }
  for (size_t i = 0; i < _allowedGains.size(); ++i) {
    // Rising from 0.5 to 1 takes 0.2 s, and the gain never passes the allowed one.
    _limiterGain = std::min(_limiterGain + kRecovery, _allowedGains[i]);
    stereo[2 * i] *= _limiterGain;
    stereo[2 * i + 1] *= _limiterGain;
  }
}

}  // namespace engine
