#include "app/sound/sound.h"

#include "app/root/app_root.h"
#include "engine/audio/audio_source.h"

namespace App {

void PlayMusic(const Framework::AudioClipInfo& info, bool looping) {
  AudioSource& source = AppRoot::Get().Object().GetOrAddComponent<AudioSource>();
  source.Stop();
  source.mixerGroup = info.OutputAudioMixerGroup();
  source.clip = info.Clip();
  source.loop = looping;
  source.Play();
}

void PlayMenusMusic() { PlayMusic(AppRoot::Get().music.menus, true); }
void PlayBattleIntoMusic() { PlayMusic(AppRoot::Get().music.battleIntro, false); }
void PlayBattleOutroMusic() { PlayMusic(AppRoot::Get().music.battleOutro, false); }

}  // namespace App
