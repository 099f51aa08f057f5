#pragma once

#include "engine/canvas/layout/layout_group.h"

namespace engine {

// A row or a column.
class LinearLayout : public LayoutGroup {
 public:
  enum class Sizing {
    Keep,       // A child keeps its own size.
    Preferred,  // It gets what it asks for (see `Measure`), less when short of room, more if
                // flexible.
    Expand,     // The same, and every child counts as flexible.
  };

  float Spacing() const { return _spacing; }
  void SetSpacing(float spacing) { Change(_spacing, spacing); }
  Sizing ChildWidth() const { return _childWidth; }
  void SetChildWidth(Sizing sizing) { Change(_childWidth, sizing); }
  Sizing ChildHeight() const { return _childHeight; }
  void SetChildHeight(Sizing sizing) { Change(_childHeight, sizing); }
  // The last child comes first.
  bool Reversed() const { return _reversed; }
  void SetReversed(bool reversed) { Change(_reversed, reversed); }

  LayoutSize MeasureChildren(Axis::Index axis) const override;
  bool SizesChildren(Axis::Index axis) const override;
  void ArrangeChildren(Axis::Index axis) override;

 protected:
  explicit LinearLayout(Axis::Index direction) : _direction(direction) {}

 private:
  Sizing SizingAlong(Axis::Index axis) const {
    return axis == Axis::Horizontal ? _childWidth : _childHeight;
  }
  LayoutSize Request(RectTransform& child, Axis::Index axis) const;
  void ArrangeAlong();
  void ArrangeAcross(Axis::Index axis);

  Axis::Index _direction;
  float _spacing = 0;
  Sizing _childWidth = Sizing::Keep, _childHeight = Sizing::Keep;
  bool _reversed = false;
  FIELDS_AND(LayoutGroup, _spacing, _childWidth, _childHeight, _reversed)
};

class HorizontalLayout final : public LinearLayout {
 public:
  HorizontalLayout() : LinearLayout(Axis::Horizontal) {}
};

class VerticalLayout final : public LinearLayout {
 public:
  VerticalLayout() : LinearLayout(Axis::Vertical) {}
};

}  // namespace engine
