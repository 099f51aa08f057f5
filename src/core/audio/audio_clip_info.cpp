/*
 * Plays sounds described by an `AudioClipInfo`, either on an existing source or on a new object
 * made for the one sound. The overloads with loose arguments and those with a clip info lead to
 * the same code, and every new source is set up in the last `CreateAudioSource`.
 */
#include "core/audio/audio_clip_info.h"

#include "engine/math/random.h"

namespace Framework::AudioSourceExtensions {

void PlayOneShot(const Ref<AudioSource>& source, const AudioClipInfo& clipInfo) {
  if (!source || !clipInfo.Clip()) return;
  const std::string& group = clipInfo.OutputAudioMixerGroup();
  // A differing group only causes a warning, and the sound still plays. An empty group states no
  // wish and is not compared.
  if (!group.empty() && group != source->mixerGroup) {
    Log::Warning("PlayOneShot: Output mixer differs from AudioClipInfo ({})",
                 source->Object().Path());
  }
  source->PlayOneShot(clipInfo.Clip(), clipInfo.Volume());
}

void PlayOneShot(const Ref<AudioSource>& source, std::span<const AudioClipInfo> clipsInfos) {
  // An empty span has no index to draw.
  if (clipsInfos.empty()) return;
  PlayOneShot(source, clipsInfos[Random::Shared().Range(0, static_cast<int>(clipsInfos.size()))]);
}

// The object is already due to be destroyed on return, so the reference must not be kept beyond
// the clip.
AudioSource& PlayClipAtPoint(const AudioClipInfo& clipInfo, Vector3 position) {
  SceneObject& object = World::Current().Create("One shot audio");
  object.SetPosition(position);
  AudioSource& source = CreateAudioSource(object, clipInfo, false);
  source.Play();
  const auto clip = clipInfo.Clip().Get();
  // The delay shrinks with the time scale: a clip of 3 seconds at scale 0.5 gives 1.5. At scale 0
  // the floor of 0.01 keeps it at 0.03 instead of 0. Without a clip the delay is 0.
  object.Destroy(clip ? clip->Length() * std::max(Time::Scale(), 0.01f) : 0);
  return source;
}

AudioSource& PlayClipAtPoint(Asset<AudioClip> clip, Vector3 position, float volume,
                             std::string group) {
  return PlayClipAtPoint(AudioClipInfo(std::move(clip), volume, std::move(group)), position);
}

AudioSource& CreateAudioSource(SceneObject& object, const AudioClipInfo& clipInfo, bool loop) {
  return CreateAudioSource(object, clipInfo.Clip(), clipInfo.Volume(),
                           clipInfo.OutputAudioMixerGroup(), loop);
}

AudioSource& CreateAudioSource(SceneObject& object, Asset<AudioClip> clip, float volume,
                               std::string group, bool loop) {
  AudioSource& source = object.AddComponent<AudioSource>();
  source.clip = std::move(clip);
  // Fully spatial, so the object's position affects how it sounds.
  source.spatialBlend = 1;
  source.volume = volume;
  source.mixerGroup = std::move(group);
  source.loop = loop;
  return source;
}

}  // namespace Framework::AudioSourceExtensions
