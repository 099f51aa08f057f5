#pragma once

#include <string>

namespace Analytics {

// What the stored settings remember of this installation.
struct InstallFacts {
  // Counts one more session; the first one settles the other facts.
  static InstallFacts BeginSession();

  std::string firstInstallId;  // Random: it tells nothing of the device or the account.
  std::string firstAppVersion, activationDate;
  int sessionCount = 0;
};

}  // namespace Analytics
