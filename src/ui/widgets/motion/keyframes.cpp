/*
 * Moves, scales, turns and fades an object along tracks of timed values. For the states of an
 * animator, `OnAssembled` makes each state long enough for its clips and binds `Animate`, which
 * turns the animator's share of a state into seconds. The "Shown" clips run as routines of their
 * own, which `Replay` starts. Both ways end in `Pose`, which touches only those properties whose
 * tracks have keys.
 */
#include "ui/widgets/motion/keyframes.h"

#include "engine/animation/animator.h"
#include "engine/animation/ease.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(Keyframes);

namespace {

float ValueAt(const Keyframes::Track& track, float seconds, Ease ease) {
  const auto next = std::ranges::find_if(track, [&](Vector2 key) { return key.x > seconds; });
  if (next == track.begin()) return track.front().y;
  if (next == track.end()) return track.back().y;
  const Vector2 from = *std::prev(next);
  return Lerp(from.y, next->y, Eased(ease, InverseLerp(from.x, next->x, seconds)));
}

float LengthOf(const Keyframes::Clip& clip) {
  float length = 0;
  for (const auto* track : {&clip.alpha, &clip.scale, &clip.x, &clip.y, &clip.turn, &clip.lift}) {
    if (!track->empty()) length = std::max(length, track->back().x);
  }
  return length;
}

// Adds the state if the animator lacks it. The length only grows, so clips that share a state
// can't cut each other short: a delay of 0.1 and a last key at 0.3 need 0.4 seconds.
void MakeRoom(Animator& animator, const Keyframes::Clip& clip) {
  auto state = std::ranges::find(animator.states, clip.state, &Animator::State::name);
  if (state == animator.states.end()) state = animator.states.insert(state, {.name = clip.state});
  state->length = std::max(state->length, clip.delay + LengthOf(clip));
}

}  // namespace

void Keyframes::OnAssembled() {
  _animator = Object().GetComponentInParent<Animator>();
  if (!_animator) return;
  for (const Clip& clip : clips) {
    if (clip.state != kShown) MakeRoom(*_animator, clip);
  }
  _animator->Animated.Bind(this, &Keyframes::Animate);
}

void Keyframes::Animate(const std::string& state, float share) {
  const auto clip = std::ranges::find(clips, state, &Clip::state);
  // During the delay the seconds are negative, which holds the first keys.
  if (clip != clips.end()) Pose(*clip, share * _animator->ClipLength(state) - clip->delay);
}

void Keyframes::Replay(float delay) {
  if (!ActiveInHierarchy()) return;
  StopAll();
  for (size_t i = 0; i < clips.size(); ++i) {
    if (clips[i].state == kShown) Start(PlayShown(i, delay + clips[i].delay));
  }
}

void Keyframes::Forget() {
  // The routines keep indexes into `clips`, so they must end before clips are erased.
  StopAll();
  // A loop has no final state to jump to.
  for (const Clip& clip : clips)
    if (clip.state == kShown && !clip.loop) Pose(clip, LengthOf(clip));
  std::erase_if(clips, [](const Clip& clip) { return clip.state == kShown; });
}

// Takes an index, because a reference into `clips` would dangle if the vector changed between two
// frames.
Routine Keyframes::PlayShown(size_t index, float delay) {
  const float length = LengthOf(clips[index]);
  for (float seconds = -delay;; seconds += Time::UnscaledDeltaTime()) {
    // In a loop of 2 seconds, 2.1 becomes 0.1, so the check for the end below is never met.
    if (clips[index].loop && length > 0) seconds = std::fmod(seconds, length);
    // Posing comes before the check, so the last keys are reached even when a frame overshoots
    // them.
    Pose(clips[index], seconds);
    if (seconds >= length) co_return;
    co_await NextFrame{};
  }
}

void Keyframes::Pose(const Clip& clip, float seconds) {
  SceneObject& object = Object();
  const Ease ease = clip.loop ? Ease::InOutSine : Ease::OutQuad;
  const auto at = [&](const Track& track) { return ValueAt(track, seconds, ease); };
  if (!clip.alpha.empty()) object.GetOrAddComponent<CanvasGroup>().SetAlpha(at(clip.alpha));
  if (!clip.scale.empty()) object.SetLocalScale(Vector3(at(clip.scale)));
  if (!clip.x.empty()) RectOf(object).SetAnchoredX(at(clip.x));
  if (!clip.y.empty()) RectOf(object).SetAnchoredY(at(clip.y));
  if (!clip.turn.empty())
    object.SetLocalEulerAngles(
        {0, 0, ValueAt(clip.turn, seconds, clip.loop ? Ease::Linear : ease)});
  if (clip.lift.empty()) return;
  // `_lifted` is what the previous pose added. Only the difference is applied, so poses don't pile
  // up: going from 10 to 4 moves the object by -6.
  const float before = std::exchange(_lifted, at(clip.lift));
  RectOf(object).SetAnchoredY(RectOf(object).AnchoredY() + _lifted - before);
}
