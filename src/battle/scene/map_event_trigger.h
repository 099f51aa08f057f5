#pragma once

#include "core/fwd.h"
#include "engine/base/pending.h"
#include "engine/world/component.h"

// A volume of the map that sets something off when a tank drives in.
class MapEventTrigger : public Component {
 public:
  void RunEvent(SceneObject& obj, float speed) { Pending("map events"); }
};
