#pragma once

#include "core/app/singleton.h"
#include "engine/base/expected.h"

namespace ZRV::Core {

// Stored as the line "[BuildInfo]", then a line "Key: value" for each member.
struct BuildInfoData {
  static Expected<BuildInfoData> Parse(std::string_view text);
  std::string ToString() const;

  std::string AppVersion, BuildNumber, BuildDate;
  bool IsRetail = false, IsEngineDevelopment = false;
  std::string CompanyName, ProductName, iPhoneBundleIdentifier;
};

// What this build is, from the resource "BuildInfo", and whether another one ran before it.
class BuildInfo final : public AutoCreateManager<BuildInfo> {
 public:
  // Null without a readable resource; the texts are then empty.
  static const BuildInfoData* Data();
  static std::string BuildNumber() { return Data() ? Data()->BuildNumber : ""; }
  static std::string AppVersion() { return Data() ? Data()->AppVersion : ""; }
  // Empty on a first run.
  static std::string LastRunBuildNumber() {
    return Instance() ? Instance()->_lastRunBuildNumber : "";
  }
  static bool HasBuildNumberChanged() { return Data() && BuildNumber() != LastRunBuildNumber(); }

 private:
  void OnCreated() override;

  std::optional<BuildInfoData> _data;
  std::string _lastRunBuildNumber;
};

}  // namespace ZRV::Core
