/*
 * Turns sizes and arrangements into layout components on the objects themselves. The `Want`
 * functions write to an object's layout element, the `Make` functions give it a layout group or a
 * scroll view, and `TakeWantedSize` measures the outcome and applies it to the rectangle.
 * Components that are already there are reused, so a later call overrides an earlier one and can
 * rearrange what the default dressing has set up.
 */
#include "ui/build/arrange.h"

#include "engine/base/scope_exit.h"
#include "engine/canvas/graphics/touch_area.h"
#include "engine/canvas/layout/grid_layout.h"
#include "engine/canvas/layout/linear_layout.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "ui/build/layout/flow_layout.h"
#include "ui/build/scroll_fitter.h"
#include "ui/widgets/scrolling/scroll_companions.h"
#include "ui/widgets/scrolling/scroll_hint.h"

namespace ui {
namespace {

// Gives the object a group of the wanted class. A group of another class is destroyed at once, not
// at the end of the frame, so that two never arrange the same children; its padding is read before
// that.
template <class Group>
Group& Regroup(SceneObject& object, Alignment alignment) {
  RectOf(object);
  Padding padding;
  if (auto* old = object.GetComponent<LayoutGroup>()) {
    padding = old->GetPadding();
    if (!dynamic_cast<Group*>(old)) old->DestroyNow();
  }
  Group& group = object.GetOrAddComponent<Group>();
  group.SetPadding(padding);
  group.SetChildAlignment(alignment);
  return group;
}

LayoutGroup& SizeByWish(LinearLayout& group, float gap) {
  group.SetSpacing(gap);
  group.SetChildWidth(LinearLayout::Sizing::Preferred);
  group.SetChildHeight(LinearLayout::Sizing::Preferred);
  return group;
}

}  // namespace

LayoutElement& ElementOf(SceneObject& object) {
  RectOf(object);
  return object.GetOrAddComponent<LayoutElement>();
}

// A size of 48 becomes minimum and preferred size with a flexibility of 0, so a group neither
// shrinks nor stretches the part. A size of 0 writes -1 to all three, which withdraws an earlier
// wish.
void Want(SceneObject& part, Axis::Index axis, float size) {
  LayoutElement& element = ElementOf(part);
  const float wish = size > 0 ? size : -1, flexible = size > 0 ? 0 : -1;
  if (size > 0) RectOf(part).SetSize(axis, size);
  if (axis == Axis::Horizontal) {
    element.SetMinWidth(wish);
    element.SetPreferredWidth(wish);
    element.SetFlexibleWidth(flexible);
  } else {
    element.SetMinHeight(wish);
    element.SetPreferredHeight(wish);
    element.SetFlexibleHeight(flexible);
  }
}

void Want(SceneObject& part, Vector2 size) {
  Want(part, Axis::Horizontal, size.x);
  Want(part, Axis::Vertical, size.y);
}

void Widen(SceneObject& part) {
  LayoutElement& element = ElementOf(part);
  // A flexible width of 0 is the mark that `Want` leaves on a part with a fixed width, and such a
  // part stays as it is. The part must have a parent by now.
  if (element.FlexibleWidth() == 0) return;
  element.SetFlexibleWidth(part.Parent()->GetComponent<VerticalLayout>() ? 1 : -1);
}

RectTransform& Loosen(SceneObject& part) {
  ElementOf(part).SetIgnoreLayout(true);
  return RectOf(part);
}

void TakeWantedSize(SceneObject& object, bool alone) {
  RectTransform& rectangle = RectOf(object);
  // With its anchors apart, the rectangle takes its size from the parent, so there is nothing to
  // set.
  if (rectangle.AnchorMin() != rectangle.AnchorMax()) return;
  // If the parent is hidden, only this object is laid out, and not the whole window around it.
  const bool wasActive = object.ActiveSelf();
  if (alone && !object.ActiveInHierarchy()) object.SetActive(false);
  const ScopeExit measured([&] { object.SetActive(wasActive); });
  // The width is applied and laid out before the height is measured, because the height of wrapped
  // texts and flows depends on it.
  for (const Axis::Index axis : {Axis::Horizontal, Axis::Vertical}) {
    const float size = Measure(rectangle, axis).preferred;
    if (size > 0) rectangle.SetSize(axis, size);
    RebuildNow(object);
  }
}

LayoutGroup& MakeColumn(SceneObject& object, float gap) {
  return SizeByWish(Regroup<VerticalLayout>(object, Alignment::UpperCenter), gap);
}

LayoutGroup& MakeRow(SceneObject& object, float gap) {
  return SizeByWish(Regroup<HorizontalLayout>(object, Alignment::MiddleCenter), gap);
}

LayoutGroup& MakeFlow(SceneObject& object, float gap) {
  FlowLayout& flow = Regroup<FlowLayout>(object, Alignment::UpperCenter);
  flow.SetSpacing(gap);
  return flow;
}

GridLayout& MakeGrid(SceneObject& object, Vector2 cell, float gap) {
  GridLayout& grid = Regroup<GridLayout>(object, Alignment::UpperCenter);
  grid.SetCellSize(cell);
  grid.SetSpacing(Vector2(gap));
  return grid;
}

SceneObject& MakeScrolled(SceneObject& object) {
  // Without a graphic of its own the object would get no touches to scroll with.
  if (!object.GetComponent<Graphic>()) object.AddComponent<TouchArea>();
  // If the object has a layout group of its own, that would move the content back.
  if (!object.GetComponent<ScrollFitter>())
    if (auto* group = object.GetComponent<LayoutGroup>()) group->SetEnabled(false);
  SceneObject& content = object.GetOrAddComponent<ScrollView>().Content().Object();
  // The fitter also marks the object as scrolled: a second call finds it and leaves the object's
  // group alone.
  object.GetOrAddComponent<ScrollFitter>();
  object.GetOrAddComponent<ScrollHint>();
  object.GetOrAddComponent<ScrollerSound>();
  return content;
}

}  // namespace ui
