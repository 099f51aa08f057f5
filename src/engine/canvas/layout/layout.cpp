/*
 * Walks a tree from the top down and lets the enabled controllers set rectangles, first for widths
 * and then for heights. Each rectangle remembers the revision at which it was arranged and
 * measured on each axis, so unchanged branches and repeated questions cost little. `RebuildNow`
 * repeats both passes until the top's revision stands still or the limit is reached.
 */
#include "engine/canvas/layout/layout.h"

#include "engine/canvas/graphics/graphic.h"
#include "engine/canvas/layout/layout_element.h"
#include "engine/canvas/layout/layout_group.h"

namespace engine {

class LayoutPass {
 public:
  static void Arrange(SceneObject& object, Axis::Index axis) {
    if (auto* rectangle = object.GetComponent<RectTransform>()) {
      std::optional<uint32_t>& arrangedAt = rectangle->_memo.arrangedAt[axis];
      // This leaves out the whole branch, not just this object. An object without a rectangle has
      // no memo, so its children are visited each time.
      if (arrangedAt == object.Revision()) return;
      rectangle->Refresh();
      // The stamp is taken after `Refresh` but before the controllers run. What they change then
      // gives a newer revision, and the next round looks here again.
      arrangedAt = object.Revision();
      RunControllers(object, axis);
    }
    for (int i = 0; i < object.ChildCount(); ++i) {
      if (object.Child(i).ActiveSelf()) Arrange(object.Child(i), axis);
    }
  }

  static LayoutSize Measure(RectTransform& rectangle, Axis::Index axis) {
    RectTransform::LayoutMemo& memo = rectangle._memo;
    if (memo.measuredAt[axis] != rectangle.Object().Revision()) {
      memo.measured[axis] = Ask(rectangle.Object(), axis);
      memo.measuredAt[axis] = rectangle.Object().Revision();
    }
    return memo.measured[axis];
  }

 private:
  static void RunControllers(SceneObject& object, Axis::Index axis) {
    // This runs for everything that has moved, in every frame, so it makes no list.
    for (auto step : {&LayoutController::FitSelf, &LayoutController::ArrangeChildren}) {
      for (size_t i = 0; i < object.Components().size(); ++i) {
        auto* controller = CastTo<LayoutController>(*object.Components()[i]);
        if (controller && controller->Enabled()) (controller->*step)(axis);
      }
    }
  }

  static LayoutSize Ask(SceneObject& object, Axis::Index axis) {
    LayoutSize size;
    if (auto* group = EnabledComponent<LayoutGroup>(object)) {
      size = group->MeasureChildren(axis);
    } else if (auto* graphic = EnabledComponent<Graphic>(object)) {
      size.preferred = graphic->PreferredSize(axis);
    }
    // The element comes last, so its values win over those of the group or the graphic.
    if (auto* element = EnabledComponent<LayoutElement>(object)) element->Overrule(axis, size);
    // A minimum of 80 with a preferred 50 becomes 80 and 80. `LinearLayout` interpolates from
    // minimum to preferred and relies on this order.
    size.preferred = std::max(size.min, size.preferred);
    return size;
  }
};

void RebuildNow(SceneObject& object) {
  // Each round looks again at what the one before has changed. Two controllers that undo each
  // other's changes would never come to an end, so there is a limit.
  constexpr int kMostRounds = 4;

  // The climb ends at the first inactive object. `Arrange` passes over inactive children, so a
  // start further up would not reach a hidden tree.
  SceneObject* top = &object;
  while (top->ActiveSelf() && top->Parent()) top = top->Parent();
  for (int round = 0; round < kMostRounds; ++round) {
    const uint32_t before = top->Revision();
    LayoutPass::Arrange(*top, Axis::Horizontal);
    LayoutPass::Arrange(*top, Axis::Vertical);
    if (top->Revision() == before) break;
  }
}

LayoutSize Measure(RectTransform& rectangle, Axis::Index axis) {
  return LayoutPass::Measure(rectangle, axis);
}

}  // namespace engine
