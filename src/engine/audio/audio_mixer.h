// Volumes of named groups of sounds, switched together by snapshots:
//
//   {"output": "audio/master", "snapshots": {"Snapshot": {}, "SnapshotScoped": {"Engines": 0.4}}}
//
// The first snapshot holds at the start. A group that a snapshot leaves out is at 1; the group ""
// is the whole mixer. A source names its group as "audio/battle:Engines", or just by the mixer.
#pragma once

#include <map>

#include "engine/base/ordered_map.h"
#include "engine/storage/resources.h"

namespace engine {

class AudioMixer : public Resource {
 public:
  static constexpr std::array kExtensions{".json"};
  static Expected<std::shared_ptr<AudioMixer>> Decode(std::string_view bytes,
                                                      std::string_view file);

  // With all the mixers that the group's sound passes; 1 for no group.
  static float VolumeOf(std::string_view group);

  // Both take `seconds` of real time. Unknown snapshots are logged and left out.
  void TransitionTo(std::string_view snapshot, float seconds = 0) {
    TransitionTo({{std::string(snapshot), 1}}, seconds);
  }
  void TransitionTo(const OrderedMap<std::string, float>& weights, float seconds);
  float WeightOf(const std::string& snapshot) const;

 private:
  using Volumes = std::map<std::string, float, std::less<>>;

  float Volume(std::string_view group) const;

  OrderedMap<std::string, float> _from, _to;
  RealTime _changedAt;
  float _seconds = 0;

  std::string output;
  OrderedMap<std::string, Volumes> snapshots;
  FIELDS(output, snapshots)
};

}  // namespace engine
