/*
 * Derives a rectangle and the object's local position from anchors, pivot, anchored position and
 * size delta, relative to the parent's rectangle. `Follow` does the work and passes a changed
 * rectangle down to the children, while `Current` calls it only when something it depends on
 * differs. Positions set directly on the object are noticed by comparison with `_placedAt` and
 * turned back into an anchored position. Setters must go through `Change` or `Reshape` to keep
 * these in step.
 */
#include "engine/canvas/rect_transform.h"

#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(RectTransform);

namespace {

// Not-a-number differs from itself, and would count as a change in every frame from then on.
Vector2 Finite(Vector2 value) {
  return {std::isfinite(value.x) ? value.x : 0, std::isfinite(value.y) ? value.y : 0};
}

}  // namespace

void RectTransform::SetAnchoredPosition(Vector2 position) { Change(_anchoredPosition, position); }

void RectTransform::SetAnchors(Vector2 min, Vector2 max) {
  Reshape({min, max, _pivot, AnchoredPosition(), _sizeDelta});
}

void RectTransform::SetPivot(Vector2 pivot) { Change(_pivot, pivot); }

void RectTransform::SetSizeDelta(Vector2 delta) { Change(_sizeDelta, delta); }

void RectTransform::SetSize(Vector2 size) {
  // The anchors already give their share of the parent. Stretched over a parent 300 wide, a size
  // of 200 stores -100; if the parent grows to 400, the width becomes 300.
  SetSizeDelta(size - (_anchorMax - _anchorMin) * Current()._parentRect.Size());
}

void RectTransform::SetSize(Axis::Index axis, float size) {
  Vector2 delta = _sizeDelta;
  delta[axis] = size - ((_anchorMax - _anchorMin) * Current()._parentRect.Size())[axis];
  SetSizeDelta(delta);
}

void RectTransform::Place(Alignment alignment, Vector2 position, Vector2 size) {
  const Vector2 point = PointOf(alignment);
  // With both anchors on one point the parent's size adds nothing, so the delta is the size
  // itself.
  Reshape({point, point, point, position, size});
}

void RectTransform::Stretch(Padding margin) {
  // With margins 10 and 30 and pivot 0.5 the position is 10 - 20 = -10. In a parent 200 wide the
  // pivot lands at 90 and the width is 160, so the left edge is at 10.
  const Vector2 position = Vector2(margin.left, margin.bottom) - margin.Total() * _pivot;
  Reshape({Vector2(0), Vector2(1), _pivot, position, -margin.Total()});
}

void RectTransform::SetSpan(Axis::Index axis, float inset, float size) {
  Shape shape{_anchorMin, _anchorMax, _pivot, AnchoredPosition(), _sizeDelta};
  const bool fromLeft = axis == Axis::Horizontal;
  // Insets count from the left or from the top, and y points up, so the vertical anchor is 1. The
  // other axis keeps its values.
  shape.anchorMin[axis] = shape.anchorMax[axis] = fromLeft ? 0 : 1;
  // An inset of 20 and a height of 50 with pivot 0.5 give -45, which puts the top edge at -20.
  shape.position[axis] = fromLeft ? inset + size * _pivot.x : -inset - size * (1 - _pivot.y);
  shape.sizeDelta[axis] = size;
  Reshape(shape);
}

std::array<Vector3, 4> RectTransform::WorldCorners() const {
  const Vector2 min = LocalRect().Min(), max = _rect.Max();
  // Lower left, upper left, upper right, lower right.
  std::array<Vector3, 4> corners{{{min, 0}, {min.x, max.y, 0}, {max, 0}, {max.x, min.y, 0}}};
  for (Vector3& corner : corners) corner = Object().TransformPoint(corner);
  return corners;
}

Rect RectTransform::ScreenRect() const {
  // Called for its effect: `_rect` and the object's position must be up to date before they are
  // read.
  Current();
  return BoxAround(_rect, Object().LocalToWorld());
}

