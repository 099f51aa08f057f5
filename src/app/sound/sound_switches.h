// Whether sounds and music play; stored on the device. While an ad silences the game, the "pre-ad"
// switches remember what the player wants, so whoever sets one for him sets both.
#pragma once

namespace App {

bool AudioEnabled();
void SetAudioEnabled(bool enabled);
bool MusicEnabled();
void SetMusicEnabled(bool enabled);
bool PreAdAudioEnabled();
void SetPreAdAudioEnabled(bool enabled);
bool PreAdMusicEnabled();
void SetPreAdMusicEnabled(bool enabled);
// These apply the stored switch to its mixer again.
void UpdateAudioEnabled();
void UpdateMusicEnabled();

// Call it at the start. What an ad has left switched off comes on again, and vibration begins to
// follow its switch.
void RestoreSoundSwitches();

}  // namespace App
