/*
 * Plays all music through one AudioSource on the application's root, so a new piece replaces the
 * old one. Volume changes first stop the named fade, which would otherwise overwrite them.
 */
#include "app/sound/sound.h"

#include "app/root/app_root.h"
#include "engine/audio/audio_source.h"

namespace App {
namespace {

constexpr std::string_view kMusicFade = "FadeMusicVolume";

AudioSource& MusicSource() { return AppRoot::Get().Object().GetOrAddComponent<AudioSource>(); }

Routine FadeMusicVolumeInternal(float volumeTarget, float step) {
  const float start = MusicSource().volume;
  // The step is both the share of the way and the seconds between changes, so a fade takes about
  // one second: 0.1 gives ten steps. The small subtraction keeps rounding errors from adding an
  // eleventh. A step of 0 or less jumps straight to the target.
  const int steps = step > 0 ? CeilToInt(1 / step - 0.001f) : 1;
  for (int done = 1; done < steps; ++done) {
    MusicSource().volume = std::lerp(start, volumeTarget, done * step);
    co_await Seconds{step};
  }
  MusicSource().volume = volumeTarget;
}

}  // namespace

void PlayMusic(const Framework::AudioClipInfo& info, bool looping) {
  AudioSource& source = MusicSource();
  // A loop that is already playing goes on without starting over.
  if (looping && source.loop && source.IsPlaying() && source.clip.Get() == info.Clip().Get())
    return;
  source.Stop();
  source.mixerGroup = info.OutputAudioMixerGroup();
  source.clip = info.Clip();
  source.loop = looping;
  source.Play();
}

void PlayMenusMusic() { PlayMusic(AppRoot::Get().music.menus, true); }
void PlayBattleIntoMusic() { PlayMusic(AppRoot::Get().music.battleIntro, false); }
void PlayBattleOutroMusic() { PlayMusic(AppRoot::Get().music.battleOutro, false); }

void ChangeMusicVolume(float volume) {
  AppRoot::Get().Stop(kMusicFade);
  MusicSource().volume = volume;
}

void FadeMusicVolumeTo(float volumeTarget, float step) {
  AppRoot::Get().Stop(kMusicFade);
  AppRoot::Get().Start(kMusicFade, FadeMusicVolumeInternal(volumeTarget, step));
}

}  // namespace App
