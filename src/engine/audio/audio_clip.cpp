/*
 * Turns the bytes of a sound file into single-channel float samples at the clip's rate. `Decode`
 * sends WAV files through SDL's loader and converter, and anything else through `Synthesize`,
 * which reads a recipe, checks and measures all its tones, and only then adds them into one
 * buffer. Errors from either are passed on in place of a clip.
 */
#include "engine/audio/audio_clip.h"

#include <SDL_audio.h>

#include "engine/base/scope_exit.h"
#include "engine/fields/mapping.h"
#include "engine/math/random.h"

namespace engine {
namespace {

using Samples = std::vector<float>;

// In seconds. It bounds the buffer to 5,292,000 samples.
constexpr float kLongestRecipe = 120;

enum class Wave { Sine, Triangle, Square, Saw, Noise };

struct Tone {
  Wave wave = Wave::Sine;
  float start = 0, length = 0.2f, frequency = 440;
  std::optional<float> endFrequency;
  float volume = 0.5f, attack = 0.005f, decay = 2;
  FIELDS(wave, start, length, frequency, endFrequency, volume, attack, decay)
};

struct Recipe {
  std::vector<Tone> tones;
  FIELDS(tones)
};

// `phase` is the share of a turn, 0 to 1. The triangle goes from -1 at 0 up to 1 at 0.5 and back.
float Shape(Wave wave, float phase) {
  switch (wave) {
    case Wave::Triangle:
      return 1 - 4 * std::abs(phase - 0.5f);
    case Wave::Square:
      return phase < 0.5f ? 1 : -1;
    case Wave::Saw:
      return 2 * phase - 1;
    default:
      return std::sin(2 * kPi * phase);
  }
}

size_t SamplesIn(float seconds) { return RoundToInt(seconds * AudioClip::kSampleRate); }

void AddTone(const Tone& tone, std::span<float> samples) {
  const size_t first = SamplesIn(tone.start), count = SamplesIn(tone.length);
  // Seeded from the tone's own place and length, so a recipe sounds the same each time it is
  // loaded.
  Random random(static_cast<int>(first + count));
  float phase = 0, noise = 0;
  // Noise goes through a low-pass filter, and is raised by what that takes away.
  const auto nextNoise = [&](float turn) {
    // The lower bound keeps the root below from being 0. At 441 Hz `turn` is 0.01 and `pass`
    // 0.063, so the noise is raised about four times; from about 7,019 Hz up it is not filtered.
    const float pass = Clamp(2 * kPi * turn, 1e-4f, 1);
    noise = Lerp(noise, random.Range(-1.f, 1.f), pass);
    return noise / std::sqrt(pass);
  };
  for (size_t i = 0; i < count; ++i) {
    const float t = static_cast<float>(i) / count;
    const float turn = Lerp(tone.frequency, tone.endFrequency.value_or(tone.frequency), t) /
                       AudioClip::kSampleRate;
    // Adding up turns, rather than multiplying time by frequency, keeps the wave unbroken while
    // the frequency slides.
    phase = Repeat(phase + turn, 1);
    const float value = tone.wave == Wave::Noise ? nextNoise(turn) : Shape(tone.wave, phase);
    const float rise = tone.attack > 0 ? Clamp01(t * tone.length / tone.attack) : 1;
    samples[first + i] += value * tone.volume * rise * std::pow(1 - t, tone.decay);
  }
}

Expected<Samples> Synthesize(std::string_view text, std::string_view file) {
  Recipe recipe;
  if (const Expected<> read = ReadOwnFile(recipe, text, file); !read)
    return std::unexpected(read.error());

  size_t length = 0;
  for (const Tone& tone : recipe.tones) {
    // `AddTone` writes without checking bounds: a negative start or length would become a huge
    // `size_t`. A negative decay would make the tone grow.
    if (tone.start < 0 || tone.length < 0 || tone.decay < 0 ||
        tone.start + tone.length > kLongestRecipe) {
      return Failure("A tone must fade, and lie within the first {} seconds", kLongestRecipe);
    }
    // Rounds both parts separately, as `AddTone` does. Rounding the sum could fall short: 1.6 and
    // 1.6 samples take 2 + 2 = 4, but their sum rounds to 3.
    length = std::max(length, SamplesIn(tone.start) + SamplesIn(tone.length));
  }
  Samples samples(length);
  for (const Tone& tone : recipe.tones) AddTone(tone, samples);
  return samples;
}

Expected<Samples> DecodeWav(std::string_view bytes) {
  SDL_AudioSpec format;
  Uint8* data = nullptr;
  Uint32 size = 0;
  if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), TruncateToInt(bytes.size())), 1, &format,
                      &data, &size)) {
    return Failure("{}", SDL_GetError());
  }
  SDL_AudioStream* stream = SDL_NewAudioStream(format.format, format.channels, format.freq,
                                               AUDIO_F32SYS, 1, AudioClip::kSampleRate);
  // Set up ahead of the checks, so that the early return frees the WAV data too.
  ScopeExit release([&] {
    SDL_FreeAudioStream(stream);
    SDL_FreeWAV(data);
  });
  // The flush makes the converter give out the last samples it holds back.
  if (!stream || SDL_AudioStreamPut(stream, data, size) != 0 || SDL_AudioStreamFlush(stream) != 0) {
    return Failure("{}", SDL_GetError());
  }
  Samples samples(SDL_AudioStreamAvailable(stream) / sizeof(float));
  SDL_AudioStreamGet(stream, samples.data(), samples.size() * sizeof(float));
  return samples;
}

}  // namespace

Expected<std::shared_ptr<AudioClip>> AudioClip::Decode(std::string_view bytes,
                                                       std::string_view file) {
  Expected<Samples> samples = file.ends_with(".wav") ? DecodeWav(bytes) : Synthesize(bytes, file);
  if (!samples) return std::unexpected(samples.error());
  return std::make_shared<AudioClip>(std::move(*samples));
}

}  // namespace engine
