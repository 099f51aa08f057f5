/*
 * Orders two dotted version texts by their first differing numeric part, with the app's own
 * version as the default to compare against.
 */
#include "core/utils/versions.h"

#include "core/device/build_info.h"
#include "engine/base/strings.h"

namespace Utils {

int CheckAddVersion(std::string_view addVersion, std::string_view runningVersion) {
  if (addVersion == runningVersion) return 0;
  const auto added = Split(addVersion, '.'), running = Split(runningVersion, '.');
  // This also guarantees that `added[i]` exists for each part of the running version.
  if (added.size() < running.size()) return -1;
  for (size_t i = 0; i < running.size(); ++i) {
    // Numbers, not text: "1.10" against "1.9" gives 1.
    const auto a = ParseNumber<int>(Trim(added[i])), r = ParseNumber<int>(Trim(running[i]));
    if (a && r && *a != *r) return *a > *r ? 1 : -1;
  }
  return -1;
}

int CheckAddVersion(std::string_view addVersion) {
  return CheckAddVersion(addVersion, ZRV::Core::BuildInfo::AppVersion());
}

}  // namespace Utils
