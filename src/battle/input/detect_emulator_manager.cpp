/*
 * Judges whether the game runs on an emulator by four independent signs: the build's identifier,
 * the device model, the installation id and the network state. One sign is enough. The service
 * keeps the first answer, so later changes to these values don't alter it.
 */
#include "battle/input/detect_emulator_manager.h"

#include "core/analytics/module.h"
#include "core/device/build_info.h"
#include "engine/base/enum_names.h"
#include "engine/base/strings.h"
#include "engine/device/device.h"
#include "engine/world/world.h"

namespace {

bool IsTestBuild() {
  const auto* build = ZRV::Core::BuildInfo::Data();
  // Without build data, the build doesn't count as a test build.
  return build && build->iPhoneBundleIdentifier.ends_with(".test");
}

bool IsEmulatorModel() {
  // The marks are lowercase and `contains` respects case, so the model must be lowered first.
  const std::string model = ToLower(Service<Device>().model);
  return std::ranges::any_of(
      std::array{"google sdk", "emulator", "android sdk built for x86", "nox"},
      [&](const char* mark) { return model.contains(mark); });
}

bool IsEmulatorId() {
  const std::string id = ZRV::Modules::Analytics::FirstInstallId();
  return id.empty() || id == "000000000000000" || id == "012345678912345";
}

// The kind of a phone's mobile network must not count: most phones are on LTE.
bool IsEmulatorNetwork() {
  const std::string state = EnumName(Service<Device>().reachability);
  return state == "ETHERNET" || state == "HSPAP" || state == "LTE";
}

}  // namespace

DetectEmulatorManager& DetectEmulatorManager::Instance() {
  return Service<DetectEmulatorManager>();
}

bool DetectEmulatorManager::DetectEmulator() {
  // This asks whether an answer exists, not what it is, so a stored false is kept too.
  if (!_isEmulator) {
    const bool isTest = IsTestBuild(), byModel = IsEmulatorModel(), byId = IsEmulatorId(),
               byNetwork = IsEmulatorNetwork();
    Log::Debug(
        "DetectEmulator === isGooglePlayGamesBeta:{},isBuildEmulator:{},isDeviceIdEmulator:{},"
        "isNetworkTypeEmulator:{}",
        isTest, byModel, byId, byNetwork);
    _isEmulator = isTest || byModel || byId || byNetwork;
  }
  return *_isEmulator;
}
