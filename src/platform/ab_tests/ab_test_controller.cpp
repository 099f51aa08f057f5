/*
 * On being enabled, reads the named test's configuration and activates the test object or the
 * control object accordingly.
 */
#include "platform/ab_tests/ab_test_controller.h"

#include "engine/world/component_class.h"
#include "platform/ab_tests/ab_tests.h"

REGISTER_COMPONENT(ABTestController);

void ABTestController::OnEnabled() {
  const bool enabled =
      ABTestManager::GetConfig<ABTestManager::BasicRemoteConfig>(_testName).Enabled;
  _testGroup->SetActive(enabled);
  _controlGroup->SetActive(!enabled);
}
