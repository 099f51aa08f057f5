/*
 * Works out how loud each playing voice is and feeds the result to the sound device. `Audio`
 * advances its sources in the Begin phase; in the End phase `Feed` has `Update` rebuild the track
 * list under the device's lock. Between those updates SDL's thread renders the list, and
 * `rendered` carries back how far it got.
 */
#include "engine/audio/audio.h"

#include <SDL.h>

#include "engine/audio/audio_mixer.h"

namespace engine {
namespace {

// Voices beyond this number keep their tracks at a gain of 0, so their positions still move on.
constexpr int kMostVoices = 32;

void RenderForDevice(void* mixdown, Uint8* bytes, int length) {
  // SDL counts bytes, the span counts floats: 1024 stereo samples are 8192 bytes, or 2048 floats.
  static_cast<Mixdown*>(mixdown)->Render({reinterpret_cast<float*>(bytes), length / sizeof(float)});
}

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
  // Full up to `minDistance`, then in inverse proportion: with a minimum of 1, a distance of 4
  // gives 0.25.
  const float falloff = distance <= source.minDistance   ? 1
                        : distance >= source.maxDistance ? 0
                                                         : source.minDistance / distance;
  // Ranges from -0.7 to 0.7. A source fully to the right leaves 0.3 for the left ear, while the
  // right one stays at 1.
  const float side = 0.7f * glm::dot(Normalized(offset), ear.Right());
  return Lerp(flat, flat * falloff * Vector2(std::min(1.f, 1 - side), std::min(1.f, 1 + side)),
              source.spatialBlend);
}

void Audio::Update(Mixdown& mixdown) {
  _isMixed = true;
  // Lower numbers get their voices first. Being stable, the sort keeps equal ones from swapping
  // places between updates.
  std::ranges::stable_sort(_sources, {}, &AudioSource::priority);
  int heard = 0;
  for (AudioSource* source : _sources) {
    if (listenerPaused || !source->IsPlaying()) continue;
    const Vector2 gain = GainOf(*source);
    for (AudioSource::Voice& voice : source->_voices) {
      if (voice.start > Now() || voice.clip->samples.empty()) continue;
      const auto played = std::ranges::find_if(mixdown.tracks, [&](const Mixdown::Track& track) {
        return track.source == source && track.start == voice.start && track.clip == voice.clip;
      });
      // Silent sources do not use up a voice, since `heard` is not counted for them.
      const bool audible = gain != Vector2(0) && heard++ < kMostVoices;
      const Vector2 target = audible ? gain * voice.volume : Vector2(0);
      // A voice that has played before but has no track, as after a pause, rises from 0; a new one
      // begins at its full gain.
      Vector2 heardGain = voice.mixed > 0 ? Vector2(0) : target;
      if (played != mixdown.tracks.end()) {
        voice.mixed += mixdown.rendered * played->pitch;
        // The zero left behind marks the old track as taken over, so the loop below does not fade
        // it out as well.
        heardGain = std::exchange(played->heardGain, Vector2(0));
      }
      _nextTracks.push_back({.source = source,
                             .start = voice.start,
                             .clip = voice.clip,
                             .from = voice.mixed,
                             .pitch = std::abs(source->pitch),
                             .gain = target,
                             .heardGain = heardGain,
                             .loops = source->loop && !voice.oneShot});
    }
  }
  // What has stopped fades out, too.
  for (Mixdown::Track& track : mixdown.tracks) {
    if (track.heardGain == Vector2(0)) continue;
    track.from += mixdown.rendered * track.pitch;
    track.gain = Vector2(0);
    _nextTracks.push_back(std::move(track));
  }
  mixdown.tracks.swap(_nextTracks);
  mixdown.rendered = 0;
  _nextTracks.clear();
}

AudioDevice::AudioDevice() {
  const SDL_AudioSpec format{.freq = AudioClip::kSampleRate,
                             .format = AUDIO_F32SYS,
                             .channels = 2,
                             .samples = 1024,
                             .callback = RenderForDevice,
                             .userdata = &_mixdown};
  // SDL may change nothing about the format here, so it converts for the hardware if need be and
  // `Render` can count on stereo floats.
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0)
    _device = SDL_OpenAudioDevice(nullptr, 0, &format, nullptr, 0);
  if (_device == 0) {
    Log::Warning("There is no sound: {}", SDL_GetError());
    return;
  }
  // SDL opens devices paused; this starts the callback.
  SDL_PauseAudioDevice(_device, 0);
  World::Current().On(Phase::End).Bind(this, &AudioDevice::Feed);
  World::Current().PauseChanged.Bind(this, &AudioDevice::Pause);
}

AudioDevice::~AudioDevice() {
  // Waits for the callback to end, which must happen before `_mixdown` is destroyed.
  if (_device != 0) SDL_CloseAudioDevice(_device);
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void AudioDevice::Feed() {
  SDL_LockAudioDevice(_device);
  Service<Audio>().Update(_mixdown);
  SDL_UnlockAudioDevice(_device);
}

void AudioDevice::Pause(bool paused) { SDL_PauseAudioDevice(_device, paused); }

}  // namespace engine
