// Components that move the scroll view on their object by themselves.
#pragma once

#include "engine/animation/curve.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "ui/widget.h"

// A glide that ends when the player takes hold of the view.
class ScrollGlider : public ui::Widget {
 protected:
  void Wire(ui::Wiring& w) override;
  // The scroll view. Raises an error with this text if there is none.
  ScrollView& View(const char* missing) const;
  void GlideTo(ScrollView& view, Vector2 end, float duration, const Curve& curve);
  // Sets the position along the axes that scroll.
  static void Apply(ScrollView& view, Vector2 position);

 private:
  static Routine Glide(Ref<ScrollView> view, Vector2 end, float duration, Curve curve);
};

// Brings a part of the content to the middle of the viewport.
class ScrollAnimator final : public ScrollGlider {
 public:
  void SnapTo(const RectTransform& target);
  // `maxTime` is that of a move from one end to the other.
  void AnimateTo(const RectTransform& target, std::optional<float> maxTime = {});
  Vector2 GetNormalizedPosition(const RectTransform& target) const;

 private:
  ScrollView& View() const { return ScrollGlider::View("Scroll Rect / Mask can not be null"); }

  float _maxTime = 2;
  Curve _curve = Curve::Linear(0, 0, 1, 1);
  FIELDS(_maxTime, _curve)
};

// After a drag, goes to the nearest of evenly spaced positions.
class SnapScroll final : public ScrollGlider {
 public:
  enum class SnapDirection { Horizontal, Vertical };

  void Snap();

  SnapDirection direction = SnapDirection::Horizontal;
  int itemCount = 1;
  Curve curve = Curve::Linear(0, 0, 1, 1);
  float speed = 1;  // In shares of the whole way a second.

 private:
  void Wire(ui::Wiring& w) override;
  FIELDS(direction, itemCount, curve, speed)
};

// Keeps the list view beside it from snapping while it is dragged.
class SnapController final : public ui::Widget {
  void Wire(ui::Wiring& w) override;
};
