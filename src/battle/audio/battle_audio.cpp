/*
 * Plays the battle's sounds that have no place, and chooses the mixer's snapshot. Short clips
 * share two sources made in `OnCreated`, one for buttons and one for events; the other sounds have
 * sources of their own. `_scoped` and `_firing` select the snapshot through `UpdateSnapshots`, and
 * `_over` locks it from the end of the match until `OnDestroyed`.
 */
#include "battle/audio/battle_audio.h"

#include "engine/audio/audio_mixer.h"
#include "engine/storage/object_template.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"

REGISTER_COMPONENT(BattleAudio);

using namespace Framework::AudioSourceExtensions;

namespace {

AudioSource& AddFlatSource(SceneObject& object, const Framework::AudioClipInfo& like) {
  AudioSource& source =
      CreateAudioSource(object, like.Clip(), 1, like.OutputAudioMixerGroup(), false);
  // With no spatial blend, the distance to the listener does not change the volume.
  source.spatialBlend = 0;
  return source;
}

void Play(const Ref<AudioSource>& source) {
  if (source) source->Play();
}

void Pause(const Ref<AudioSource>& source) {
  if (source) source->Pause();
}

}  // namespace

BattleAudio& BattleAudio::CreateUnder(SceneObject& owner) {
  const auto stored = Asset<ObjectTemplate>("audio/battle/sources").Get();
  // Without the template the battle still gets a component, but its own sources are null, which
  // `Play` and `Pause` below accept.
  if (!stored) return owner.AddChild("BattleAudio").AddComponent<BattleAudio>();
  return *Instantiate(stored->Root(), &owner).GetComponent<BattleAudio>();
}

void BattleAudio::OnCreated() {
  _buttonPressAudioSource = &AddFlatSource(Object(), _buttonPressedClip);
  _gameEventsAudioSource = &AddFlatSource(Object(), _pickUpItemClip);
}

// The mixer outlives the battle, and the next one must not begin muffled.
void BattleAudio::OnDestroyed() {
  // With no flag set, the last snapshot asked for, if there was one, is already the plain one.
  // Otherwise the flags must be cleared before the update, since `_over` would block it.
  if (!_scoped && !_firing && !_over) return;
  _scoped = _firing = _over = false;
  UpdateSnapshots();
}

void BattleAudio::PlayOnButtons(const Clip& clip) const {
  PlayOneShot(_buttonPressAudioSource, clip);
}
void BattleAudio::PlayEvent(const Clip& clip) const { PlayOneShot(_gameEventsAudioSource, clip); }
void BattleAudio::EndWith(const Clip& clip) {
  constexpr float kSilencing = 2;
  if (_march) _march->Stop();
  PlayEmp(false);  // The tank may still be jammed.
  // Only the first ending starts the transition; a later one still plays its clip. Without a mixer
  // `_over` stays false.
  if (const auto mixer = _inGameMixer.Get(); mixer && !std::exchange(_over, true))
    mixer->TransitionTo("SnapshotOver", kSilencing);
  PlayEvent(clip);
}
void BattleAudio::PlayFlagSound(bool team) {
  PlayOneShot(_flagSource, team ? _flagClip : _flagEnemyClip);
}

void BattleAudio::PlayUavSound() { Play(_uavSource); }
void BattleAudio::KillStart() { Play(_kill); }
void BattleAudio::TankMoveStar() { Play(_tankMoveSource); }
void BattleAudio::TankMoveStop() { Pause(_tankMoveSource); }
void BattleAudio::TankExprolsionStar() { Play(_tankExprolsionSource); }
void BattleAudio::TankExprolsionStop() { Pause(_tankExprolsionSource); }

void BattleAudio::PlayEmp(bool play) {
  if (_empSource) play ? _empSource->Play() : _empSource->Stop();
}

void BattleAudio::ToggleScope(bool scoped) {
  _scoped = scoped;
  UpdateSnapshots();
}

void BattleAudio::TankFiredEffect() {
  // On an inactive object the shot changes no snapshot.
  if (ActiveInHierarchy()) Start(HoldFireSnapshot());
}

// Clears only its own flag and lets `UpdateSnapshots` work out the name again. If the scope is
// closed during the half second, "SnapshotScopedFire" gives way to "SnapshotFire" and then to
// "Snapshot", not to the scoped one.
Routine BattleAudio::HoldFireSnapshot() {
  _firing = true;
  UpdateSnapshots();
  co_await Seconds{0.5};
  _firing = false;
  UpdateSnapshots();
}

// The two flags make four names, which the mixer must know: "Snapshot", "SnapshotScoped",
// "SnapshotFire" and "SnapshotScopedFire". Once `_over` is set, scope and shots no longer replace
// "SnapshotOver".
void BattleAudio::UpdateSnapshots() const {
  if (const auto mixer = _inGameMixer.Get(); mixer && !_over)
    mixer->TransitionTo(
        fmt::format("Snapshot{}{}", _scoped ? "Scoped" : "", _firing ? "Fire" : ""));
}
