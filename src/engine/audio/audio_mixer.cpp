/*
 * Blends the group volumes of a mixer's snapshots over real time, and multiplies them along a
 * chain of mixers. Nothing runs per frame: `TransitionTo` notes the old and new weights and the
 * time, and `Volume` works out the present blend when asked.
 */
#include "engine/audio/audio_mixer.h"

#include "engine/fields/mapping.h"

namespace engine {

Expected<std::shared_ptr<AudioMixer>> AudioMixer::Decode(std::string_view bytes,
                                                         std::string_view file) {
  auto mixer = std::make_shared<AudioMixer>();
  if (const Expected<> read = ReadOwnFile(*mixer, bytes, file); !read)
    return std::unexpected(read.error());
  if (mixer->snapshots.empty()) return Failure("A mixer needs a snapshot");
  mixer->TransitionTo(mixer->snapshots.begin()->first);
  // Its state must outlast the scenes that use it.
  Service<std::vector<std::shared_ptr<AudioMixer>>>().push_back(mixer);
  return mixer;
}

float AudioMixer::VolumeOf(std::string_view group) {
  // Ends the walk if mixers put out into each other in a circle.
  constexpr int kLongestChain = 8;
  float volume = 1;
  for (int i = 0; i < kLongestChain && !group.empty(); ++i) {
    const size_t colon = group.find(':');
    const auto mixer = Service<Resources>().Load<AudioMixer>(group.substr(0, colon));
    if (!mixer) break;
    volume *=
        mixer->Volume("") * (colon == group.npos ? 1 : mixer->Volume(group.substr(colon + 1)));
    group = mixer->output;
  }
  return volume;
}

void AudioMixer::TransitionTo(const OrderedMap<std::string, float>& weights, float seconds) {
  float total = 0;
  for (const auto& [snapshot, weight] : weights) {
    if (snapshots.contains(snapshot)) {
      total += weight;
    } else {
      Log::Error("The mixer {} has no snapshot {}", name, snapshot);
    }
  }
  // With nothing to blend towards, the present weights stay.
  if (total <= 0) return;
  for (const auto& [snapshot, volumes] : snapshots) {
    // Starting from the present weight lets a new transition take over halfway without a jump.
    // `WeightOf` needs the old time and duration, so those change only after the loop.
    const float present = WeightOf(snapshot);
    _from[snapshot] = present;
    // Weights are relative: 1 and 3 become 0.25 and 0.75.
    _to[snapshot] = weights.ValueOr(snapshot) / total;
  }
  _changedAt = Time::Real();
  _seconds = seconds;
}

float AudioMixer::WeightOf(const std::string& snapshot) const {
  const float share = _seconds > 0 ? (Time::Real() - _changedAt) / _seconds : 1;
  return Lerp(_from.ValueOr(snapshot), _to.ValueOr(snapshot), share);
}

float AudioMixer::Volume(std::string_view group) const {
  float volume = 0;
  for (const auto& [snapshot, volumes] : snapshots) {
    const auto entry = volumes.find(group);
    // A snapshot that does not list the group counts as 1: weighted 0.75, beside one of 0.25 that
    // mutes it, the volume is 0.75.
    volume += WeightOf(snapshot) * (entry == volumes.end() ? 1 : entry->second);
  }
  return volume;
}

}  // namespace engine
