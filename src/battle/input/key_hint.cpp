#include "battle/input/key_hint.h"

#include "battle/input/detect_emulator_manager.h"
#include "engine/canvas/canvas_group.h"
#include "engine/device/device.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"

REGISTER_COMPONENT(KeyHint);

bool HasMouseAndKeys() {
  return Service<Device>().platform == Platform::Linux ||
         DetectEmulatorManager::Instance().DetectEmulator();
}

void KeyHint::OnCreated() {
  Object().GetOrAddComponent<CanvasGroup>().SetBlocksTouches(false);
  if (!HasMouseAndKeys()) Object().SetActive(false);
}
