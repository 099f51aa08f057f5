/*
 * Plays background music on two looping sources that take turns. `PlayTrack` clears the source
 * whose turn it is, has `StopTracks` fade out the other, and schedules the new clip on the audio
 * clock. The fades are routines that write the source volumes frame by frame, scaled by the shared
 * `_volume`. `StopTracks` cancels all running fades, so a new fade-in may only be started after
 * it.
 */
#include "core/audio/music.h"

#include "engine/audio/audio.h"

namespace Framework {
namespace {

// Besides stopping, the source lets go of its clip.
void Silence(AudioSource& source) {
  source.Stop();
  source.clip = nullptr;
}

}  // namespace

// There is no player once the application quits, so each entry asks for it first.

float Music::Volume() { return Instance() ? Instance()->_volume : 0; }
bool Music::Mute() { return Instance() && Instance()->_mute; }
bool Music::Pause() { return Instance() && Instance()->_pause; }

void Music::SetVolume(float volume) {
  Music* music = Instance();
  if (!music) return;
  volume = Clamp01(volume);
  // The sources' volumes already contain the old master volume, so they are scaled by the ratio:
  // going from 0.5 to 0.25 gives 0.5, and a source at 0.3 drops to 0.15. An old volume of 0 cannot
  // be a divisor, so the new volume itself is the factor.
  const float factor = Approximately(music->_volume, 0) ? volume : volume / music->_volume;
  for (const auto& source : music->_sources) {
    source->volume = Approximately(source->volume, 0) ? factor : source->volume * factor;
  }
  music->_volume = volume;
}

void Music::SetMute(bool mute) {
  Music* music = Instance();
  if (!music) return;
  for (const auto& source : music->_sources) source->mute = mute;
  music->_mute = mute;
}

void Music::SetPause(bool pause) {
  Music* music = Instance();
  if (!music) return;
  music->_pause = pause;
  AudioSource& current = *music->_sources[music->_currentSource];
  pause ? current.Pause() : current.Play();
}

void Music::Play(const Asset<AudioClip>& clip, float volume, float fadeDuration, float delay) {
  if (Music* music = Instance())
    music->PlayTrack(clip, _volumeAdjust * volume, fadeDuration, delay);
}

void Music::Play(const Asset<AudioClip>& clip) { Play(clip, 1, 1, 0); }

void Music::Play(const Asset<AudioClip>& clip, float volume, float fadeDuration) {
  Play(clip, _volumeAdjust * volume, fadeDuration, 0);
}

// With a clip volume of 1 this passes 0.3 on, the next overload makes it 0.09, and the one with a
// delay 0.027, which is the level that reaches `PlayTrack`.
void Music::Play(const AudioClipInfo& clipInfo, float fadeDuration) {
  Play(clipInfo.Clip(), _volumeAdjust * clipInfo.Volume(), fadeDuration);
}

void Music::Play(const AudioClipInfo& clipInfo, float fadeDuration, float delay) {
  Play(clipInfo.Clip(), _volumeAdjust * clipInfo.Volume(), fadeDuration, delay);
}

void Music::Stop(float fadeDuration, float delay) {
  if (Music* music = Instance()) music->StopTracks(fadeDuration, delay);
}

void Music::OnCreated() {
  AutoCreateManager::OnCreated();
  for (auto& source : _sources) {
    source = &Object().AddComponent<AudioSource>();
    source->priority = 0;
    source->loop = true;
  }
}

void Music::PlayTrack(const Asset<AudioClip>& clip, float level, float fadeDuration, float delay) {
  // Even a delay of 0 becomes 0.25 seconds, so the start time given to `PlayScheduled` lies ahead
  // of the clock.
  delay = std::max(delay, MinDelay);
  _currentSource = (_currentSource + 1) % NumSources;
  AudioSource& next = *_sources[_currentSource];
  next.volume = 0;
  // This has to come before `StopTracks`, which passes over sources that are not playing;
  // otherwise the source about to be used would be faded out or given an end time as well.
  next.Stop();
  StopTracks(fadeDuration, delay);
  next.clip = clip;
  next.PlayScheduled(Audio::Now() + delay);
  if (fadeDuration > 0) {
    Start(Fade(&next, level, fadeDuration, delay));
  } else {
    // Without a fade the level is set now, although the clip starts only after the delay.
    next.volume = level * _volume;
  }
}

void Music::StopTracks(float fadeDuration, float delay) {
  // Ends earlier fades, so that no two of them write to the same source.
  StopAll();
  for (const auto& source : _sources) {
    if (!source->IsPlaying()) continue;
    if (fadeDuration == 0) return Silence(*source);
    Start(Fade(source, 0, fadeDuration, delay));
    // The end falls where the fade does: a fade of 1 second after a delay of 0.25 ends 1.25
    // seconds from now.
    source->SetScheduledEndTime(Audio::Now() + fadeDuration + delay);
  }
}

Routine Music::Fade(Ref<AudioSource> source, float target, float duration, float delay) {
  if (delay > 0) co_await RealSeconds{delay};
  const double start = Audio::Now();
  const float initial = source->volume;
  // Progress comes from the audio clock, so the fade's length does not depend on the frame rate.
  // From 0 to 0.3 over 1 second, the level at 0.25 seconds is 0.075. `_volume` is read anew each
  // frame, so a change during the fade takes effect.
  for (double passed; (passed = Audio::Now() - start) < duration; co_await NextFrame{}) {
    source->volume = Lerp(initial, target, passed / duration) * _volume;
  }
  // The loop stops without having reached the target exactly, and with a duration of 0 it does not
  // run at all.
  source->volume = target * _volume;
  // The exact comparison works because `StopTracks` passes a literal 0.
  if (target == 0) Silence(*source);
}

}  // namespace Framework