Vector2 RectTransform::ScreenToLocal(Vector2 screen) const {
  // If there is no point to be found, the answer is the local origin, which is the pivot.
  return Unproject(screen, Current().Object().LocalToWorld()).value_or(Vector2(0));
}

Vector2 RectTransform::LocalToScreen(Vector2 local) const {
  return Current().Object().TransformPoint({local, 0});
}

RectTransform* RectTransform::ParentRectangle() const {
  SceneObject* parent = Object().Parent();
  // The cached parent is good only while the object stays below it; after a move to another parent
  // it is looked up again.
  if (!_parent || &_parent->Object() != parent) {
    _parent = parent ? parent->GetComponent<RectTransform>() : nullptr;
  }
  return _parent.Get();
}

// This is called far more often than anything moves, so it first looks whether anything in the
// world has changed. A setter calls `Refresh` itself.
const RectTransform& RectTransform::Current() const {
  const uint64_t changes = Object().GetWorld().Changes();
  if (_currentAt == changes) return *this;
  const RectTransform* parent = ParentRectangle();
  // Asking the parent for its rectangle brings the ancestors up to date first.
  const Rect around = parent ? parent->LocalRect() : Rect{};
  const SceneObject* above = Object().Parent();
  if (around != _parentRect || Vector2(Object().LocalPosition()) != _placedAt ||
      _parentId != (above ? above->InstanceId() : 0))
    const_cast<RectTransform*>(this)->Follow(around);
  else
    _currentAt = changes;
  return *this;
}

void RectTransform::Refresh() {
  const RectTransform* parent = ParentRectangle();
  Follow(parent ? parent->LocalRect() : Rect{});
}

void RectTransform::Follow(const Rect& parent) {
  SceneObject& object = Object();
  const Vector3 position = object.LocalPosition();
  const int parentId = object.Parent() ? object.Parent()->InstanceId() : 0;
  if (Vector2(position) != _placedAt) {
    // Within the same parent, the object was moved before the parent got its new rectangle.
    _anchoredPosition =
        Vector2(position) - AnchorPointIn(parentId == _parentId ? _parentRect : parent);
  }
  _parentId = parentId;
  _parentRect = parent;
  _placedAt = AnchorPointIn(parent) + _anchoredPosition;
  object.SetLocalPosition({_placedAt, position.z});

  const Vector2 size = (_anchorMax - _anchorMin) * parent.Size() + _sizeDelta;
  const Rect before =
      std::exchange(_rect, {-_pivot.x * size.x, -_pivot.y * size.y, size.x, size.y});
  // The children depend on this rectangle alone, so a mere move ends here.
  if (before == _rect) return;
  object.MarkChanged();
  for (int i = 0; i < object.ChildCount(); ++i) {
    if (auto* child = object.Child(i).GetComponent<RectTransform>()) child->Follow(_rect);
  }
  // Raised after the children have followed, so a listener sees them in place. A new pivot alone
  // moves the children but raises nothing.
  if (before.Size() != size) Resized.Raise();
}

Vector2 RectTransform::AnchorPointIn(const Rect& parent) const {
  // In a parent from -100 to 100, anchors 0 and 1 with pivot 0.25 give -50.
  return parent.Min() + (_anchorMin + (_anchorMax - _anchorMin) * _pivot) * parent.Size();
}

void RectTransform::Change(Vector2& field, Vector2 value) {
  // Takes in a pending move of the object or its parent under the old values, before the field
  // changes.
  Refresh();
  if (std::exchange(field, Finite(value)) != value) Refresh();
}

void RectTransform::Reshape(const Shape& shape) {
  // Marks the present position as known. Otherwise `Follow` would take an earlier move for news
  // and overwrite the anchored position set below.
  _placedAt = Object().LocalPosition();
  _anchorMin = Finite(shape.anchorMin);
  _anchorMax = Finite(shape.anchorMax);
  _pivot = Finite(shape.pivot);
  _anchoredPosition = Finite(shape.position);
  _sizeDelta = Finite(shape.sizeDelta);
  // One refresh after all the fields, so no half-changed shape reaches the children or the
  // listeners.
  Refresh();
}

}  // namespace engine
