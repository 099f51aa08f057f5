#include "battle/input/detect_emulator_manager.h"

#include "core/device/build_info.h"
#include "engine/base/strings.h"
#include "engine/device/device.h"
#include "engine/world/world.h"

namespace {

bool IsTestBuild() {
  const auto* build = ZRV::Core::BuildInfo::Data();
  return build && build->iPhoneBundleIdentifier.ends_with(".test");
}

bool IsEmulatorModel() {
  const std::string model = ToLower(Service<Device>().model);
  return std::ranges::any_of(
      std::array{"google sdk", "emulator", "android sdk built for x86", "nox"},
      [&](const char* mark) { return model.contains(mark); });
}

}  // namespace

DetectEmulatorManager& DetectEmulatorManager::Instance() {
  return Service<DetectEmulatorManager>();
}

bool DetectEmulatorManager::DetectEmulator() {
  if (!_isEmulator) {
    const bool byBuild = IsTestBuild(), byModel = IsEmulatorModel();
    Log::Debug("DetectEmulator === isGooglePlayGamesBeta:{},isBuildEmulator:{}", byBuild, byModel);
    _isEmulator = byBuild || byModel;
  }
  return *_isEmulator;
}
