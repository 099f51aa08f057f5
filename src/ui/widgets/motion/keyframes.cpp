#include "ui/widgets/motion/keyframes.h"

#include "engine/animation/animator.h"
#include "engine/animation/ease.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(Keyframes);

namespace {

float ValueAt(const Keyframes::Track& track, float seconds) {
  const auto next = std::ranges::find_if(track, [&](Vector2 key) { return key.x > seconds; });
  if (next == track.begin()) return track.front().y;
  if (next == track.end()) return track.back().y;
  const Vector2 from = *std::prev(next);
  return Lerp(from.y, next->y, Eased(Ease::OutQuad, InverseLerp(from.x, next->x, seconds)));
}

void MakeRoom(Animator& animator, const Keyframes::Clip& clip) {
  auto state = std::ranges::find(animator.states, clip.state, &Animator::State::name);
  if (state == animator.states.end()) state = animator.states.insert(state, {.name = clip.state});
  for (const auto* track : {&clip.alpha, &clip.scale, &clip.x, &clip.y, &clip.turn}) {
    if (!track->empty()) state->length = std::max(state->length, track->back().x);
  }
}

}  // namespace

void Keyframes::OnAssembled() {
  _animator = Object().GetComponentInParent<Animator>();
  if (!_animator) return;
  for (const Clip& clip : clips) MakeRoom(*_animator, clip);
  _animator->Animated.Bind(this, &Keyframes::Animate);
}

void Keyframes::Animate(const std::string& state, float share) {
  const auto clip = std::ranges::find(clips, state, &Clip::state);
  if (clip != clips.end()) Pose(*clip, share * _animator->ClipLength(state));
}

void Keyframes::Pose(const Clip& clip, float seconds) {
  SceneObject& object = Object();
  if (!clip.alpha.empty())
    object.GetOrAddComponent<CanvasGroup>().SetAlpha(ValueAt(clip.alpha, seconds));
  if (!clip.scale.empty()) object.SetLocalScale(Vector3(ValueAt(clip.scale, seconds)));
  if (!clip.x.empty()) RectOf(object).SetAnchoredX(ValueAt(clip.x, seconds));
  if (!clip.y.empty()) RectOf(object).SetAnchoredY(ValueAt(clip.y, seconds));
  if (!clip.turn.empty()) object.SetLocalEulerAngles({0, 0, ValueAt(clip.turn, seconds)});
}
