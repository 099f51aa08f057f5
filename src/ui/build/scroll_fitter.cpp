/*
 * Reports the size that the scrolled content prefers as the view's own, and then sizes the content
 * to the view or, where it scrolls, to its need if that is greater.
 */
#include "ui/build/scroll_fitter.h"

#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/world/component_class.h"

namespace ui {

REGISTER_COMPONENT(ScrollFitter);

LayoutSize ScrollFitter::MeasureChildren(Axis::Index axis) const {
  return {.preferred = Measure(GetComponent<ScrollView>()->Content(), axis).preferred};
}

void ScrollFitter::ArrangeChildren(Axis::Index axis) {
  ScrollView& view = *GetComponent<ScrollView>();
  const bool scrolls = axis == Axis::Horizontal ? view.horizontal : view.vertical;
  // With 900 needed in a view of 600, the content gets 900 if this axis scrolls and 600 if not.
  const float needed = scrolls ? MeasureChildren(axis).preferred : 0;
  view.Content().SetSize(axis, std::max(Rectangle().Size()[axis], needed));
}

}  // namespace ui
