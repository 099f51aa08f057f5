/*
 * Keeps a list of voices, one for each sound in progress. `Begin` adds them, `Advance` moves their
 * clocks and drops those that have ended, and `Stop` clears the list. Sources and listeners enter
 * themselves in lists of the `Audio` service while they are enabled.
 */
#include "engine/audio/audio_source.h"

#include "engine/audio/audio.h"
#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(AudioSource)
    .Operation("Play", &AudioSource::Play)
    .Operation("Stop", &AudioSource::Stop);
REGISTER_COMPONENT(AudioListener);

void AudioSource::OnEnabled() {
  Service<Audio>()._sources.push_back(this);
  if (playOnEnable) Play();
}

void AudioSource::OnDisabled() {
  std::erase(Service<Audio>()._sources, this);
  Stop();
}

void AudioSource::Play() {
  // A paused source that still has voices just goes on with them; otherwise the clip starts anew.
  if (std::exchange(_paused, false) && !_voices.empty()) return;
  PlayScheduled(Audio::Now());
}

void AudioSource::PlayScheduled(double time) {
  // The clip's former voice goes even if `Begin` then refuses the new one. One-shots play on.
  std::erase_if(_voices, [](const Voice& voice) { return !voice.oneShot; });
  _paused = false;
  Begin({.clip = clip.Get(), .start = time});
}

void AudioSource::SetScheduledEndTime(double time) {
  for (Voice& voice : _voices) {
    if (!voice.oneShot) voice.end = time;
  }
}

void AudioSource::Pause() { _paused = true; }

void AudioSource::Stop() {
  _voices.clear();
  _paused = false;
}

void AudioSource::PlayOneShot(const Asset<AudioClip>& oneShot, float volumeScale) {
  Begin({.clip = oneShot.Get(), .oneShot = true, .volume = volumeScale, .start = Audio::Now()});
}

void AudioSource::Begin(Voice voice) {
  if (!voice.clip || voice.clip->IsDiscarded() || !IsActiveAndEnabled()) return;
  _voices.push_back(voice);
  // Raised at once, even when the start lies ahead.
  Service<Audio>().Played.Raise(*this, *voice.clip, volume * voice.volume);
}

void AudioSource::Advance(double now, double seconds) {
  if (_paused) return;
  // Counts just the time since the start: with `now` 10, a start of 9.99 and a step of 0.02, 0.01
  // s is added, times the pitch.
  for (Voice& voice : _voices)
    voice.played += Clamp(now - voice.start, 0, seconds) * std::abs(pitch);
  const bool isHeard = Service<Audio>().IsHeard();
  std::erase_if(_voices, [&](const Voice& voice) {
    const double played = isHeard ? voice.mixed : voice.played;
    // The end time cuts looping voices too, and a one-shot ends with its clip even if the source
    // loops.
    return now >= voice.end || (played >= voice.clip->Length() && (voice.oneShot || !loop));
  });
}

void AudioListener::OnEnabled() { Service<Audio>()._listeners.push_back(this); }

void AudioListener::OnDisabled() { std::erase(Service<Audio>()._listeners, this); }

}  // namespace engine
