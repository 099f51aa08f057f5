#pragma once

#include "engine/audio/audio.h"

namespace engine {

// Keeps the names of the clips that begin in the current world while it lives.
struct SoundRecorder : Tracked {
  SoundRecorder() {
    Service<Audio>().Played.Bind(
        this, [this](auto&, const AudioClip& clip, float) { played.push_back(clip.name); });
  }

  std::vector<std::string> played;
};

}  // namespace engine
