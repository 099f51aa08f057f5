#pragma once

#include <span>

#include "core/fwd.h"
#include "engine/audio/audio_source.h"

namespace Framework {

// A sound as a template or a definition describes it.
class AudioClipInfo {
 public:
  AudioClipInfo() = default;
  explicit AudioClipInfo(Asset<AudioClip> clip, float volume = 1, std::string group = {})
      : _clip(std::move(clip)), _volume(volume), _outputAudioMixerGroup(std::move(group)) {}

  const Asset<AudioClip>& Clip() const { return _clip; }
  void SetClip(Asset<AudioClip> clip) { _clip = std::move(clip); }
  float Volume() const { return _volume; }
  const std::string& OutputAudioMixerGroup() const { return _outputAudioMixerGroup; }

 private:
  Asset<AudioClip> _clip;
  float _volume = 1;
  std::string _outputAudioMixerGroup;
  FIELDS(_clip, _volume, _outputAudioMixerGroup)
};

namespace AudioSourceExtensions {

// Nothing happens without a source or a clip. The sound goes to the source's own mixer group.
void PlayOneShot(const Ref<AudioSource>& source, const AudioClipInfo& clipInfo);
// One of them, by chance.
void PlayOneShot(const Ref<AudioSource>& source, std::span<const AudioClipInfo> clipsInfos);

// On an object of its own, which goes when the clip is over.
AudioSource& PlayClipAtPoint(const AudioClipInfo& clipInfo, Vector3 position);
AudioSource& PlayClipAtPoint(Asset<AudioClip> clip, Vector3 position, float volume,
                             std::string group);

// A positioned source that is not playing yet.
AudioSource& CreateAudioSource(SceneObject& object, const AudioClipInfo& clipInfo, bool loop);
AudioSource& CreateAudioSource(SceneObject& object, Asset<AudioClip> clip, float volume,
                               std::string group, bool loop);

}  // namespace AudioSourceExtensions
}  // namespace Framework
