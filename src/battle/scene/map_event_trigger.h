#pragma once

#include <vector>

#include "core/fwd.h"
#include "engine/world/component.h"

class MapEvent;

// A box of the map that starts events when a tank drives in. The events are for show only, so a
// room server never runs them.
class MapEventTrigger final : public Component {
 public:
  // The tank, and its speed; below 0 in reverse.
  void RunEvent(SceneObject& obj, float speed);

 private:
  void OnCreated() override;

  bool _once = false, _done = false;
  std::vector<Ref<MapEvent>> _events;
  FIELDS(_once, _events)
};
