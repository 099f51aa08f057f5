/*
 * Ticks off a list of marks one at a time, and sizes a bar along one axis by a percentage.
 */
#include "ui/widgets/counters/progress.h"

#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ObjectiveCheckBox).Operation("Complete", &ObjectiveCheckBox::Complete);
REGISTER_COMPONENT(ProgressBar);

void ObjectiveCheckBox::OnStart() {
  // Begins at the next open mark and not at the first, so those completed before the start stay
  // ticked.
  for (size_t i = _index; i < _checkBoxes.size(); ++i) _checkBoxes[i]->SetEnabled(false);
}

void ObjectiveCheckBox::Complete() {
  if (_index < _checkBoxes.size()) {
    _checkBoxes[_index++]->SetEnabled(true);
    _step.Raise();
  }
  if (_index == _checkBoxes.size()) _completed.Raise();
}

void ProgressBar::Wire(ui::Wiring& w) { w.Needs<Image>(); }

void ProgressBar::SetProgress(float percent) {
  // NaN counts as empty, since it would otherwise end up in the rectangle's size.
  progress = std::isnan(percent) ? 0 : std::min(percent, 100.f);
  Vector2 size(fullWidth, fullHeight);
  // At 25 percent a width of 200 becomes 50, while the other axis keeps its full size.
  size[horizontal ? Axis::Horizontal : Axis::Vertical] *= progress / 100;
  RectOf(*this).SetSizeDelta(size);
}
