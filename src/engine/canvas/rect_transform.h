#pragma once

#include <array>

#include "engine/canvas/fwd.h"
#include "engine/canvas/geometry.h"
#include "engine/world/component.h"

namespace engine {

// The rectangle of an object on a canvas.
//  - The two anchors are shares of the parent's rectangle. The size is the distance between them
//    plus `SizeDelta`, so with both on one point the size delta is the size.
//  - The pivot is a share of this rectangle. It is the object's position, and what it turns around.
//  - `AnchoredPosition` leads from the anchors to the pivot. Moving the object itself changes it
//  too.
// Below a canvas, the world's x and y are the screen's pixels.
class RectTransform final : public Component {
 public:
  Event<> Resized;

  Vector2 AnchoredPosition() const { return Current()._anchoredPosition; }
  void SetAnchoredPosition(Vector2 position);
  float AnchoredX() const { return AnchoredPosition().x; }
  float AnchoredY() const { return AnchoredPosition().y; }
  void SetAnchoredX(float x) { SetAnchoredPosition({x, AnchoredPosition().y}); }
  void SetAnchoredY(float y) { SetAnchoredPosition({AnchoredPosition().x, y}); }

  // These keep the anchored position and the size delta, so the rectangle moves.
  Vector2 AnchorMin() const { return _anchorMin; }
  Vector2 AnchorMax() const { return _anchorMax; }
  Vector2 Pivot() const { return _pivot; }
  void SetAnchors(Vector2 min, Vector2 max);
  void SetAnchorMin(Vector2 min) { SetAnchors(min, _anchorMax); }
  void SetAnchorMax(Vector2 max) { SetAnchors(_anchorMin, max); }
  void SetPivot(Vector2 pivot);

  Vector2 SizeDelta() const { return _sizeDelta; }
  void SetSizeDelta(Vector2 delta);

  // The real size, whatever the anchors are.
  Vector2 Size() const { return Current()._rect.Size(); }
  float Width() const { return Size().x; }
  float Height() const { return Size().y; }
  void SetSize(Vector2 size);
  void SetSize(Axis::Index axis, float size);
  // Also draws the anchors together at the first, so that the size no longer follows the parent.
  void SetFixedSize(Vector2 size) {
    Reshape({_anchorMin, _anchorMin, _pivot, AnchoredPosition(), size});
  }
  void SetWidth(float width) { SetSize(Axis::Horizontal, width); }
  void SetHeight(float height) { SetSize(Axis::Vertical, height); }

  // Pins the rectangle by its own corner, edge or centre to the same place of the parent:
  //   Place(Alignment::UpperRight, {-16, -16}, {48, 48});
  void Place(Alignment alignment, Vector2 position, Vector2 size);
  // Fills the parent, but for a margin.
  void Stretch(Padding margin = {});
  // Along one axis, starts `inset` from the parent's left or top edge; for layout groups.
  void SetSpan(Axis::Index axis, float inset, float size);

  // Around the pivot, in the object's own space.
  Rect LocalRect() const { return Current()._rect; }
  // Lower left, upper left, upper right, lower right.
  std::array<Vector3, 4> WorldCorners() const;
  // The upright box around the corners.
  Rect ScreenRect() const;
  Vector2 ScreenToLocal(Vector2 screen) const;
  Vector2 LocalToScreen(Vector2 local) const;
  bool ContainsScreenPoint(Vector2 screen) const {
    return LocalRect().Contains(ScreenToLocal(screen));
  }

  // Null where the parent has no rectangle, which counts as one of no size.
  RectTransform* ParentRectangle() const;

 protected:
  void OnAssembled() override { Refresh(); }
  void OnEnabled() override { Refresh(); }

 private:
  friend class LayoutPass;

  struct Shape {
    Vector2 anchorMin, anchorMax, pivot, position, sizeDelta;
  };
  // What layout has found out, good while the object's revision is the same.
  struct LayoutMemo {
    std::array<std::optional<uint32_t>, 2> arrangedAt, measuredAt;
    std::array<LayoutSize, 2> measured;
  };

  // Nobody tells a rectangle that its object was moved or got another parent, so reading catches
  // up.
  const RectTransform& Current() const;
  void Refresh();
  void Follow(const Rect& parent);
  Vector2 AnchorPointIn(const Rect& parent) const;
  void Change(Vector2& field, Vector2 value);
  void Reshape(const Shape& shape);

  Vector2 _anchorMin{0.5f}, _anchorMax{0.5f}, _pivot{0.5f};
  Vector2 _anchoredPosition{0}, _sizeDelta{100};
  Vector2 _placedAt{0};  // The local position last given to the object; any other is a move.

  Rect _rect, _parentRect;
  mutable Ref<RectTransform> _parent;
  int _parentId = -1;  // Of the object that `_parentRect` belongs to.
  LayoutMemo _memo;
  mutable uint64_t _currentAt = 0;  // What `World::Changes` was when it was last found up to date.
  FIELDS(_anchorMin, _anchorMax, _pivot, _anchoredPosition, _sizeDelta, _placedAt)
};

// The object's rectangle, which is added where it is missing.
inline RectTransform& RectOf(SceneObject& object) {
  return object.GetOrAddComponent<RectTransform>();
}
inline RectTransform& RectOf(const Component& component) { return RectOf(component.Object()); }
template <class T>
RectTransform& RectOf(const Ref<T>& target) {
  return RectOf(*target);
}

// A new child with a rectangle and a T: `AddPart<Text>(panel, "Title").SetText("Garage")`.
template <class T = RectTransform>
T& AddPart(SceneObject& parent, std::string name) {
  SceneObject& child = parent.AddChild(std::move(name));
  child.layer = parent.layer;
  RectOf(child);
  return child.GetOrAddComponent<T>();
}

}  // namespace engine
