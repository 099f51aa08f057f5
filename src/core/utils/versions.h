#pragma once

#include <string_view>

namespace Utils {

// Compares the version in which something was added with the running one: 1 for a newer one, 0 for
// the very same text, -1 for everything else. Parts that are no numbers are skipped.
int CheckAddVersion(std::string_view addVersion, std::string_view runningVersion);
int CheckAddVersion(std::string_view addVersion);

}  // namespace Utils
