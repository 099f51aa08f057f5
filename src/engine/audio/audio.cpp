#include "engine/audio/audio.h"

#include <SDL.h>

#include "engine/audio/audio_mixer.h"

namespace engine {
namespace {

constexpr int kMostVoices = 32;
// What waits in the device's queue must outlast a slow frame.
constexpr float kQueuedSeconds = 0.07f;

}  // namespace

Audio::Audio() { World::Current().On(Phase::Begin).Bind(this, &Audio::Advance); }

void Audio::Advance() {
  for (AudioSource* source : _sources) source->Advance(Now(), Time::UnscaledDeltaTime());
}

Vector2 Audio::GainOf(const AudioSource& source) const {
  if (source.mute) return Vector2(0);
  const Vector2 flat(volume * source.volume * AudioMixer::VolumeOf(source.mixerGroup));
  if (_listeners.empty() || source.spatialBlend <= 0) return flat;

  const SceneObject& ear = _listeners.back()->Object();
  const Vector3 offset = source.Object().Position() - ear.Position();
  const float distance = glm::length(offset);
  const float falloff = distance <= source.minDistance   ? 1
                        : distance >= source.maxDistance ? 0
                                                         : source.minDistance / distance;
  const float side = 0.7f * glm::dot(Normalized(offset), ear.Right());
  return Lerp(flat, flat * falloff * Vector2(std::min(1.f, 1 - side), std::min(1.f, 1 + side)),
              source.spatialBlend);
}

void Audio::Mix(std::span<float> stereo) {
  std::ranges::fill(stereo, 0.f);
  std::ranges::stable_sort(_sources, {}, &AudioSource::priority);
  int heard = 0;
  for (AudioSource* source : _sources) {
    if (!source->IsPlaying()) continue;
    const Vector2 gain = GainOf(*source);
    for (AudioSource::Voice& voice : source->_voices) {
      if (voice.start > Now() || voice.clip->samples.empty()) continue;
      const bool audible = gain != Vector2(0) && heard++ < kMostVoices;
      MixVoice(*source, voice, audible ? gain * voice.volume : Vector2(0), stereo);
    }
  }
  for (float& sample : stereo) sample = Clamp(sample, -1, 1);
}

void Audio::MixVoice(const AudioSource& source, AudioSource::Voice& voice, Vector2 gain,
                     std::span<float> stereo) {
  const std::vector<float>& samples = voice.clip->samples;
  const double step = std::abs(source.pitch);
  double at = voice.mixed * AudioClip::kSampleRate;
  voice.mixed += step * (stereo.size() / 2) / AudioClip::kSampleRate;
  if (gain == Vector2(0)) return;
  for (size_t i = 0; i + 1 < stereo.size(); i += 2, at += step) {
    const auto index = TruncateToInt<size_t>(at);
    if (index >= samples.size() && (voice.oneShot || !source.loop)) break;
    const float sample =
        Lerp(samples[index % samples.size()], samples[(index + 1) % samples.size()], at - index);
    stereo[i] += sample * gain.x;
    stereo[i + 1] += sample * gain.y;
  }
}

AudioDevice::AudioDevice() {
  const SDL_AudioSpec format{
      .freq = AudioClip::kSampleRate, .format = AUDIO_F32SYS, .channels = 2, .samples = 512};
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0)
    _device = SDL_OpenAudioDevice(nullptr, 0, &format, nullptr, 0);
  if (_device == 0) {
    Log::Warning("There is no sound: {}", SDL_GetError());
    return;
  }
  SDL_PauseAudioDevice(_device, 0);
  World::Current().On(Phase::End).Bind(this, &AudioDevice::Feed);
}

AudioDevice::~AudioDevice() {
  if (_device != 0) SDL_CloseAudioDevice(_device);
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void AudioDevice::Feed() {
  const int queued = SDL_GetQueuedAudioSize(_device) / (2 * sizeof(float));
  const int wanted = static_cast<int>(kQueuedSeconds * AudioClip::kSampleRate) - queued;
  if (wanted <= 0 || World::Current().IsPaused()) return;
  _buffer.resize(2 * wanted);
  Service<Audio>().Mix(_buffer);
  SDL_QueueAudio(_device, _buffer.data(), _buffer.size() * sizeof(float));
}

}  // namespace engine
