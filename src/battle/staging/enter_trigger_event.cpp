/*
 * Raises a hook when a collider enters or leaves the box; once `_only` is set, other colliders are
 * ignored.
 */
#include "battle/staging/enter_trigger_event.h"

#include "battle/layers.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(EnterTriggerEvent);

void EnterTriggerEvent::OnCreated() {
  GetComponent<BoxCollider>()->isTrigger = true;
  Object().layer = Layers::Trigger;  // Tanks look for these.
}

void EnterTriggerEvent::Tell(const Collider& other, const Hook<>& event) const {
  if (!_only || _only == &other) event.Raise();
}
