/*
 * Keeps four on/off switches in the settings and applies two of them, sounds and music, to their
 * mixers by moving to a snapshot. A setter stores first and then turns to the mixer, so applying a
 * switch again is just setting the value it already has. The pre-ad pair is only stored, and is
 * read back when the switches are restored.
 */
#include "app/sound/sound_switches.h"

#include "app/sound/game_settings.h"
#include "core/device/haptic_feedback.h"
#include "core/fwd.h"
#include "engine/audio/audio.h"
#include "engine/audio/audio_mixer.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"

namespace App {
namespace {

constexpr const char *kAudio = "AudioEnabled", *kMusic = "MusicEnabled";
constexpr const char *kPreAdAudio = "PreAdAudioEnabled", *kPreAdMusic = "PreAdMusicEnabled";

// A switch that was never stored counts as on, since the default is 1.
bool IsOn(const char* key) { return Service<Settings>().GetInt(key, 1) == 1; }

void Store(const char* key, bool on) {
  // An unchanged value costs no save. A missing key already reads as on, so switching it on writes
  // nothing.
  if (IsOn(key) == on) return;
  Service<Settings>().SetInt(key, on);
  Service<Settings>().Save();
}

void Switch(const char* key, std::string_view mixerPath, bool on) {
  Store(key, on);
  if (const auto mixer = Service<Resources>().Load<AudioMixer>(mixerPath))
    mixer->TransitionTo(on ? "Snapshot" : "SnapshotMuted");
}

}  // namespace

bool AudioEnabled() { return IsOn(kAudio); }
void SetAudioEnabled(bool enabled) {
  Switch(kAudio, "audio/master", enabled);
  Service<Audio>().listenerPaused = !enabled;
}
bool MusicEnabled() { return IsOn(kMusic); }
void SetMusicEnabled(bool enabled) { Switch(kMusic, "audio/music", enabled); }
bool PreAdAudioEnabled() { return IsOn(kPreAdAudio); }
void SetPreAdAudioEnabled(bool enabled) { Store(kPreAdAudio, enabled); }
bool PreAdMusicEnabled() { return IsOn(kPreAdMusic); }
void SetPreAdMusicEnabled(bool enabled) { Store(kPreAdMusic, enabled); }
void UpdateAudioEnabled() { SetAudioEnabled(AudioEnabled()); }
void UpdateMusicEnabled() { SetMusicEnabled(MusicEnabled()); }

void RestoreSoundSwitches() {
  Service<HapticFeedback>().vibrationEnabled = GameSettings::VibrationEnabled;
  // Either switch is enough. With the sound stored as 0 and its pre-ad switch as 1, the sound
  // comes on and 1 is stored for it; with both at 0 it stays off.
  SetAudioEnabled(AudioEnabled() || PreAdAudioEnabled());
  SetMusicEnabled(MusicEnabled() || PreAdMusicEnabled());
}

}  // namespace App
