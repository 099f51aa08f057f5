#pragma once

namespace Framework {
class AudioClipInfo;
}

namespace App {

// From its start, in the place of what plays.
void PlayMusic(const Framework::AudioClipInfo& info, bool looping);
void PlayMenusMusic();
void PlayBattleIntoMusic();
void PlayBattleOutroMusic();

}  // namespace App
