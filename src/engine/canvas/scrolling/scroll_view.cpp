/*
 * Moves a content rectangle inside a masked viewport by drag, wheel, remaining speed or a position
 * set from code. A drag places the content as its events arrive, while the late frame turns that
 * movement into a velocity, spends it after release and brings content back that lies beyond its
 * ends. These ways share one measure, `Overshoot`, which says how far the content has to go back.
 * Moves from code belong in `MoveContentTo`, which corrects the drag and the last position, so
 * that a jump is not taken for speed. Listeners hear of changes once at the end of the late frame.
 */
#include "engine/canvas/scrolling/scroll_view.h"

#include "engine/canvas/events/event_system.h"
#include "engine/canvas/layout/layout.h"
#include "engine/canvas/mask.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"

namespace engine {

REGISTER_COMPONENT(ScrollView);

namespace {

constexpr float kRestingSpeed = 5, kRestingDistance = 0.05f;

// How far the content follows a finger that has pulled it `overshoot` beyond its end.
float Rubber(float overshoot, float viewSize) {
  // In a view of 400, a pull of 100 moves the content about 44 and one of 400 about 133; it never
  // gets as far as the view's size. The small term keeps a view of no size from dividing zero by
  // zero.
  return overshoot * viewSize / (2 * viewSize + std::abs(overshoot) + 0.001f);
}

}  // namespace

RectTransform& ScrollView::Content() {
  if (_content) return *_content;
  SceneObject& viewport = Viewport().Object();
  viewport.GetOrAddComponent<Mask>();
  // An existing child of this name is used as it is, with its own pivot and anchors.
  if (SceneObject* child = viewport.Find("Content")) return *(_content = &RectOf(*child));

  const bool sideways = horizontal && !vertical;
  _content = &AddPart(viewport, "Content");
  _content->SetPivot({0, 1});
  _content->SetAnchors({0, sideways ? 0 : 1}, {sideways ? 0 : 1, 1});
  _content->SetSizeDelta({0, 0});
  return *_content;
}

Rect ScrollView::ContentBounds() {
  const Rect local = Content().LocalRect();
  Matrix4 toViewport(1);
  for (const SceneObject* at = &Content().Object(); at && at != &Viewport().Object();
       at = at->Parent()) {
    // Each parent's placement goes in front, which carries the rectangle step by step into the
    // viewport's space.
    toViewport = Placement(at->LocalPosition(), at->LocalRotation(), at->LocalScale()) * toViewport;
  }
  const Rect bounds = BoxAround(local, toViewport);
  // Content smaller than the viewport counts as being as large, and the pivot says on which side
  // the rest is added. With the pivot at the top, a height of 100 in a view of 400 gains 300
  // below, so it rests at the upper edge.
  const Vector2 lacking = glm::max(Viewport().Size() - bounds.Size(), 0.f);
  const Vector2 min = bounds.Min() - lacking * Content().Pivot();
  return Rect::FromCorners(min, min + bounds.Size() + lacking);
}

Vector2 ScrollView::Overshoot(Vector2 distance) {
  Vector2 back(0);
  if (movement == Movement::Unrestricted) return back;
  const Rect bounds = ContentBounds(), view = Viewport().LocalRect();
  for (int axis : {Axis::Horizontal, Axis::Vertical}) {
    if (!Scrolls(axis)) continue;
    // The content may lie anywhere that leaves no gap at either end. With a view from 0 to 400 and
    // content from 30 to 1030, the limits are -630 and -30, so it has to go back by 30.
    // `ContentBounds` is never smaller than the view, which keeps the limits in order.
    back[axis] = Clamp(0.f, (view.Max() - bounds.Max() - distance)[axis],
                       (view.Min() - bounds.Min() - distance)[axis]);
    if (std::abs(back[axis]) < 0.001f) back[axis] = 0;
  }
  return back;
}

Vector2 ScrollView::NormalizedPosition() {
  RebuildNow(*this);
  const Rect bounds = ContentBounds(), view = Viewport().LocalRect();
  const Vector2 hidden = bounds.Size() - view.Size();
  // Where nothing is hidden, the view counts as being at the left and the top.
  Vector2 position(0, 1);
  for (int axis : {Axis::Horizontal, Axis::Vertical}) {
    if (hidden[axis] > kRestingDistance)
      position[axis] = (view.Min() - bounds.Min())[axis] / hidden[axis];
  }
  return position;
}

void ScrollView::SetNormalizedPosition(Vector2 position) {
  SetNormalizedPosition(Axis::Horizontal, position.x);
  SetNormalizedPosition(Axis::Vertical, position.y);
}

void ScrollView::SetNormalizedPosition(Axis::Index axis, float position) {
  RebuildNow(*this);
  const Rect bounds = ContentBounds(), view = Viewport().LocalRect();
  Vector2 target = Content().AnchoredPosition();
  // The reverse of `NormalizedPosition`: with 600 hidden, position 1 puts the content's lower edge
  // 600 below the view's, so that their upper edges meet.
  target[axis] += (view.Min() - bounds.Min() - (bounds.Size() - view.Size()) * position)[axis];
  velocity[axis] = 0;
  MoveContentTo(target);
}

void ScrollView::MoveContentTo(Vector2 anchoredPosition) {
  const Vector2 distance = anchoredPosition - Content().AnchoredPosition();
  // The drag's start moves along, or the next drag event would pull the content back. The last
  // position does too, or `FollowDrag` would read the jump as speed.
  if (_drag) _drag->contentStart += distance;
  _lastPosition += distance;
  Content().SetAnchoredPosition(anchoredPosition);
}

// A drag across this view goes to one around it that scrolls that way.
bool ScrollView::WantsDrag(const PointerEvent& event) const {
  const Vector2 way = glm::abs(event.position - event.pressPosition);
  const int axis = way.x > way.y ? Axis::Horizontal : Axis::Vertical;
  if (Scrolls(axis)) return true;
  const ScrollView* outer =
      Object().Parent() ? Object().Parent()->GetComponentInParent<ScrollView>() : nullptr;
  return !outer || !outer->Enabled() || !outer->Scrolls(axis);
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
  // The first pointer keeps the drag; others are ignored until it ends.
  if (_drag || !IsActiveAndEnabled()) return;
  _lastPosition = Content().AnchoredPosition();
  // Starts from where the pointer was before its latest step, so that this step counts as part of
  // the drag.
  _drag = {event.pointerId, Viewport().ScreenToLocal(event.position - event.delta), _lastPosition};
  StopMovement();
  DragBegan.Raise();
}

void ScrollView::OnDrag(const PointerEvent& event) {
  if (!_drag || _drag->pointerId != event.pointerId) return;
  // Always reckoned from the start of the drag, so that what is held back at an end does not add
  // up and the content stays with the finger on the way back.
  const Vector2 wanted =
      _drag->contentStart + Viewport().ScreenToLocal(event.position) - _drag->pointerStart;
  Vector2 position = Content().AnchoredPosition();
  const Vector2 back = Overshoot(wanted - position);
  for (int axis : {Axis::Horizontal, Axis::Vertical}) {
    if (!Scrolls(axis)) continue;
    position[axis] = wanted[axis] + back[axis];
    // So far the content sits exactly at its end, and elastic movement gives part of the pull
    // back. Pulled 100 too far in a view of 400, it is taken back 100 and let out again by about
    // 44.
    if (movement == Movement::Elastic)
      position[axis] -= Rubber(back[axis], Viewport().Size()[axis]);
  }
  Content().SetAnchoredPosition(position);
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
  if (!_drag || _drag->pointerId != event.pointerId) return;
  // The velocity is kept, and `Glide` goes on from it.
  _drag.reset();
  DragEnded.Raise();
}

void ScrollView::OnWheel(const PointerEvent& event) {
  Vector2 distance = -event.wheel * wheelStep;
  // A view that only scrolls sideways takes the vertical wheel as well: a wheel of (0, -1) moves
  // the content left by one step.
  if (!vertical) distance = {distance.x - distance.y, 0};
  if (!horizontal) distance.x = 0;
  StopMovement();
  // The overshoot is taken off at once, so the wheel does not stretch even elastic content beyond
  // its end.
  MoveContentTo(Content().AnchoredPosition() + distance + Overshoot(distance));
}

void ScrollView::OnEnabled() { Service<EventSystem>().Pressed.Bind(this, &ScrollView::OnAnyPress); }

void ScrollView::OnDisabled() {
  Service<EventSystem>().Pressed.RemoveAll(this);
  StopMovement();
  // Ends a drag that is cut off, so that listeners who heard it begin also hear it end.
  if (std::exchange(_drag, std::nullopt)) DragEnded.Raise();
}

void ScrollView::OnAnyPress(const PointerEvent& event) {
  // Hears presses on any object within the view, so a finger put on a button in the content also
  // halts it.
  if (event.target && event.target->IsChildOf(Object())) StopMovement();
}

void ScrollView::OnLateFrame() {
  if (!_drag && velocity == Vector2(0) && _restingAt == Object().Revision()) return;
  Content();
  RebuildNow(*this);
  // Noted before the content moves, so that a change made during this step is looked at in the
  // next frame.
  _restingAt = Object().Revision();
  if (const float seconds = Time::UnscaledDeltaTime(); seconds <= 0)
    _restingAt.reset();
  else if (_drag)
    FollowDrag(seconds);
  else
    Glide(seconds);
  _lastPosition = Content().AnchoredPosition();
  Report();
}

void ScrollView::FollowDrag(float seconds) {
  constexpr float kMemorySeconds = 0.04f;
  const Vector2 present = (Content().AnchoredPosition() - _lastPosition) / seconds;
  // Blends the new speed with the old by the time passed, whatever the frame rate: after 0.04
  // seconds about 37% of the old is left. A finger that rests before it lifts therefore throws
  // nothing.
  velocity = Lerp(present, velocity, std::exp(-seconds / kMemorySeconds));
}

void ScrollView::Glide(float seconds) {
  const Vector2 start = Content().AnchoredPosition(), back = Overshoot();
  Vector2 position = start;
  for (int axis : {Axis::Horizontal, Axis::Vertical}) {
    float &at = position[axis], &speed = velocity[axis];
    if (movement == Movement::Elastic && back[axis] != 0) {
      const float end = at + back[axis];
      at = SmoothDamp(at, end, speed, elasticity, seconds);
      // The damping only creeps up on the end, so the last bit is skipped once the content is both
      // near and slow.
      if (std::abs(at - end) < 0.5f && std::abs(speed) < 10 * kRestingSpeed) at = end, speed = 0;
    } else {
      // The rate is the share of speed left after one second: at 0.1, a speed of 1000 falls to
      // 100, in however many frames. Without inertia it stops at once.
      speed *= inertia && Scrolls(axis) ? std::pow(decelerationRate, seconds) : 0;
      if (std::abs(speed) < kRestingSpeed) speed = 0;
      at += speed * seconds;
    }
  }
  if (movement == Movement::Clamped) {
    const Vector2 beyond = Overshoot(position - start);
    position += beyond;
    // The comparison gives 1 or 0 for each axis, so only the one that met its end loses its speed.
    velocity *= Vector2(glm::equal(beyond, Vector2(0)));
  }
  Content().SetAnchoredPosition(position);
}

void ScrollView::Report() {
  const Rect bounds = ContentBounds(), view = Viewport().LocalRect();
  // Comparing the rectangles catches every cause alike, be it a drag, a glide, a jump or a new
  // size.
  if (bounds == _lastBounds && view == _lastView) return;
  _lastBounds = bounds;
  _lastView = view;
  Scrolled.Raise(NormalizedPosition());
}

}  // namespace engine
