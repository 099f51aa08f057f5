#include "ui/kit/closes_at_next_tap.h"

#include "engine/input/input.h"
#include "engine/world/component_class.h"

namespace ui {

REGISTER_COMPONENT(ClosesAtNextTap);

// It waits for the end of the tap, so that a tap on the tip's own button does not open it again.
void ClosesAtNextTap::OnFrame() {
  const auto touches = Service<Input>().Touches();
  _isTapped |= std::ranges::count(touches, TouchPhase::Began, &Touch::phase) > 0;
  if (_isTapped && touches.empty()) SetActive(false);
}

}  // namespace ui
