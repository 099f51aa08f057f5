#pragma once

namespace Framework {
class AudioClipInfo;
}

namespace App {

// From its start, in the place of what plays. Music that loops already plays on.
void PlayMusic(const Framework::AudioClipInfo& info, bool looping);
void PlayMenusMusic();
void PlayBattleIntoMusic();
void PlayBattleOutroMusic();

// The volume goes from 0 to 1. Each of these ends a fade that is under way.
void ChangeMusicVolume(float volume);
// Moves the volume by the share `step` of the way every `step` seconds, so a fade takes one second.
void FadeMusicVolumeTo(float volumeTarget, float step);

}  // namespace App
