#pragma once

#include "engine/canvas/layout/layout.h"

namespace engine {

// Places the children that are switched on and have a rectangle, in their order.
class LayoutGroup : public LayoutController {
 public:
  const Padding& GetPadding() const { return _padding; }
  void SetPadding(Padding padding) { Change(_padding, padding); }
  // Where the children stand when there is room to spare.
  Alignment ChildAlignment() const { return _childAlignment; }
  void SetChildAlignment(Alignment alignment) { Change(_childAlignment, alignment); }

  // What the children need together, with the padding.
  virtual LayoutSize MeasureChildren(Axis::Index axis) const = 0;
  // Whether it sets the children's sizes; their own fitters then give way.
  virtual bool SizesChildren(Axis::Index axis) const = 0;
  // Whether the object's parent would place it.
  static bool IsMember(const SceneObject& object);

 protected:
  // The rectangles that the group places. Anything that moves below a group has it arranged anew,
  // in every frame, so this walks the children and makes no list.
  class MemberRange {
   public:
    MemberRange(const SceneObject& parent, bool reversed);

    MemberRange begin() const { return *this; }
    std::nullptr_t end() const { return nullptr; }
    bool operator==(std::nullptr_t) const { return !_member; }
    RectTransform* operator*() const { return _member; }
    void operator++();

   private:
    const SceneObject& _parent;
    bool _reversed;
    int _visited = 0;
    RectTransform* _member = nullptr;
  };

  MemberRange Members(bool reversed = false) const { return {Object(), reversed}; }
  int MemberCount() const;
  // The size inside the padding.
  float Room(Axis::Index axis) const;
  // From the left or top edge to where something of this size starts.
  float AlignedInset(Axis::Index axis, float size) const;

 private:
  Padding _padding;
  Alignment _childAlignment = Alignment::UpperLeft;
  FIELDS(_padding, _childAlignment)
};

}  // namespace engine
