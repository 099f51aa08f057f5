/*
 * Moves a scroll view to a computed normalized position, either at once or along a curve.
 * `ScrollAnimator` and `SnapScroll` work out an end and a duration and pass them to `GlideTo`,
 * which replaces the running glide. A new drag stops the glide, so the player and the routine do
 * not pull at the same view. `SnapController` moves nothing itself and only switches the list's
 * own snapping off and on around a drag.
 */
#include "ui/widgets/scrolling/scroll_glides.h"

#include "engine/canvas/rect_transform.h"
#include "engine/canvas/scrolling/list_view.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ScrollAnimator);
REGISTER_COMPONENT(SnapScroll);
REGISTER_COMPONENT(SnapController);

void ScrollGlider::Wire(ui::Wiring& w) {
  w.Needs<ScrollView>();
  if (auto* view = GetComponent<ScrollView>()) w.On(view->DragBegan, [this] { StopAll(); });
}

ScrollView& ScrollGlider::View(const char* missing) const {
  if (auto* view = GetComponent<ScrollView>()) return *view;
  throw Error(missing);
}

void ScrollGlider::GlideTo(ScrollView& view, Vector2 end, float duration, const Curve& curve) {
  StopAll();
  // Without a duration, or on an inactive object, the view is placed directly. This also keeps
  // `Glide` from dividing by zero.
  duration > 0 && ActiveInHierarchy() ? void(Start(Glide(&view, end, duration, curve)))
                                      : Apply(view, end);
}

// The curve is taken by value because the routine goes on after the caller has returned.
Routine ScrollGlider::Glide(Ref<ScrollView> view, Vector2 end, float duration, Curve curve) {
  const Vector2 start = view->NormalizedPosition();
  for (float t = 0; t < 1; co_await NextFrame{}) {
    // Capped at 1, so the last step lands on the curve's end value however long the frame was.
    t = std::min(1.f, t + Time::DeltaTime() / duration);
    Apply(*view, Lerp(start, end, curve.Evaluate(t)));
  }
}

void ScrollGlider::Apply(ScrollView& view, Vector2 position) {
  // Clears what is left of a fling, which would otherwise carry the view away from the position
  // set here.
  view.StopMovement();
  if (view.horizontal) view.SetNormalizedPosition(Axis::Horizontal, position.x);
  if (view.vertical) view.SetNormalizedPosition(Axis::Vertical, position.y);
}

Vector2 ScrollAnimator::GetNormalizedPosition(const RectTransform& target) const {
  ScrollView& view = View();
  Vector2 position = view.NormalizedPosition();
  auto centreOf = [&](const RectTransform& part) {
    return view.Rectangle().ScreenToLocal(part.ScreenRect().Center());
  };
  const Vector2 delta = centreOf(view.Viewport()) - centreOf(target);
  const Vector2 range = view.Content().Size() - view.Viewport().Size();
  for (int axis : {Axis::Horizontal, Axis::Vertical}) {
    // With content 1000 wide in a viewport of 200, the range is 800. A target 200 right of the
    // middle has a delta of -200, which adds 0.25 to the position. An axis whose content fits
    // keeps its position.
    if (range[axis] > 0) position[axis] = Clamp01(position[axis] - delta[axis] / range[axis]);
  }
  return position;
}

void ScrollAnimator::SnapTo(const RectTransform& target) { AnimateTo(target, 0); }

void ScrollAnimator::AnimateTo(const RectTransform& target, std::optional<float> maxTime) {
  ScrollView& view = View();
  const Vector2 end = GetNormalizedPosition(target);
  const Vector2 way = glm::abs(end - view.NormalizedPosition());
  const float distance = std::max(view.horizontal ? way.x : 0, view.vertical ? way.y : 0);
  // The time shrinks with the way: a quarter of the range at a `maxTime` of 2 takes 0.5 seconds.
  // `SnapTo` passes 0 and so jumps.
  GlideTo(view, end, distance * maxTime.value_or(_maxTime), _curve);
}

void SnapScroll::Wire(ui::Wiring& w) {
  ScrollGlider::Wire(w);
  if (auto* view = GetComponent<ScrollView>()) w.On(view->DragEnded, &SnapScroll::Snap);
}

void SnapScroll::Snap() {
  ScrollView& view = View("Scroll Rect can not be null");
  if (itemCount == 0) throw Error("Item count can not be zero");
  // A single item has nowhere to go, and the step below would divide by zero.
  if (itemCount < 2) return;
  const int axis = direction == SnapDirection::Horizontal ? Axis::Horizontal : Axis::Vertical;
  const float step = 1.f / (itemCount - 1);
  Vector2 end = view.NormalizedPosition();
  const float start = end[axis];
  // Five items lie 0.25 apart, so 0.6 is 2.4 steps and goes to 0.5. The clamp is for a view pulled
  // past its end: 1.2 would round to 1.25.
  end[axis] = Clamp01(step * RoundToInt(start / step));
  GlideTo(view, end, speed > 0 ? std::abs(end[axis] - start) / speed : 0, curve);
}

void SnapController::Wire(ui::Wiring& w) {
  w.Needs<ListView>();
  w.Needs<ScrollView>();
  const Ref<ListView> list = GetComponent<ListView>();
  auto* view = GetComponent<ScrollView>();
  if (!list || !view) return;
  w.On(view->DragBegan, [list] { list->snapping = false; });
  w.On(view->DragEnded, [list] { list->snapping = true; });
}
