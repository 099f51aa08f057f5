#pragma once

#include "engine/world/component_class.h"
#include "ui/fwd.h"

namespace ui {

// What follows from a component's class and its registered bases; worked out once in each world.
struct Lineage {
  static const Lineage& Of(Component& component);
  // Whether its class is the engine's own. Those have no links.
  static bool IsEngines(const Component& component);

  bool isEngines = false;
  // The fields that the builder fills: the engine's own classes look after theirs.
  std::vector<Field> fields;
  // The nearest class that has a layout file; empty for none.
  std::string layout;
};

}  // namespace ui
