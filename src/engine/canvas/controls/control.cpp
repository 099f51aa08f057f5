#include "engine/canvas/controls/control.h"

#include "engine/canvas/canvas_group.h"
#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(Control);

bool Control::AcceptsInput() const {
  if (!_interactable || !IsActiveAndEnabled()) return false;
  for (const SceneObject* object = &Object(); object; object = object->Parent()) {
    const auto* group = EnabledComponent<CanvasGroup>(*object);
    if (group && !group->Interactable()) return false;
  }
  return true;
}

void Control::Influence(Surroundings& surroundings) const {
  if (!Enabled() || (_interactable && !_pressed)) return;
  surroundings.tint = surroundings.tint * (_interactable ? pressedTint : lockedTint);
}

}  // namespace engine
