/*
 * Plays the ambient and mechanical sounds of a map. Thunder, boats and the random player run as
 * endless routines that alternate waiting and playing, started in `OnStart`. The machine and
 * lateral sounds are driven from outside through their operations, the latter fading its volume
 * frame by frame. `PlayClip` is the common way to change a clip: it stops the source, swaps the
 * clip and plays again.
 */
#include "battle/scenery/scene_sounds.h"

#include "core/random/random_picks.h"
#include "engine/audio/audio_mixer.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(ThunderSounds);
REGISTER_COMPONENT(BoatSounds);
REGISTER_COMPONENT(RandomAudioPlayer);
REGISTER_COMPONENT(MachineUpDownSound)
    .Operation("PlayDownShort", &MachineUpDownSound::PlayDownShort)
    .Operation("PlayDownLong", &MachineUpDownSound::PlayDownLong)
    .Operation("PlayUpShort", &MachineUpDownSound::PlayUpShort)
    .Operation("PlayUpLong", &MachineUpDownSound::PlayUpLong)
    .Operation("PlayBeep", &MachineUpDownSound::PlayBeep)
    .Operation("Stop", &MachineUpDownSound::Stop);
REGISTER_COMPONENT(LateralSound)
    .Operation("PlayLateral", &LateralSound::PlayLateral)
    .Operation("Stop", &LateralSound::Stop);
REGISTER_COMPONENT(PlaySoundOnStart);

namespace {

void PlayClip(AudioSource& source, const Asset<AudioClip>& clip) {
  source.Stop();
  source.clip = clip;
  source.Play();
}

// The player's switch mutes this mixer.
bool IsSoundOn() { return AudioMixer::VolumeOf("audio/master") > 0; }

}  // namespace

Routine ThunderSounds::Rumble() {
  const int count = static_cast<int>(_thunderSounds.size());
  // Leaves before the loop, which would otherwise index an empty list.
  if (count == 0) co_return;
  for (int index = 0;;) {
    PlayClip(*GetComponent<AudioSource>(), _thunderSounds[index]);
    co_await RealSeconds{Random::Shared().Range(_minThunderStart, _maxThunderStart)};
    const int drawn = Random::Shared().Range(0, count);
    index = drawn == index ? std::min(drawn + 1, count - 1) : drawn;
  }
}

Routine BoatSounds::Hoot() {
  // The wait comes before the clip, so nothing is heard at the start. One second is added to the
  // whole number drawn: 3 becomes a wait of 4.
  while (!_boatSounds.empty()) {
    // More than so many whole seconds.
    co_await RealSeconds{Random::Shared().Range(_secondstoTriggerMin, _secondsToTriggerMax) + 1.0};
    PlayClip(*GetComponent<AudioSource>(), RandomElementUsing(_boatSounds, Random::Shared()));
  }
}

void RandomAudioPlayer::OnStart() {
  if (_audioClips.empty()) return;
  // Both channels share `_last`, so neither repeats what the other has just started.
  Start(PlayOn(_audioSource1));
  Start(PlayOn(_audioSource2));
}

Routine RandomAudioPlayer::PlayOn(Ref<AudioSource> source) {
  const int count = static_cast<int>(_audioClips.size());
  while (true) {
    co_await Seconds{Random::Shared().Range(15.f, 30.f)};
    // Checked after the wait, so that it reflects the switch at the moment of playing. Returning
    // ends this channel for good.
    if (!source || !IsSoundOn()) co_return;
    // Steps 1 to `count` - 1 places onwards and wraps around, which cannot land on the same clip:
    // with 4 clips, last 3 and a step of 2, 5 % 4 gives 1.
    _last = _last < 0 ? Random::Shared().Range(0, count)
                      : (_last + Random::Shared().Range(1, count)) % count;
    PlayClip(*source, _audioClips[_last]);
  }
}

void MachineUpDownSound::Play(const Asset<AudioClip>& clip) { PlayClip(*_audioSource, clip); }

void MachineUpDownSound::PlayBeep() {
  _audioSource->loop = true;
  Play(Beep);
}

void MachineUpDownSound::Stop() {
  _audioSource->Stop();
  // Clears what `PlayBeep` set, so that the next cue plays just once.
  _audioSource->loop = false;
}

Routine LateralSound::FadeIn() {
  _audioSource->volume = 0;
  _audioSource->Play();
  while (_audioSource->volume < 1) {
    co_await NextFrame{};
    // With a `FadeTime` of 2, a frame of 0.5 seconds adds 0.25. A `FadeTime` of 0 reaches full
    // volume on the next frame.
    _audioSource->volume = std::min(_audioSource->volume + ShareOfFade(), 1.f);
  }
}

Routine LateralSound::FadeOut() {
  const float volume = _audioSource->volume;
  while (_audioSource->volume > 0) {
    co_await NextFrame{};
    // Takes a share of the starting volume and not of the present one, so the fade is linear and
    // does end: from 0.8, a share of 0.25 removes 0.2 a frame.
    _audioSource->volume -= volume * ShareOfFade();
  }
  _audioSource->Stop();
  // Restored once the source is silent, so that it is not left at zero volume.
  _audioSource->volume = volume;
}

void PlaySoundOnStart::OnStart() {
  for (AudioSource* source : Object().GetComponents<AudioSource>()) source->Play();
}
