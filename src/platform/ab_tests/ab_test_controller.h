#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

// Shows one of two objects, by whether the named test is enabled.
class ABTestController final : public Component {
 private:
  void OnEnabled() override;

  std::string _testName;
  Ref<SceneObject> _controlGroup, _testGroup;
  FIELDS(_testName, _controlGroup, _testGroup)
};
