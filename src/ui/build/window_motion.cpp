#include "ui/build/window_motion.h"

#include "engine/animation/animator.h"
#include "engine/animation/ease.h"
#include "engine/canvas/canvas_group.h"
#include "engine/world/component_class.h"

namespace ui {

REGISTER_COMPONENT(WindowMotion);

void WindowMotion::AddTo(SceneObject& object, SceneObject* stage) {
  Animator& animator = object.GetOrAddComponent<Animator>();
  animator.states.push_back({.name = "Open", .length = 0.22f});
  animator.states.push_back({.name = "Close", .length = 0.12f});
  animator.unscaled = true;  // So that a paused game can open its menu.
  object.GetOrAddComponent<CanvasGroup>();
  object.AddComponent<WindowMotion>()._stage = stage;
}

void WindowMotion::OnAssembled() {
  GetComponent<Animator>()->Animated.Bind(this, &WindowMotion::Animate);
}

void WindowMotion::OnEnabled() { _movement = Movement::None; }

// The object may be switched on again without being opened, and must then be visible.
void WindowMotion::OnDisabled() {
  if (GetComponent<CanvasGroup>()) Animate("Open", 1);
  _left = 0;
}

// While a new window is built and laid out, neither it nor the one that it replaces is painted: all
// that in one frame would take too long. So each movement begins a frame late.
void WindowMotion::Animate(const std::string& state, float time) {
  const bool opens = state == "Open";
  if (!opens && state != "Close") return;
  CanvasGroup& group = *GetComponent<CanvasGroup>();
  group.SetInteractable(opens);
  const Movement before = std::exchange(_movement, opens ? Movement::Open : Movement::Close);
  const bool begins = before != _movement && time < 1;
  if (begins && !opens) return;
  // A bar that belongs to two screens is closed and opened in the same frame, and must not flicker.
  const float shown = !opens ? 1 - time : _stage ? time : std::max(time, _left);
  Pose(_left = begins && before == Movement::None ? 0 : shown);
  // From the moment when a window begins to open, the objects behind it can't be touched.
  if (begins) group.SetBlocksTouches(true);
}

void WindowMotion::Pose(float shown) {
  CanvasGroup& group = *GetComponent<CanvasGroup>();
  group.SetAlpha(Eased(Ease::OutCubic, shown));
  group.SetBlocksTouches(shown > 0);
  if (_stage) _stage->SetLocalScale(Vector3(LerpUnclamped(0.9f, 1.f, Eased(Ease::OutBack, shown))));
}

}  // namespace ui
