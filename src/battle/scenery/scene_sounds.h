// The sounds of a map. Those without a source of their own use their object's.
#pragma once

#include "core/fwd.h"
#include "engine/audio/audio_source.h"

// Begins with its first clip, and then avoids the one before.
class ThunderSounds final : public Component {
  void OnStart() override { Start(Rumble()); }
  Routine Rumble();

  float _minThunderStart = 0, _maxThunderStart = 0;
  std::vector<Asset<AudioClip>> _thunderSounds;
  FIELDS(_minThunderStart, _maxThunderStart, _thunderSounds)
};

class BoatSounds final : public Component {
  void OnStart() override { Start(Hoot()); }
  Routine Hoot();

  std::vector<Asset<AudioClip>> _boatSounds;
  int _secondsToTriggerMax = 0, _secondstoTriggerMin = 0;
  FIELDS(_boatSounds, _secondsToTriggerMax, _secondstoTriggerMin)
};

// Two channels, each of which plays a clip every 15 to 30 seconds, and never the one last heard. A
// channel that finds the sound switched off ends.
class RandomAudioPlayer final : public Component {
  void OnStart() override;
  Routine PlayOn(Ref<AudioSource> source);

  std::vector<Asset<AudioClip>> _audioClips;
  Ref<AudioSource> _audioSource1, _audioSource2;
  int _last = -1;
  FIELDS(_audioClips, _audioSource1, _audioSource2)
};

// The cues of a machine, for its animation to call.
class MachineUpDownSound final : public Component {
 public:
  void PlayDownShort() { Play(DownShort); }
  void PlayDownLong() { Play(DownLong); }
  void PlayUpShort() { Play(UpShort); }
  void PlayUpLong() { Play(UpLong); }
  // From now on all cues loop, until `Stop`.
  void PlayBeep();
  void Stop();

  Asset<AudioClip> DownShort, DownLong, UpShort, UpLong, Beep;

 private:
  void Play(const Asset<AudioClip>& clip);

  Ref<AudioSource> _audioSource;
  FIELDS(_audioSource, DownShort, DownLong, UpShort, UpLong, Beep)
};

// A sound that fades in and out.
class LateralSound final : public Component {
 public:
  void PlayLateral() { Start(FadeIn()); }
  void Stop() { Start(FadeOut()); }

  float FadeTime = 0;

 private:
  Routine FadeIn();
  Routine FadeOut();
  float ShareOfFade() const { return FadeTime > 0 ? Time::DeltaTime() / FadeTime : 1; }

  Ref<AudioSource> _audioSource;
  FIELDS(_audioSource, FadeTime)
};

class PlaySoundOnStart final : public Component {
  void OnStart() override;
};
