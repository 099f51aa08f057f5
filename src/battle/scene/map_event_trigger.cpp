/*
 * Makes the object's box a trigger and passes a tank and its speed on to the listed events.
 */
#include "battle/scene/map_event_trigger.h"

#include "battle/scenery/map_events.h"
#include "engine/physics/collider.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(MapEventTrigger);

void MapEventTrigger::OnCreated() {
  if (auto* box = GetComponent<BoxCollider>()) box->isTrigger = true;
}

void MapEventTrigger::RunEvent(SceneObject& obj, float speed) {
  // Stores _once in _done and tests the old value: the first call runs, and later ones stop only
  // if _once is set.
  if (std::exchange(_done, _once)) return;
  for (const Ref<MapEvent>& event : _events) {
    if (event) event->RunEvent(obj, speed);
  }
}
