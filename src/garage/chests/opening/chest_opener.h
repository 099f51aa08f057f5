#pragma once

#include "core/audio/audio_clip_info.h"
#include "engine/world/component.h"
#include "engine/world/event.h"

// Animates a crate model: it drops, rattles and bursts open. The model's child "Lid" turns about
// its hinge; a model without one only shakes.
class ChestOpener : public Component {
 public:
  static constexpr float kOpeningSeconds = 1.44f;

  // Raised when the lid flies open.
  Event<> Burst;
  // False for a crate that stands in its place already: it rattles at once.
  bool dropsIn = true;

  RoutineHandle StartOpening(bool playAudio) { return Start("Open", Open(playAudio)); }
  void PlayOpenCrateAudio() { Play(_openCrateAudio); }
  void PlayIdleAduio() { Play(_idleCrateAudio); }
  void PlayDropAudio() { Play(_dropCrateAudio); }

 protected:
  virtual Routine Open(bool playAudio);

 private:
  void OnCreated() override;
  void Play(const Framework::AudioClipInfo& clip);
  void Pose(float seconds);
  void AddEffect(std::string_view name);

  Framework::AudioClipInfo _openCrateAudio{"audio/ui/chest_open"},
      _dropCrateAudio{"audio/ui/chest_drop"}, _idleCrateAudio{"audio/ui/chest_rattle"};
  Ref<AudioSource> _audioSource;
};
