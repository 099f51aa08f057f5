#pragma once

#include "core/app/singleton.h"
#include "core/audio/audio_clip_info.h"

namespace Framework {

// Background music, fading from one track into the next. Times are seconds of the audio clock.
class Music final : public AutoCreateManager<Music> {
 public:
  static constexpr int NumSources = 2;
  static constexpr float MinDelay = 0.25f;

  static float Volume();
  static void SetVolume(float volume);
  static bool Mute();
  static void SetMute(bool mute);
  static bool Pause();
  static void SetPause(bool pause);

  // Each overload turns the volume down once more before it passes it on, so the shorter ones are
  // quieter.
  static void Play(const Asset<AudioClip>& clip, float volume, float fadeDuration, float delay);
  static void Play(const Asset<AudioClip>& clip);
  static void Play(const Asset<AudioClip>& clip, float volume, float fadeDuration = 1);
  static void Play(const AudioClipInfo& clipInfo, float fadeDuration = 1);
  static void Play(const AudioClipInfo& clipInfo, float fadeDuration, float delay);

  static void Stop(float fadeDuration = 1, float delay = 0);

 private:
  static constexpr float _volumeAdjust = 0.3f;

  void OnCreated() override;
  void PlayTrack(const Asset<AudioClip>& clip, float level, float fadeDuration, float delay);
  void StopTracks(float fadeDuration, float delay);
  Routine Fade(Ref<AudioSource> source, float target, float duration, float delay);

  std::array<Ref<AudioSource>, NumSources> _sources;
  int _currentSource = 0;
  float _volume = 1;
  bool _mute = false, _pause = false;
};

}  // namespace Framework
