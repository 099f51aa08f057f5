/*
 * Chooses between keyboard and touch hints by one test, `HasMouseAndKeys`, which takes Linux as a
 * computer at once and asks the emulator detection elsewhere.
 */
#include "battle/input/key_hint.h"

#include "battle/input/detect_emulator_manager.h"
#include "engine/canvas/canvas_group.h"
#include "engine/device/device.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"
#include "platform/localization/localization_key.h"

REGISTER_COMPONENT(KeyHint);

bool HasMouseAndKeys() {
  return Service<Device>().platform == Platform::Linux ||
         DetectEmulatorManager::Instance().DetectEmulator();
}

std::string TextForControls(std::string_view key) {
  const LocalizationKey plain{std::string(key)};
  // A translation under the plain key wins; the suffixed forms are tried just when it has none.
  if (!plain.Translations().empty()) return plain.GetLocalized();
  return LocalizationKey(fmt::format("{}.{}", key, HasMouseAndKeys() ? "keys" : "touch"))
      .GetLocalized();
}

void KeyHint::OnCreated() {
  Object().GetOrAddComponent<CanvasGroup>().SetBlocksTouches(false);
  if (!HasMouseAndKeys()) Object().SetActive(false);
}
