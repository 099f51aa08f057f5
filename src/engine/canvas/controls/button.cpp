#include "engine/canvas/controls/button.h"

#include "engine/canvas/events/event_system.h"
#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(Button);

void Button::Tap() {
  if (AcceptsInput()) EventSystem::Tap(Object());
}

void Button::OnPointerClick(const PointerEvent& event) {
  if (AcceptsInput()) Clicked.Raise();
}

}  // namespace engine
